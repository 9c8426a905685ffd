import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import type { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep, AmoPhaseStepHelper } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { replace } from "../../../foundation/lists/editing.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { InvoicingPrescriptionActsData } from "../../../invoicing/referenceData/InvoicingPrescriptionActsData.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { pushAndOpenWaitPopup, updateWaitPopupMessage } from "../../../services/popups/WaitPopupMessageStackManager.js";
import type { NgapCareSessionMergingResponse } from "../../ngap/merging/NgapCareSessionMergingResponse.js";
import { NgapRules } from "../../ngap/NgapRules.js";
import { NgapRulesContext } from "../../ngap/NgapRulesContext.js";
import { NgapOverInvoicingPreviousResponses } from "../../ngap/overInvoicing/NgapOverInvoicingPreviousResponses.js";
import { type ApplyRulesCallback, SchemaCdcSvBaseAbs } from "../loop/SchemaCdcSvBaseAbs.js";
import { getNextStep } from "./modes.js";
import type { StepCallback } from "./Step.js";
import { steps } from "./steps.js";

const { Start, Finish } = AmoPhaseStep;
const { toWaitPopupMessage } = AmoPhaseStepHelper;

/** The step at which the phase ended, `Finish` on success, then the outcome. */
export type AmoPhaseCallback = (step: AmoPhaseStep, ...outcome: Parameters<ApplyRulesCallback>) => void;

/** An answer about over-invoicing can leave an invoice without acts. */
const isToTreat = (invoice: Invoice) => !invoice.isAlreadyInvoiced() && invoice.isAnyInvoicableItems();

/** Checks invoices and prices their mandatory part, by the steps of its mode. An object serves one run. */
export class SchemaPhaseAmo extends SchemaCdcSvBaseAbs {
  readonly ngapRulesContext: NgapRulesContext;
  // The answers outlast a restart, which they have caused.
  readonly mergingResponses: NgapCareSessionMergingResponse[] = [];
  readonly overInvoicingResponses = new NgapOverInvoicingPreviousResponses();
  /**
   * The invoices have been through the phase, and have their numbers. The stored invoices and the run's others are then
   * out of sight, so what was settled for whole passages stands.
   */
  isRerun = false;
  /** The lines of a simulation bring their rates: its invoices have neither the card nor the risk of the real ones. */
  areRatesKnown = false;

  private step = Start;
  /** Kept from step to step, for the ranks that its sessions hold. */
  private ngapRules: NgapRules | null = null;

  constructor(
    billingContext: BillingContext,
    readonly mode: AmoPhaseMode,
    readonly invoiceActsData: readonly InvoicingPrescriptionActsData[] | null = null,
  ) {
    super(billingContext);
    const { allowances, allowanceDiverses, allowancePrices, allowanceQualifiers } = billingContext;
    this.ngapRulesContext = new NgapRulesContext(
      eNgapEngineMode.InvoiceCalculation,
      allowances,
      allowanceDiverses,
      allowancePrices,
      allowanceQualifiers,
    );
  }

  /** The list is changed in place: invoices are split, reordered and dropped. A rule set brings its own sessions. */
  applyRules(subject: Invoice[] | NgapRules, callback: AmoPhaseCallback): void {
    this.ngapRules = subject instanceof NgapRules ? subject : null;
    const invoices = subject instanceof NgapRules ? subject.getInvoices() : subject;
    this.isRerun = invoices.some((invoice) => !invoice.isAlreadyInvoiced() && invoice.InvoiceNumber > 0);
    this.areRatesKnown = subject instanceof NgapRules;
    pushAndOpenWaitPopup(toWaitPopupMessage(Start), callback, (close) =>
      this._applyRulesCore(invoices, (...outcome) => close(this.step, ...outcome)),
    );
  }

  _applyRulesOnAllInvoices(): void {
    this.step = Start;
    this.applyNextStep();
  }

  /** The stored invoices are only there for the NGAP rules, which judge whole passages. */
  getToTreatInvoices(): Invoice[] {
    return this._invoices.filter(isToTreat);
  }

  /** The given invoices take the place of those to treat; the others follow them. */
  updateInvoicesList(invoices: readonly Invoice[]): void {
    const others = this._invoices.filter((invoice) => !isToTreat(invoice) && !invoices.includes(invoice));
    replace(this._invoices, [...invoices, ...others]);
    this.ngapRules?.updateInvoicesList([...this._invoices]);
  }

  getNgapRules(): NgapRules {
    this.ngapRules?.updateInvoicesList([...this._invoices]);
    this.ngapRules ??= new NgapRules(this.ngapRulesContext, this._invoices, null, this.isRerun);
    return this.ngapRules;
  }

  /** For a step that has changed the acts: once it has succeeded, the phase starts from what was entered and answered. */
  startOver(): void {
    this.step = Start;
    this.ngapRules?.getEnteredLines().restore();
    this.ngapRules = null;
  }

  private applyNextStep(): void {
    const step = getNextStep(this.mode, this.step);
    this.step = step;
    updateWaitPopupMessage(toWaitPopupMessage(step));
    const goOn: StepCallback = (result, failure) => {
      if (result === CdcSvRuleApplyResult.Success && step !== Finish) this.applyNextStep();
      else this._applyRulesResultCallback(result, failure);
    };
    steps[step](this, this._guarded(goOn));
  }
}
