import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { guarded, type Resume } from "../../../foundation/exceptions/guarded.js";
import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import type { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";

const { Stopped, Cancelled, Restart, Exception } = CdcSvRuleApplyResult;
const { Button1, Button2, Button3 } = MessageBoxDefaultButton;

/** The list is the one that the run was given, or null with `Exception`. */
export type ApplyRulesCallback = (
  result: CdcSvRuleApplyResult,
  failure: CdcSvRuleException | null,
  invoices: Invoice[] | null,
) => void;

export type QuestionId = number | string;

const endsRun = isOneOf(Stopped, Cancelled, Restart);

/**
 * A run of SESAM-Vitale rules (CDC SV) over invoices. A rule that fails throws a `CdcSvRuleException`, whose question
 * or problem is shown; the answer resumes or ends the run. The caller hears of the end once, whatever is thrown.
 */
export abstract class SchemaCdcSvBaseAbs {
  /** The caller's own list: splits and removals change it. */
  _invoices: Invoice[] = [];

  /** They outlive a run, so that no question is asked twice. */
  private readonly questionResults = new Map<QuestionId, DialogResult>();
  /** The guard of the latest run, which drops whatever comes after its end. */
  private run: { readonly done: ApplyRulesCallback; readonly resume: Resume } | null = null;
  private failureCount = 0;

  constructor(readonly _billingContext: BillingContext) {}

  /** Goes on from where the run stands, and ends with `_applyRulesResultCallback` unless a rule fails. */
  abstract _applyRulesOnAllInvoices(): void;

  /** Moves back to what a result asks to try again. */
  protected rewind(_result: CdcSvRuleApplyResult): void {}

  _applyRulesCore(invoices: Invoice[], callback: ApplyRulesCallback): void {
    this._invoices = invoices;
    guarded(callback, [Exception, null, null], (done, resume) => {
      this.run = { done, resume };
      this._ManageCdcSvRuleApplyResult(CdcSvRuleApplyResult.RetryInvoices, null);
    });
  }

  /** The last word of a failure's action: resumes or ends the run. */
  _ManageCdcSvRuleApplyResult(result: CdcSvRuleApplyResult, failure: CdcSvRuleException | null): void {
    this.perform(() => {
      if (endsRun(result)) return this._applyRulesResultCallback(result, failure);
      this.rewind(result);
      this._applyRulesOnAllInvoices();
    });
  }

  /** Ends the run. */
  _applyRulesResultCallback(
    result: CdcSvRuleApplyResult,
    failure: CdcSvRuleException | null = null,
    invoices: Invoice[] | null = this._invoices,
  ): void {
    this.run?.done(result, failure, result === Exception ? null : invoices);
  }

  /** Wraps every callback that carries the run on after a wait: what it throws is handled like what a rule throws. */
  _guarded<Results extends unknown[]>(work: (...results: Results) => void): (...results: Results) => void {
    return (...results) => this.perform(() => work(...results));
  }

  /** The last button, the one that gives up, is the default. */
  _askQuestion(
    failure: CdcSvRuleException,
    buttons: IDialogResultTextButton[],
    onAnswer: (answer: DialogResult) => void,
  ): void {
    failure.showQuestion(buttons, [Button1, Button2][buttons.length - 1] ?? Button3, this._guarded(onAnswer));
  }

  _getQuestionResult(id: QuestionId): DialogResult | null {
    return this.questionResults.get(id) ?? null;
  }

  _saveQuestionResult(id: QuestionId, result: DialogResult): void {
    this.questionResults.set(id, result);
  }

  _removeQuestionResult(id: QuestionId): void {
    this.questionResults.delete(id);
  }

  /** Resumes the run. Unlike other errors, a rule's failure doesn't end it, but voids what the failed work asked for. */
  private perform(work: () => void): void {
    const { failureCount } = this;
    this.run?.resume(() => {
      if (failureCount !== this.failureCount) return;
      try {
        work();
      } catch (error) {
        if (!(error instanceof CdcSvRuleException)) throw error;
        this.failureCount++;
        this.perform(() => this.handle(error));
      }
    })();
  }

  private handle(failure: CdcSvRuleException): void {
    if (failure.actionfn) {
      failure.actionfn(failure);
      return;
    }
    failure.showProblem(this._billingContext.invoiceStepMode, (result) =>
      this._ManageCdcSvRuleApplyResult(result, failure),
    );
  }
}
