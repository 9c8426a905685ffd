/*
 * Chains the four steps that finalise free care invoices. The invoices to treat are selected once,
 * and the same list is handed from step to step. Each step reports through a callback, which
 * starts the next one on success or passes the failure to the caller, so a step may wait for the
 * user's answer in between.
 */
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { SchemaSMG_CF99 } from "./SchemaSMG_CF99.js";
import { SchemaSMG_SmgAmountChecker } from "./SchemaSMG_SmgAmountChecker.js";
import { SchemaSMG_VF05 } from "./SchemaSMG_VF05.js";
import { SchemaSMG_VF06 } from "./SchemaSMG_VF06.js";
import { SchemaSmgStep } from "./SchemaSmgStep.js";

const { Success } = CdcSvRuleApplyResult;

/** The finalisation of free medical care. A step takes all the invoices before the next begins; none splits one. */
export class SchemaSMG extends SchemaSmgStep {
  /** Kept with their answers from one run to the next. */
  private readonly steps: readonly SchemaSmgStep[];

  constructor(billingContext: BillingContext) {
    super(billingContext);
    // The amounts are checked first, so that an overflow stops the run before a later step changes
    // an invoice.
    this.steps = [SchemaSMG_SmgAmountChecker, SchemaSMG_CF99, SchemaSMG_VF05, SchemaSMG_VF06].map(
      (Step) => new Step(billingContext),
    );
  }

  override _applyRulesOnAllInvoices(): void {
    const invoices = this._invoices.filter((invoice) => this._isSmgInvoiceToTreat(invoice));
    this.applySteps(this.steps, invoices);
  }

  private applySteps([step, ...later]: readonly SchemaSmgStep[], invoices: Invoice[]): void {
    // The list is used up, which means that every step succeeded. An empty selection of invoices
    // still goes through the steps.
    if (!step) {
      this._applyRulesResultCallback(Success);
      return;
    }
    step.applyRules(invoices, (result, failure) => {
      if (result === Success) this.applySteps(later, invoices);
      else this._applyRulesResultCallback(result, failure);
    });
  }
}
