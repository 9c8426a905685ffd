import { eNgapEngineMode } from "../../../codes/acts/eNgapEngineMode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import type { AmoPhaseMode } from "../../../codes/amo/AmoPhaseMode.js";
import { AmoPhaseStep, AmoPhaseStepHelper } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { replace } from "../../../foundation/lists/editing.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { InvoicingPrescriptionActsData } from "../../../invoicing/referenceData/InvoicingPrescriptionActsData.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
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

const linesOf = (invoices: readonly Invoice[]) => invoices.flatMap((invoice) => invoice.InvoiceItems);

/** An answer about over-invoicing can leave an invoice without acts. */
const isToTreat = (invoice: Invoice) => !invoice.isAlreadyInvoiced() && invoice.isAnyInvoicableItems();

/** Checks invoices and prices their mandatory part, by the steps of its mode. An object serves one run. */
export class SchemaPhaseAmo extends SchemaCdcSvBaseAbs {
  readonly ngapRulesContext: NgapRulesContext;
  // The answers outlast a restart, which they have caused.
  readonly mergingResponses: NgapCareSessionMergingResponse[] = [];
  readonly overInvoicingResponses = new NgapOverInvoicingPreviousResponses();

  private step = Start;
  /** Kept from step to step, for the ranks that its sessions hold. */
  private ngapRules: NgapRules | null = null;
  /** By identity: a new line may have no identifier. */
  private readonly enteredLines = new Map<InvoiceItem, Pick<InvoiceItem, "Ratio" | "QualifierCode">>();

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
    for (const line of linesOf(invoices)) {
      this.enteredLines.set(line, { Ratio: line.Ratio, QualifierCode: line.QualifierCode });
    }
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
    this.ngapRules ??= new NgapRules(this.ngapRulesContext, this._invoices);
    return this.ngapRules;
  }

  /** For a step that has changed the acts: once it has succeeded, they are ranked anew from what was entered. */
  startOver(): void {
    this.step = Start;
    this.ngapRules = null;
    for (const line of linesOf(this._invoices)) {
      const entered = this.enteredLines.get(line);
      // The amounts of stored acts still count in the messages about over-invoicing.
      if (!entered || line.isAlreadyInvoiced()) continue;
      line.Ratio = entered.Ratio;
      line.setQualifierCode(entered.QualifierCode ?? QualifierCode.None);
      line.TotalAmount = 0;
    }
    this.restoreEnteredOrder();
  }

  /** Equal acts rank by their order. In another one, the act that kept the travel allowances could become the free one. */
  private restoreEnteredOrder(): void {
    const positions = new Map([...this.enteredLines.keys()].map((line, i) => [line, i]));
    for (const invoice of this.getToTreatInvoices()) {
      const lines = orderBy(invoice.InvoiceItems, (line) => positions.get(line) ?? positions.size);
      replace(invoice.InvoiceItems, lines);
      invoice.updateItemsLineNumber();
    }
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
