import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { isElectronicInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { first, last } from "../../../foundation/lists/elements.js";
import type { GroupByItem } from "../../../foundation/lists/GroupByItem.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy, sum } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { buildMessageInformationCircleToolTipHtml } from "../../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { round } from "../../../foundation/texts/amounts.js";
import { engine, globals } from "../../../shared.js";
import { getAmoRightsReferenceDate } from "../../amo/rightsReferenceDates.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

// A split answers with the invoice itself, followed by those that take its other lines. A day is never divided.

/** The lines on which the rules of one date hold. */
export interface RuleDateGroup {
  readonly applicationDate: Date;
  readonly invoiceItems: InvoiceItem[];
}

type Day = GroupByItem<Date, InvoiceItem>;

const groupsPerLine = 3;

/** Starts another invoice at each day that would pass the largest total, or the largest number of groups. */
export function getValidatedSizeInvoices(this: Invoice): Invoice[] {
  const limits = sizeLimits(this);
  const parts: Day[][] = [];
  let count = 0;
  let amount = 0;
  for (const day of daysOf(this)) {
    const dayCount = groupsPerLine * day.items.length;
    const dayAmount = sum(day.items, (line) => line.TotalAmount);
    if (!parts.length || count + dayCount > limits.count || round(amount + dayAmount, 2) > limits.amount) {
      parts.push([]);
      count = 0;
      amount = 0;
    }
    last(parts).push(day);
    count += dayCount;
    amount += dayAmount;
  }
  return splitByDays(this, parts);
}

function sizeLimits(invoice: Invoice): { count: number; amount: number } {
  const config = globals.KelmConfig;
  if (!isElectronicInvoicing(invoice.realSecureType))
    return { count: Infinity, amount: config.dbInvoiceTotalAmountMax };
  const dreCount = invoice.AmcSupport?.isSeparateManagement() ? config.dreInvoiceItemsMaxCount : null;
  return {
    count: Math.min(config.svInvoiceItemsMaxCount, dreCount ?? Infinity),
    amount: Math.min(config.dbInvoiceTotalAmountMax, config.svInvoiceTotalAmountMax),
  };
}

/** A DRE in third paying is judged at each act: cuts a series at the first day on which its rights open or close. */
export function getValidatedAmcRightsInvoices(this: Invoice): Invoice[] {
  return splitByDays(this, daysByAmcRights(this));
}

/** Whether its complementary, in separate management, calls for one of the splits of the AMO phase. */
export function isSplitDueToComplementary(this: Invoice): boolean {
  return newYearsOfDre(this).length > 0 || daysByAmcRights(this).length > 0;
}

/** The days before the change and those from it on; nothing without a change. */
function daysByAmcRights(invoice: Invoice): Day[][] {
  const support = invoice.getMergedAmcSupport();
  if (!invoice.AmcPayingThird || !support?.isSeparateManagement() || invoice.IsolatedItems) return [];
  const days = orderBy(daysOf(invoice), (day) => day.key);
  const uncovered = days.map(({ key, items }) => leavesAmcPart(items) && !support.isRightsOpened(key));
  const change = uncovered.findIndex((isUncovered) => isUncovered !== uncovered[0]);
  return change < 0 ? [] : [days.slice(0, change), days.slice(change)];
}

/** Lines that aren't priced yet may still leave one. */
function leavesAmcPart(lines: readonly InvoiceItem[]): boolean {
  const isPriced = (line: InvoiceItem) =>
    line.TotalAmount > 0 || (line.ReimbursableBasis > 0 && line.QualifierCode === QualifierCode.ActeGratuit);
  return !lines.some(isPriced) || lines.some((line) => !line.isAmoParticipationFull());
}

/** The invoice keeps the days on which ADRi says that the rights are open. Only a regime judged at the last act has others. */
export function getValidatedADRiOpenedAmoRightsInvoices(this: Invoice): Invoice[] {
  const support = this.AmoSupport;
  if (!isElectronicInvoicing(this.SecureType) || !support || !this.isAmoSupportFromADRiUsable()) return [this];
  const regimeCode = this.getRiskAmoCode(support)?.slice(0, 2) ?? "";
  const { PrescriptionDate, IsolatedItems } = this;
  const days = daysOf(this);
  const open = days.filter(({ key }) => {
    const acts = new DateRange(Dates.getDatePart(this.PeriodBegin), key);
    const date = getAmoRightsReferenceDate(PrescriptionDate, acts, IsolatedItems, regimeCode, PrescriptionDate, acts);
    return support.isADRiRightsOpened(date, this.AmcSupport);
  });
  return splitByDays(this, [open, days.filter((day) => !open.includes(day))]);
}

/** An invoice spans no change of a tariff or an NGAP rule, and a DRE no new year. */
export function splitInvoiceByApplicationRulesDates(this: Invoice): Invoice[] {
  return this.splitInvoiceForApplicationDates([...this.collectAllApplicationRulesDates(), ...newYearsOfDre(this)]);
}

function newYearsOfDre(invoice: Invoice): Date[] {
  const years = distinct(invoice.InvoiceItems.map((line) => line.RdvDate.getFullYear())).slice(1);
  return invoice.AmcSupport?.isSeparateManagement() ? years.map((year) => new Date(year, 0, 1)) : [];
}

export function collectAllApplicationRulesDates(this: Invoice): Date[] {
  const dates = this.InvoiceItems.flatMap((line) => {
    const rules = line.NgapId ? (line.Ngap?.NgapRules ?? []) : [];
    return [...rules.map((rule) => rule.StartApplicationDate), ...line.getApplicationRulesDates()];
  });
  return orderBy(distinct(dates));
}

/** Each day goes to the latest date that isn't after it; the first day of care counts as such a date. */
export function groupInvoiceItemsByApplicationDates(this: Invoice, dates: readonly Date[]): RuleDateGroup[] {
  const days = orderBy(daysOf(this), (day) => day.key);
  if (!days.length) return [];
  const starts = orderBy([...dates, first(days).key]);
  return groupBy(days, ({ key }) => last(starts, (start) => start <= key)).map(({ key, items }) => ({
    applicationDate: key,
    invoiceItems: orderBy(linesOf(items), (line) => line.LineNumber),
  }));
}

/** Recomputes the invoice even when it stays whole. */
export function splitInvoiceForApplicationDates(this: Invoice, dates: readonly Date[]): Invoice[] {
  const parts = this.groupInvoiceItemsByApplicationDates(dates).map((group) => group.invoiceItems);
  return parts.length ? buildSubInvoices(this, parts) : [this];
}

/** The box that says that the first act is too old to be paid, or null. */
export function checkInvoiceItemDatesValidity(this: Invoice, withInvoiceDetails: boolean): MessageBoxInfo | null {
  if (!this.PeriodBegin) return null;
  const details = withInvoiceDetails
    ? buildMessageInformationCircleToolTipHtml(this.getMessageBoxToolTipInfosTextHtml(true))
    : null;
  return engine.InvoiceHelper.checkInvoiceItemDatesValidity(this.InvoiceDate, this.PeriodBegin, details);
}

const daysOf = (invoice: Invoice): Day[] => groupBy(invoice.InvoiceItems, (line) => datePart(line.RdvDate));

const linesOf = (days: readonly Day[]) => days.flatMap((day) => day.items);

/** Leaves the invoice untouched unless there are several parts. */
function splitByDays(invoice: Invoice, parts: readonly Day[][]): Invoice[] {
  const lines = parts.map(linesOf).filter((part) => part.length);
  return lines.length > 1 ? buildSubInvoices(invoice, lines) : [invoice];
}

function buildSubInvoices(invoice: Invoice, parts: readonly InvoiceItem[][]): Invoice[] {
  return parts.map((lines, i) => {
    const part = i === 0 ? invoice : invoice.clone();
    if (i > 0) part.InvoiceNumber = -1;
    part.takeInvoiceItems(lines);
    part.updatePeriod();
    part.updateItemsLineNumber();
    part.updateTotals();
    part.updateExemptionCode();
    return part;
  });
}
