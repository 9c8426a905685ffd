import type { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { replace } from "../../foundation/lists/editing.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { ApplyCovidSupplementContext } from "./covid/ApplyCovidSupplementContext.js";
import { hasSucceeded, NgapRuleAsyncIterator } from "./NgapRuleAsyncIterator.js";
import type { NgapRules } from "./NgapRules.js";
import { NgapCareSession } from "./sessions/NgapCareSession.js";

// The steps that rank, add and remove lines. Each pass ends on all sessions before the next begins.

type Callback = (success: boolean) => void;

/** The lines of a new invoice are numbered in the order of the sessions' acts; a stored one keeps its numbers. */
export function renumberAllInvoiceItems(this: NgapRules): void {
  const sessions = this.getCareSessions();
  for (const invoice of this.getInvoices()) {
    if (invoice.isAlreadyInvoiced()) invoice.InvoiceItems.sort((a, b) => a.LineNumber - b.LineNumber);
    // At a rerun the acts keep their places: ranked anew, the half act could come before the full one.
    else if (this.isRerun) invoice.updateItemsLineNumber();
    else renumber(invoice, sessions);
  }
}

function renumber(invoice: Invoice, sessions: readonly NgapCareSession[]): void {
  const acts = sessions.flatMap(({ careSessionItems }) => careSessionItems.filter((act) => act.invoice === invoice));
  const ordered = NgapCareSession.orderCareSessionItems(acts, sessions);
  const positions = new Map(ordered.map(({ invoiceItem }, i) => [invoiceItem, i]));
  const lines = orderBy(invoice.InvoiceItems, (line) => positions.get(line) ?? positions.size);
  replace(invoice.InvoiceItems, lines);
  invoice.updateItemsLineNumber();
}

function refreshInvoices(rules: NgapRules): void {
  rules.renumberAllInvoiceItems();
  for (const invoice of rules.getInvoices()) {
    if (invoice.isAlreadyInvoiced()) continue;
    invoice.updateTotals();
    invoice.updatePeriod();
    invoice.updateExemptionCode();
  }
}

/** The control schema would refuse a night increase on a MAU or an MCI (R14), and either before its act (R17 bis). */
export function applyRulesForSchemaSC1(this: NgapRules): void {
  const sessions = this.getCareSessions();
  // The first step to change lines.
  this.getEnteredLines();
  for (const session of sessions) session.removeForbiddenSecondaryItems();
  for (const session of sessions) session.convertAmiToAmx();
  this.renumberAllInvoiceItems();
}

/** False, with nothing changed, while the tariff zone isn't set. */
export function calculateAllInvoiceCoefficients(this: NgapRules): boolean;
/** Asks for the tariff zone where it isn't set. */
export function calculateAllInvoiceCoefficients(this: NgapRules, callback: Callback): void;
export function calculateAllInvoiceCoefficients(this: NgapRules, callback?: Callback): unknown {
  const calculateIf = (isZoneSet: boolean) => {
    if (isZoneSet) this.calculateAllInvoiceCoefficientsCore();
    return isZoneSet;
  };
  return callback
    ? InvoicingParameter.checkAllowanceLocationPriceSettingDone((isZoneSet) => callback(calculateIf(isZoneSet)))
    : calculateIf(InvoicingParameter.checkAllowanceLocationPriceSettingDone());
}

export function calculateAllInvoiceCoefficientsCore(this: NgapRules): void {
  const sessions = this.getCareSessions();
  for (const session of sessions) session.controlUtilisationOfAllowance();
  for (const session of sessions) session.removeForbiddenSecondaryItems();
  for (const session of sessions) session.calculateInvoiceCoefficients();
  refreshInvoices(this);
}

export function removeAllDuplicateOrIncompatibleInvoiceItems(this: NgapRules, callback: Callback): void {
  const sessions = this.getCareSessions();
  for (const session of sessions) session.removeDuplicateIncreases();
  for (const session of sessions) session.removeDuplicateExtraCares();
  for (const session of sessions) session.removeDuplicateTravelAllowances();
  for (const session of sessions) session.removeIncompatibleIncreases();
  refreshInvoices(this);
  callback(true);
}

export function applyCovidSupplement(this: NgapRules, location: AllowancePriceLocation, callback: Callback): void {
  const context = new ApplyCovidSupplementContext(location);
  new NgapRuleAsyncIterator().iterate(
    this.getCareSessions(),
    (session, next) => session.applyCovidSupplement(context, next),
    (result) => {
      // The supplement of a BSx or an IFI is a line of its own.
      if (hasSucceeded(result)) this.renumberAllInvoiceItems();
      callback(hasSucceeded(result));
    },
  );
}

/** The caller renumbers. */
export function removeCovidSupplements(this: NgapRules): void {
  for (const session of this.getCareSessions()) {
    session.removeCareSessionItems(
      session.careSessionItems.filter(({ invoiceItem }) => invoiceItem.isBsxIfiCovidSupplement()),
    );
    for (const { invoiceItem } of session.careSessionItems) {
      invoiceItem.EhpadSupplementCoefficient = 0;
      invoiceItem.CovidPositiveTestSupplementCoefficient = 0;
    }
  }
}
