import { eSuccess } from "../../codes/runtime/eSuccess.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { AsyncIteratorBase, type AsyncStep } from "../../foundation/iterators/AsyncIteratorBase.js";

/** One walk over care sessions, any of which may stop to ask the user. */
export class NgapRuleAsyncIterator extends AsyncIteratorBase<eSuccess> {
  private hasCallerLeft = false;

  override iterate<T>(
    items: readonly T[],
    action: AsyncStep<T, eSuccess>,
    terminate: (result: eSuccess | null) => void,
  ): void {
    super.iterate(items, action, terminate);
    this.hasCallerLeft = true;
  }

  protected isSuccess(result: eSuccess): boolean {
    return result === eSuccess.Success;
  }

  /**
   * Not `guarded`, which would end the walk with every error: a rule's failure must reach the AMO phase, which offers
   * its ways out. Only after an answer is an error shown here, since nobody would catch it and the invoicing would hang.
   */
  protected catchException(error: unknown, terminate: (result: eSuccess | null) => void): void {
    if (!this.hasCallerLeft) throw error;
    reportError(error, () => terminate(eSuccess.Error));
  }
}

/** A walk without sessions has no result, and nothing has failed. */
export const hasSucceeded = (result: eSuccess | null): boolean => result === null || result === eSuccess.Success;
