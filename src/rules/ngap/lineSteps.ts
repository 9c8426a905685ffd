import type { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { replace } from "../../foundation/lists/editing.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { InvoicingParameter } from "../../records/settings/InvoicingParameter.js";
import { ApplyCovidSupplementContext } from "./covid/ApplyCovidSupplementContext.js";
import { getSupplementLines } from "./covid/getSupplementLines.js";
import { hasSucceeded, NgapRuleAsyncIterator } from "./NgapRuleAsyncIterator.js";
import type { NgapRules } from "./NgapRules.js";
import { NgapCareSession } from "./sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "./sessions/NgapCareSessionItem.js";

// The steps that rank, add and remove lines. Each pass ends on all sessions before the next begins.

type Callback = (success: boolean) => void;

/** The lines of a new invoice are numbered in the order of the sessions' acts; a stored one keeps its numbers. */
export function renumberAllInvoiceItems(this: NgapRules): void {
  const sessions = this.getCareSessions();
  for (const invoice of this.getInvoices()) {
    if (invoice.isAlreadyInvoiced()) invoice.InvoiceItems.sort((a, b) => a.LineNumber - b.LineNumber);
    else renumber(invoice, sessions);
  }
}

function renumber(invoice: Invoice, sessions: readonly NgapCareSession[]): void {
  const acts = sessions.flatMap(({ careSessionItems }) => careSessionItems.filter((act) => act.invoice === invoice));
  // An invoice has a number when the phase runs again. Its acts keep their ratios, and so their places: ranked anew by
  // the amounts that these ratios gave, the half act could come before the full one.
  const byPlace = ({ invoiceItem }: NgapCareSessionItem) => [invoiceItem.LineNumber];
  const ordered = NgapCareSession.orderCareSessionItems(
    acts,
    sessions,
    invoice.InvoiceNumber > 0 ? byPlace : undefined,
  );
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

/**
 * Before the phase starts again, which adds them anew. The line of a day's second package stays: that act has gone,
 * and could not bring it again. The caller renumbers.
 */
export function removeCovidSupplements(this: NgapRules): void {
  for (const session of this.getCareSessions()) {
    const asking = session.careSessionItems.filter(
      ({ invoiceItem: line }) => line.IsEhpadSupplementAsked || line.IsCovidPositiveTestSupplementApplicable,
    );
    session.removeCareSessionItems(getSupplementLines(session, asking));
    for (const { invoiceItem } of session.careSessionItems) {
      invoiceItem.EhpadSupplementCoefficient = 0;
      invoiceItem.CovidPositiveTestSupplementCoefficient = 0;
    }
  }
}
