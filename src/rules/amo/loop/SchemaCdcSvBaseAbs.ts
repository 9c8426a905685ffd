import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { reportError } from "../../../foundation/exceptions/reportError.js";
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
  /** Null while no run is under way. */
  private callback: ApplyRulesCallback | null = null;
  /** Null unless work is being done. */
  private waitingWork: (() => void)[] | null = null;
  private ending: (() => void) | null = null;

  constructor(readonly _billingContext: BillingContext) {}

  /** Goes on from where the run stands, and ends with `_applyRulesResultCallback` unless a rule fails. */
  abstract _applyRulesOnAllInvoices(): void;

  /** Moves back to what a result asks to try again. */
  protected rewind(_result: CdcSvRuleApplyResult): void {}

  _applyRulesCore(invoices: Invoice[], callback: ApplyRulesCallback): void {
    this._invoices = invoices;
    this.callback = callback;
    this._ManageCdcSvRuleApplyResult(CdcSvRuleApplyResult.RetryInvoices, null);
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
    this.end((callback) => callback(result, failure, result === Exception ? null : invoices));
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

  /** Work that other work asks for waits its turn: saved answers replayed in calls within calls would exhaust the stack. */
  private perform(work: () => void): void {
    if (this.waitingWork) {
      this.waitingWork.push(work);
      return;
    }
    const queue = [work];
    this.waitingWork = queue;
    for (let next = queue.shift(); next && this.callback; next = queue.shift()) {
      try {
        next();
      } catch (error) {
        queue.splice(0, queue.length, () => this.handle(error));
      }
    }
    this.waitingWork = null;
    const ending = this.ending;
    this.ending = null;
    ending?.();
  }

  private handle(error: unknown): void {
    if (!(error instanceof CdcSvRuleException)) {
      this.end((callback) => reportError(error, () => callback(Exception, null, null)));
    } else if (error.actionfn) {
      error.actionfn(error);
    } else {
      error.showProblem(this._billingContext.invoiceStepMode, (result) =>
        this._ManageCdcSvRuleApplyResult(result, error),
      );
    }
  }

  /** The caller is told outside the guard, so that its own errors aren't taken for the run's. */
  private end(tell: (callback: ApplyRulesCallback) => void): void {
    const callback = this.callback;
    if (!callback) return;
    this.callback = null;
    if (this.waitingWork) this.ending = () => tell(callback);
    else tell(callback);
  }
}
