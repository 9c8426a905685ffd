import * as Dates from "../../../foundation/dates/Dates.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { replace } from "../../../foundation/lists/editing.js";
import { single, singleOrDefault } from "../../../foundation/lists/elements.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { Allowance } from "../../acts/allowances/Allowance.js";
import type { AllowanceAssociation } from "../../acts/allowances/AllowanceAssociation.js";
import { getAllowance, getAllowanceAssociation } from "../../acts/lookups/rows.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";
import type { Invoice } from "./Invoice.js";

type LineOrNumber = InvoiceItem | number;

const numberOf = (line: LineOrNumber) => (typeof line === "number" ? line : line.LineNumber);

const lineOf = (invoice: Invoice, line: LineOrNumber) =>
  typeof line === "number" ? invoice.getInvoiceItem(line) : line;

/** Lines mostly stand in the order of their numbers, and the rules look one up for each of thousands: by halves first. */
function indexOfNumber(lines: readonly InvoiceItem[], lineNumber: number): number {
  let [low, high] = [0, lines.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((lines[middle]?.LineNumber ?? 0) < lineNumber) low = middle + 1;
    else high = middle;
  }
  return lines[low]?.LineNumber === lineNumber ? low : lines.findIndex(({ LineNumber }) => LineNumber === lineNumber);
}

export function isAnyInvoicableItems(this: Invoice): boolean {
  return this.InvoiceItems.length > 0;
}

export function getInvoiceItem(this: Invoice, lineNumber: number): InvoiceItem {
  const line = singleOrDefault(this.InvoiceItems, null, ({ LineNumber }) => LineNumber === lineNumber);
  if (!line) throw new ArgumentException(`Il n'existe pas d'actes dans la facture ayant le n° ${lineNumber}.`);
  return line;
}

export function getInvoiceItemIndex(this: Invoice, line: LineOrNumber): number {
  const index = indexOfNumber(this.InvoiceItems, numberOf(line));
  if (index >= 0) return index;
  const act =
    typeof line === "number"
      ? ""
      : `\n=> Il s'agit de l'acte ${line.toCotationDescription()} du ${Dates.getFullLittleDateTimeText(line.RdvDate)}.`;
  throw new ArgumentException(`L'acte correspondant à la ligne n° ${numberOf(line)} n'a pas pu être trouvé.${act}`);
}

/** The act that a secondary line goes with; null for an act. */
export function getMainInvoiceItem(this: Invoice, line: InvoiceItem): InvoiceItem | null {
  if (line.MainLineNumber === 0) return null;
  const main = this.InvoiceItems[indexOfNumber(this.InvoiceItems, line.MainLineNumber)];
  if (main) return main;
  throw new InvalidOperationException(
    `Impossible de trouver l'acte principal ayant le n° de ligne ${line.MainLineNumber} pour l'acte ayant le n° de ligne ${line.LineNumber}.`,
  );
}

export function getSupportInvoiceItem(this: Invoice, secondary: LineOrNumber): InvoiceItem {
  const { MainLineNumber } = lineOf(this, secondary);
  return single(this.InvoiceItems, ({ LineNumber }) => LineNumber === MainLineNumber);
}

export function getSecondaryInvoiceItems(this: Invoice, support: LineOrNumber): InvoiceItem[] {
  return this.InvoiceItems.filter(({ MainLineNumber }) => MainLineNumber !== 0 && MainLineNumber === numberOf(support));
}

/** The acts that were given at that very time. */
export function getCareSessionSupportInvoiceItems(this: Invoice, date: Date): InvoiceItem[] {
  return this.InvoiceItems.filter((line) => line.MainLineNumber === 0 && isSameValue(line.RdvDate, date));
}

/** Ties each of these lines that is secondary to the nearest act before it that may carry it. */
export function applyMainLineIndex(
  this: Invoice,
  allowances: readonly Allowance[],
  associations: readonly AllowanceAssociation[],
  lines: readonly InvoiceItem[] = this.InvoiceItems,
): void {
  for (const line of lines) {
    const code = line.AllowanceCode;
    const allowance = getAllowance(allowances, code);
    if (!allowance) {
      throw new InvalidOperationException(`Le code de prestation ${code} n'est pas reconnu comme code de prestation.`);
    }
    line.MainLineNumber = allowance.isSecondary() ? findSupport(this, line, associations).LineNumber : 0;
  }
}

function findSupport(invoice: Invoice, line: InvoiceItem, associations: readonly AllowanceAssociation[]): InvoiceItem {
  const code = line.AllowanceCode;
  const association = getAllowanceAssociation(associations, code);
  if (!association) {
    throw new InvalidOperationException(
      `Le code de prestation secondaire ${code} n'a pas de code de prestation support associé.`,
    );
  }
  const before = invoice.InvoiceItems.slice(0, Math.max(invoice.InvoiceItems.indexOf(line), 0));
  const support = before.findLast(({ AllowanceCode }) => association.isCodeCompatible(AllowanceCode, false));
  if (support) return support;
  throw new InvalidOperationException(
    `Impossible de trouver un acte de support pour l'acte secondaire ${code} (N° ${line.LineNumber}).\nActes de support attendus : (${association.supportCodesToString()})`,
  );
}

/** Numbers the lines from 1 in their order; secondary lines follow their act. */
export function updateItemsLineNumber(this: Invoice): void {
  const newNumbers = new Map<number, number>([[0, 0]]);
  for (const [i, line] of this.InvoiceItems.entries()) {
    if (!newNumbers.has(line.LineNumber)) newNumbers.set(line.LineNumber, i + 1);
    line.LineNumber = i + 1;
  }
  for (const line of this.InvoiceItems) {
    // The number of an act that is no longer here turns negative, or it would name another line.
    line.MainLineNumber = newNumbers.get(line.MainLineNumber) ?? -Math.abs(line.MainLineNumber);
  }
}

/** Its share of a split, in place of the lines that it had. */
export function takeInvoiceItems(this: Invoice, lines: readonly InvoiceItem[]): void {
  replace(this.InvoiceItems, [...lines]);
  for (const line of lines) {
    line.InvoiceId &&= this.Id;
    line.Invoice &&= this;
  }
}

/** Removes a line with its secondary lines. A caller that removes several may leave numbers, period and totals for later. */
export function removeInvoiceItem(this: Invoice, lineOrNumber: LineOrNumber, notUpdateInvoiceInfos = false): void {
  const line = lineOf(this, lineOrNumber);
  for (const secondary of this.getSecondaryInvoiceItems(line)) this.removeInvoiceItem(secondary, true);
  this.excludeInvoiceItem(line);
  if (notUpdateInvoiceInfos) return;
  this.updateItemsLineNumber();
  this.updatePeriod();
  this.updateTotals();
}

/** Takes out this line alone, and updates nothing. */
export function excludeInvoiceItem(this: Invoice, line: InvoiceItem): void {
  this.InvoiceItems.splice(this.getInvoiceItemIndex(line), 1);
  line.NgapEngineExcluded = true;
  this._ngapEngineExcludedInvoiceItems ??= [];
  this._ngapEngineExcludedInvoiceItems.push(line);
}

export function clearNgapEngineExcludedInvoiceItems(this: Invoice): void {
  this._ngapEngineExcludedInvoiceItems = undefined;
}

/** Takes back the supplements of free medical care and what they took off the acts. The caller updates the totals. */
export function undoAutomaticSdSmgAdding(this: Invoice): void {
  const nextSupplement = () => this.InvoiceItems.find(({ allowance }) => allowance?.isSdSmg());
  for (let line = nextSupplement(); line; line = nextSupplement()) this.removeInvoiceItem(line);
  for (const line of this.InvoiceItems) {
    line.TotalAmo = line.totalAmoBeforeSdSmg ?? line.TotalAmo;
    line.TotalAmount = line.totalAmountBeforeSdSmg ?? line.TotalAmount;
    line.ExceedingAmount = line.exceedingAmountBeforeSdSmg ?? line.ExceedingAmount;
    line.totalAmoBeforeSdSmg = null;
    line.totalAmountBeforeSdSmg = null;
    line.exceedingAmountBeforeSdSmg = null;
  }
}
