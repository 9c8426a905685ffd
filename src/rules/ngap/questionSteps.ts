/*
 * Walks the care sessions and puts questions to the user along the way: on how acts were entered,
 * on passages to merge and on over-invoicing. A box halts the walk until its answer calls back, so
 * results go to callbacks and not to return values, save for the one box that the consistency
 * check can hand out. Merging and over-invoicing also shorten the shared list of sessions, and
 * both are passed over in CNDA mode.
 */
import { eSuccess } from "../../codes/runtime/eSuccess.js";
import { isCndaMode } from "../../codes/runtime/isCndaMode.js";
import { replace } from "../../foundation/lists/editing.js";
import { orderBy } from "../../foundation/lists/ordering.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { BillingContext } from "../../invoicing/contexts/BillingContext.js";
import type { NgapCareSessionMergingResponse } from "./merging/NgapCareSessionMergingResponse.js";
import { NgapCareSessionMergingValidator } from "./merging/NgapCareSessionMergingValidator.js";
import { hasSucceeded, NgapRuleAsyncIterator } from "./NgapRuleAsyncIterator.js";
import type { NgapRules } from "./NgapRules.js";
import type { NgapOverInvoicingPreviousResponses } from "./overInvoicing/NgapOverInvoicingPreviousResponses.js";
import type { NgapCareSession } from "./sessions/NgapCareSession.js";

// The steps that ask the user, session by session.

type ConsistencyCallback = (success: boolean, mixedInvoicingRatioAccepted?: boolean) => void;

/** Shows nothing: gives the first box, whose answer goes on with the other sessions. */
export function validateAllNgapConsistency(this: NgapRules): MessageBoxInfo | null;
/** Checks how the acts were entered. Once the user has accepted mixed ratios, no later session asks about them. */
export function validateAllNgapConsistency(this: NgapRules, callback: ConsistencyCallback): void;
export function validateAllNgapConsistency(this: NgapRules, callback?: ConsistencyCallback): MessageBoxInfo | null {
  // Kept outside the walk, so that the answer for one session reaches the next.
  let isMixAccepted: boolean | undefined;
  let withheld: MessageBoxInfo | null = null;
  new NgapRuleAsyncIterator().iterate(
    orderBy(this.getCareSessions(), ({ careSessionDateTime }) => careSessionDateTime),
    (session, next) => {
      const box = session.validateNgapConsistency(isMixAccepted ?? false, (goesOn, accepted) => {
        // A null means that the box didn't ask about ratios, and counts as not accepted.
        isMixAccepted = accepted ?? undefined;
        next(goesOn ? eSuccess.Success : eSuccess.Stopped);
      });
      // Without a callback only the first box is held back for the caller to show. Its answer
      // resumes the walk, and by then nobody waits for a return value, so later boxes are shown
      // from here.
      if (!box) next();
      else if (callback || withheld) showAndCallback(box);
      else withheld = box;
    },
    (result) => callback?.(hasSucceeded(result), isMixAccepted),
  );
  return withheld;
}

/** Offers to merge the passages that lie close together. */
export function validateDurationBetweenCareSessions(
  this: NgapRules,
  billingContext: BillingContext,
  mergingResponses: NgapCareSessionMergingResponse[],
  callback: (sessionMerged: boolean, canceled: boolean) => void,
): void {
  if (isCndaMode()) {
    callback(false, false);
    return;
  }
  const sessions = this.getCareSessions();
  const validator = new NgapCareSessionMergingValidator(this.context, sessions, this.getEnteredLines());
  validator.validateDurationBetweenCareSessions(billingContext, mergingResponses, (merged, canceled, remaining) => {
    // The list is changed in place, so later steps see the merged passages too. A cancelled merge
    // leaves it alone.
    if (merged && !canceled) replace(sessions, remaining);
    callback(merged, canceled);
  });
}

/** Afterwards only the sessions remain that still have something to invoice. */
export function validateAllOverInvoicings(
  this: NgapRules,
  previousResponses: NgapOverInvoicingPreviousResponses,
  callback: (success: boolean) => void,
): void {
  if (isCndaMode()) {
    callback(true);
    return;
  }
  const sessions = this.getCareSessions();
  // Counted before the questions, since an answer may remove acts during the walk.
  const countBefore = countNewActs(sessions);
  askAboutOverInvoicings(sessions, previousResponses, (success) => {
    if (success) {
      // Dropping sessions with nothing new leaves the count as it was, so a difference below can
      // only come from the answers. If one of three new acts was removed, 3 becomes 2 and the
      // lines are numbered anew.
      const remaining = sessions.filter((session) => session.isAnyNotAlreadyInvoicedItems());
      replace(sessions, remaining);
      if (sessions.length && countNewActs(sessions) !== countBefore) this.renumberAllInvoiceItems();
    }
    callback(success);
  });
}

const countNewActs = (sessions: readonly NgapCareSession[]): number =>
  sessions.flatMap(({ careSessionItems }) => careSessionItems).filter((act) => !act.isAlreadyInvoiced()).length;

/** An answer is only saved when it is given: it is applied by checking the same session again. */
function askAboutOverInvoicings(
  sessions: readonly NgapCareSession[],
  responses: NgapOverInvoicingPreviousResponses,
  callback: (success: boolean) => void,
): void {
  const iterator = new NgapRuleAsyncIterator();
  // The number of sessions that are settled, and so the index where a new walk starts. It holds
  // only while the list keeps its order and length, which is why sessions are dropped after the
  // last walk.
  let passed = 0;
  const walk = (): void =>
    iterator.iterate(
      sessions.slice(passed),
      (session, next) => {
        // When a question is raised, the walk waits here, and the session is not counted as
        // passed. If the second of three asks, passed is 1, so the retry starts with that same
        // session and applies the saved answer. Counting it earlier would skip it.
        if (!session.validateOverInvoicings(responses, (goesOn) => next(goesOn ? eSuccess.Retry : eSuccess.Stopped)))
          return;
        passed++;
        next();
      },
      (result) => (result === eSuccess.Retry ? walk() : callback(hasSucceeded(result))),
    );
  walk();
}
