/*
 * Takes invoices one after the other and gives each the rights of the service, from an answer
 * already known or from a new request. When no answer comes, the user may go on without the
 * service, unless the invoice can't do without it. Answers are shared through the patient and the
 * other invoices of the pass, and a refusal of the service through a flag on the invoices. Once
 * the pass has succeeded, the funds that the answers brought are completed from the codification.
 * Each path must call its callback once, since the pass waits for it.
 */
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { eADRiCallUsage } from "../../../codes/cards/eADRiCallUsage.js";
import { eADRiFeatureLevel } from "../../../codes/cards/eADRiFeatureLevel.js";
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { required } from "../../../foundation/objects/required.js";
import type { SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import type { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { Amo } from "../../../records/amo/Amo.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import { getADRiFeatureLevel, isAdriCallMandatory, warnADRiCallIsMandatory } from "../../../services/adri/AdrHelper.js";
import { globals } from "../../../shared.js";
import { callingExceptionally, ignoringFailedCall } from "./callCases.js";
import { PrescriptionOrInvoiceADRiActionProcessor } from "./PrescriptionOrInvoiceADRiActionProcessor.js";
import { ofTheService } from "./questionParts.js";

/** Asks the rights service (ADRi) about each invoice that needs it, once for a patient and a reference date. */
export class InvoiceADRiRequiredCallChecker extends PrescriptionOrInvoiceADRiActionProcessor {
  constructor(
    invoiceStepMode: InvoiceStepMode | undefined,
    readonly amoRateContext: AmoRateGettingContext,
    readonly amoCodificationManager: AmoCodificationManager,
  ) {
    super(invoiceStepMode);
  }

  /**
   * The load waits for the end of the pass, so that one request covers the unknown funds of the
   * whole list. A failed pass skips it.
   */
  override processInvoices(invoices: Invoice[], callback: SuccessCallback): void {
    super.processInvoices(invoices, (success) => {
      if (success) guarded(callback, [false], (done) => this.completeNewAmoes(invoices, done));
      else callback(false);
    });
  }

  protected _getProcessMessage(): string {
    return `Contrôle de l'appel ${ofTheService()}...`;
  }

  /**
   * The order of the tests counts: an invoice already invoiced keeps its rights whatever the
   * settings, and the app's flag comes before the invoice's own call type.
   */
  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    if (invoice.isAlreadyInvoiced()) callback(true);
    // The prescription may have been entered with a version that offers the service.
    else if (!globals.KelmConfig.isADRiFeatureActivated) this.goWithoutService(invoice, callback);
    else if (invoice.ignoreADRiDatas || invoice.getADRiCallType() === eADRiCallType.None) callback(true);
    else this.getRights(invoice, callback);
  }

  /**
   * Serves both an app without the service and a user who declines an exceptional call. An invoice
   * with a mandatory call is refused in either case.
   */
  private goWithoutService(invoice: Invoice, callback: SuccessCallback): void {
    // The warning now owns the callback; calling it here too would advance the pass twice.
    if (refusesWithoutAnswer(invoice, callback)) return;
    invoice.ignoreAmoSupportFromADRi(this.amoCodificationManager);
    callback(true);
  }

  private getRights(invoice: Invoice, callback: SuccessCallback): void {
    const client = globals.TlsiApiManager;
    const known = this.findKnownAnswer(invoice);
    // A known answer comes before the level in the settings, so it is used even when the service
    // is deactivated. Without a client it can't be compared with the card, and the level decides.
    if (client && known) {
      client.ADRi_checkVitaleAndADRiAmoCodeCompatibility(
        invoice.ignoreADRiDatas ?? false,
        invoice.invoicingSecureType,
        invoice.getPatientVitaleCard(),
        known.Vitale,
        this._resume((success, ignore) => {
          // Success with ignore set lets the pass go on while the invoice keeps the rights it had.
          if (success && !ignore) this.applyAnswer(invoice, known);
          callback(success);
        }),
      );
    } else if (getADRiFeatureLevel() !== eADRiFeatureLevel.Deactivated) this.callService(invoice, callback);
    else if (callingExceptionally.concerns(invoice)) this.offerExceptionalCall(invoice, callback);
    else callback(true);
  }

  /**
   * Looks at the patient's answer first, then at those kept by the patient's other invoices in
   * this pass. An answer for another reference date doesn't count: rights of 1 March don't serve
   * an invoice of 2 March.
   */
  private findKnownAnswer(invoice: Invoice): ADRiQueryResult | undefined {
    const patient = required(invoice, "Patient");
    const others = this._invoices.filter((other) => other !== invoice && other.PatientId === patient.Id);
    const date = invoice.getAmoRightsReferenceDate();
    return [patient.getADRiQueryResult(), ...others.map((other) => other.getInvoiceADRiQueryResult())]
      .filter((answer) => answer != null)
      .find((answer) => Dates.compare(answer.ReferenceDate, date) === 0);
  }

  private offerExceptionalCall(invoice: Invoice, callback: SuccessCallback): void {
    // Yes goes on without the service and No calls it despite the settings. The answer is
    // remembered, so later invoices follow the same branch without a box.
    this._processCase(callingExceptionally, invoice, (success, answer) => {
      if (!success) callback(false);
      else if (answer === DialogResult.Yes) this.goWithoutService(invoice, callback);
      else this.callService(invoice, callback);
    });
  }

  private callService(invoice: Invoice, callback: SuccessCallback): void {
    const onReply = this._resume((status: eSuccess, answer?: ADRiQueryResult | null) => {
      if (status !== eSuccess.Success) return this.handleNoAnswer(invoice, status, callback);
      // A success that brings no answer is handled as an error, so the user gets the same question
      // as after a failed call.
      if (!answer) return this.handleNoAnswer(invoice, eSuccess.Error, callback);
      const patient = required(invoice, "Patient");
      // Must come before applyAnswer, which checks whether the patient holds this very answer. A
      // patient who already has one keeps it, and the new one goes to the invoice.
      if (!patient.getADRiQueryResult()) patient.setADRiQueryResult(answer);
      this.applyAnswer(invoice, answer);
      callback(true);
    });
    const context = { type: invoice.getADRiCallType(), usage: eADRiCallUsage.Invoicing };
    const client = globals.TlsiApiManager;
    // Without a client the error goes through the same reply handler, and ends in the question or
    // the mandatory-call warning.
    if (client) client.ADRi_RequestForInvoice(invoice, context, onReply);
    else onReply(eSuccess.Error);
  }

  /** A patient holds one answer. One for another date stays with the invoice. */
  private applyAnswer(invoice: Invoice, answer: ADRiQueryResult): void {
    const { amoRateContext, amoCodificationManager } = this;
    // Compares identity, not dates: another object for the same date would be stored with the
    // invoice.
    if (invoice.Patient?.getADRiQueryResult() === answer) {
      invoice.setAmoSupportFromADRi(answer.getAmoSupportFromADRi(amoRateContext), amoCodificationManager);
    } else invoice.setInvoiceADRiQueryResultAndReplaceAmoSupport(answer, amoRateContext, amoCodificationManager);
  }

  private handleNoAnswer(invoice: Invoice, status: eSuccess, callback: SuccessCallback): void {
    // Comes before the status is read, so that an ignored call can't let through an invoice that
    // needs the service.
    if (refusesWithoutAnswer(invoice, callback)) return;
    // The flags are set before the callback, because the next invoice may be processed within it
    // and must already find its own.
    const goOn = (success: boolean) => {
      if (success) this.ignoreServiceForPatient(invoice);
      callback(success);
    };
    // Ignored and Stopped already carry a decision, so neither asks. The other statuses go to the
    // question, where Cancel ends the pass.
    if (status === eSuccess.Ignored) goOn(true);
    else if (status === eSuccess.Stopped) goOn(false);
    else this._processCase(ignoringFailedCall, { record: invoice, status }, goOn);
  }

  /** The flag spares the patient's following invoices a request. */
  private ignoreServiceForPatient({ PatientId }: Invoice): void {
    // Looks no further back than the remaining invoices, so those already done keep the rights
    // they received.
    for (const invoice of this._getRemainingInvoices()) {
      if (invoice.PatientId !== PatientId || invoice.ignoreADRiDatas) continue;
      invoice.ignoreADRiDatas = true;
      invoice.ignoreAmoSupportFromADRi(this.amoCodificationManager);
    }
  }

  /** The service may name a fund whose codification wasn't loaded with the invoices. */
  private completeNewAmoes(invoices: readonly Invoice[], callback: SuccessCallback): void {
    const codification = this.amoCodificationManager;
    // A missing part of the code counts as an empty text, so an incomplete code can still be
    // looked up.
    const isUnknown = (amo: Amo) =>
      !codification.isAmoCodeKnown(amo.RegimeCode ?? "", amo.CaisseCode ?? "", amo.CentreCode ?? "");
    // Takes the funds of invoices whose service rights are usable, and drops an AMO without a
    // code, which would give nothing to load.
    const unknown = invoices
      .filter((invoice) => invoice.isAmoSupportFromADRiUsable())
      .flatMap((invoice) => invoice.AmoSupport?.Amo ?? [])
      .filter((amo) => amo.getAmoCode() && isUnknown(amo));
    if (unknown.length) codification.loadMissingAmoCodificationsAndUpdateAmoes(unknown, callback);
    else callback(true);
  }
}

/** Fails an invoice whose rights can only be known from the service, and tells whether it has. */
function refusesWithoutAnswer({ SecureType, Patient }: Invoice, callback: SuccessCallback): boolean {
  // A true result means that the callback has been handed to the warning and the caller must
  // return at once.
  const isMandatory = isAdriCallMandatory(SecureType, Patient);
  if (isMandatory) warnADRiCallIsMandatory(SecureType, callback);
  return isMandatory;
}
