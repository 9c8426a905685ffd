/*
 * Carries out the stages of a run on the context's invoices: the AMO phase, numbering, then
 * formatting, each reporting through a callback. The AMO phase gets the whole list and may change
 * which invoices it holds, while numbering and formatting take only those with acts to invoice. A
 * failed reservation of numbers is shown to the user before the callback hears of it.
 */
import { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import type { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { replace } from "../../../foundation/lists/editing.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import type { FormaterFacturesInputs, SSVInputs } from "../../../services/cardApi/inputs.js";
import { engine, globals } from "../../../shared.js";
import { getNextInvoiceIndex, getNextInvoiceNumber } from "../../helpers/requests/invoiceNumbers.js";
import type { InvoiceContext } from "./InvoiceContext.js";

/** Runs the AMO phase, which may split invoices and remove acts. Only a success changes the list. */
export function applyCdcSvRules(
  this: InvoiceContext,
  callback: (step: AmoPhaseStep, result: CdcSvRuleApplyResult, exception: CdcSvRuleException | null) => void,
): void {
  const billingContext = this.requireBillingContext();
  const phase = new engine.SchemaPhaseAmo(billingContext, AmoPhaseMode.Invoicing, this.InvoicingPrescriptionActsData);
  // The phase puts its splits into the list that it is given, also before it fails.
  phase.applyRules([...this.getInvoices()], (step, result, exception, invoices) => {
    // The same array is refilled rather than exchanged, so whoever already holds the context's
    // list sees the splits. With another result the list stays as it was, and the callback still
    // gets that result.
    if (result === CdcSvRuleApplyResult.Success && invoices) replace(this.getInvoices(), toObservable([...invoices]));
    callback(step, result, exception);
  });
}

/** Numbers that a run has reserved and then doesn't use are lost. */
export function applyInvoiceNumber(this: InvoiceContext, callback: (success: boolean) => void): void {
  // Only these invoices use up numbers; one without acts keeps the number it has. The count
  // reserved below and the loop in the reply use this same array, so they can't disagree.
  const invoices = this.getInvoicableItemsInvoices();
  getNextInvoiceIndex(
    invoices.length,
    (firstNumber) => {
      let number = firstNumber;
      for (const invoice of invoices) {
        invoice.InvoiceNumber = number;
        // Adding 1 wouldn't do, because the numbers start again after the highest: two invoices
        // from 999999 on get 999999 and 1.
        number = getNextInvoiceNumber(number);
      }
      callback(true);
    },
    (result) => result.showError(() => callback(false)),
  );
}

/** Formats and secures the invoices. With the inputs of an earlier formatting, its cards and reader serve again. */
export function formatWithSSVApi(
  this: InvoiceContext,
  callback: (success: boolean, lastSsvInputs: SSVInputs | null) => void,
  lastInputs: FormaterFacturesInputs | null = null,
): void {
  // The question comes before anything is formatted. A refusal ends the stage with false and
  // without inputs, and no formator is created.
  confirmPricingWithoutSts(this, (proceed) => {
    if (!proceed) return callback(false, null);
    const formator = new engine.SsvInvoicesFormator();
    // The inputs are read only after a success, so a caller never gets those of a failed
    // formatting to use again.
    formator.formatInvoices(this.getInvoicableItemsInvoices(), lastInputs, (success) =>
      callback(success, success ? formator.getLastSsvInputs() : null),
    );
  });
}

const stsWarning = [
  "Attention,",
  "",
  "Les montants proposés de la part complémentaire ne sont pas issus des moteurs de tarification SESAM-Vitale.",
  "Il ont été calculés par le logiciel.",
  "",
  "Désirez-vous poursuivre ?",
].join("\n");

function confirmPricingWithoutSts(context: InvoiceContext, callback: (proceed: boolean) => void): void {
  const isStsOff = globals.KelmConfig.stsParams.IsStsDeactivated && !context.isDreCancellationProcessing();
  // One invoice that counted on the STS is enough for the question, which is asked once for the
  // whole run.
  if (!isStsOff || !context.getInvoices().some(expectsStsPricing)) {
    callback(true);
    return;
  }
  const title = "Tarification AMC SESAM-Vitale désactivée";
  showAndCallback(stsWarning, title, MessageBoxButtons.YesNo, MessageBoxIcon.Warning, (answer) => {
    // Only a clear Yes or No is accepted. Anything else throws before the callback, so it is never
    // taken for a refusal.
    if (answer !== DialogResult.Yes && answer !== DialogResult.No) throw new InvalidEnumException(DialogResult, answer);
    callback(answer === DialogResult.Yes);
  });
}

/**
 * All three conditions must hold. An invoice without AMC support still passes the second one,
 * since the negation of undefined is true, whereas one without a convention fails the third.
 */
const expectsStsPricing = (invoice: Invoice): boolean =>
  invoice.isElectronicAmcFlow() &&
  !invoice.AmcSupport?.getAmcSpecificityInfos(invoice.getAmcRightsReferenceDate()).isCmuC() &&
  invoice.amcConvention?.isStsActivated() === true;
