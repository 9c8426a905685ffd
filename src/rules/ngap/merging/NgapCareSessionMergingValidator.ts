import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { guarded, type Resume } from "../../../foundation/exceptions/guarded.js";
import { clear, replace } from "../../../foundation/lists/editing.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { EnteredLines } from "../EnteredLines.js";
import type { NgapRulesContext } from "../NgapRulesContext.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { copyOtherPackages } from "./copyOtherPackages.js";
import { buildMergingQuestion } from "./mergingQuestion.js";
import { NgapCareSessionMergingResponse } from "./NgapCareSessionMergingResponse.js";
import { OverInvoicingDayPartHelper } from "./OverInvoicingDayPart.js";
import { minutesBetween, RiskedOverInvoicingSessionInfo } from "./RiskedOverInvoicingSessionInfo.js";
import { simulateMergedSessions } from "./simulateMergedSessions.js";

type Risk = RiskedOverInvoicingSessionInfo;

/** From this gap on, two passages need no justification. */
const distinctPassagesMinutes = 180;

/** Finds the passages that lie close together, and offers to merge them. An object serves one validation. */
export class NgapCareSessionMergingValidator {
  private responses: NgapCareSessionMergingResponse[] = [];
  /** Of the pairs that stay apart, the earlier passage, or the assessment that can't join the care. */
  private readonly ignored = new Set<NgapCareSession>();

  /** The list of sessions stays the caller's own, and is changed in place. */
  constructor(
    private readonly context: NgapRulesContext,
    private readonly careSessions: NgapCareSession[],
    private readonly enteredLines: EnteredLines,
  ) {}

  /**
   * New answers join `responses`. After a merging the caller must rank and price anew, and validate again with the same
   * answers: only then is the pair regrouped about which the user was asked.
   */
  validateDurationBetweenCareSessions(
    billingContext: BillingContext,
    responses: NgapCareSessionMergingResponse[],
    callback: (sessionMerged: boolean, canceled: boolean, remainingCareSessions: NgapCareSession[]) => void,
  ): void {
    this.responses = responses;
    const report = (canceled: boolean) => callback(this.isAnyMerged(), canceled, this.careSessions);
    guarded(report, [true], (done, resume) => this.validate(billingContext, resume, done));
  }

  private validate(billingContext: BillingContext, resume: Resume, done: (canceled: boolean) => void): void {
    for (const response of this.responses) response.responseUsed = false;
    const risks = this.findRisks();
    if (!risks.length) {
      done(false);
      return;
    }
    // Where all the pairs stay apart, those that were passed over have their turn.
    const onSettled = (canceled: boolean) =>
      canceled || this.isAnyMerged() ? done(canceled) : this.validate(billingContext, resume, done);
    const onSimulated = (success: boolean) => {
      if (!success) return done(true);
      for (const risk of risks) risk.overInvoicingAmount = excessOf(risk);
      this.settle(risks, resume, onSettled);
    };
    const merged = risks.map(({ mergedSession }) => mergedSession);
    const packages = copyOtherPackages(this.context, this.enteredLines, this.careSessions, risks);
    simulateMergedSessions(
      this.context,
      billingContext,
      this.enteredLines,
      [...merged, ...packages],
      resume(onSimulated),
    );
  }

  /** What a HAD or SSIAD pays is no concern of the insurance. */
  private findRisks(): Risk[] {
    const sessions = this.careSessions.filter(
      (session) => !this.ignored.has(session) && !session.isOnlyHadSsiadCares(),
    );
    const inTimeOrder = orderBy(sessions, ({ careSessionDateTime }) => careSessionDateTime);
    return groupBy(inTimeOrder, ({ patientId }) => patientId).flatMap(({ items }) => this.findPatientRisks(items));
  }

  /** The passages that follow a pair within its round wait for a later run, since the answer may change their neighbour. */
  private findPatientRisks(sessions: readonly NgapCareSession[]): Risk[] {
    const risks: Risk[] = [];
    for (const [i, current] of sessions.entries()) {
      const [next, previous] = [sessions[i + 1], risks.at(-1)];
      if (previous && (current === previous.nearNextSession || isSameRound(current, previous.currentSession))) continue;
      const risk = next && this.examine(current, next);
      if (risk) risks.push(risk);
    }
    return risks;
  }

  private examine(current: NgapCareSession, next: NgapCareSession): Risk | null {
    if (current.hpExecuteId !== next.hpExecuteId || minutesBetween(current, next) >= distinctPassagesMinutes)
      return null;
    const risk = new RiskedOverInvoicingSessionInfo(current, next, this.context, this.enteredLines);
    if (this.findResponse(risk)?.mergeCareSessionAllowed === false) {
      this.ignored.add(current);
      return null;
    }
    return current.isAnyNotAlreadyInvoicedItems() || next.isAnyNotAlreadyInvoicedItems() ? risk : null;
  }

  private settle(risks: readonly Risk[], resume: Resume, done: (canceled: boolean) => void): void {
    for (const [i, risk] of risks.entries()) {
      if (this.settleWithoutAsking(risk)) continue;
      const onAnswer = (answer: DialogResult) => {
        if (answer === DialogResult.Cancel) return done(true);
        this.addResponse(risk, chosenTime(answer, risk));
        this.settle(risks.slice(i + 1), resume, done);
      };
      showAndCallback(buildMergingQuestion(risk, resume(onAnswer)));
      return;
    }
    done(false);
  }

  private settleWithoutAsking(risk: Risk): boolean {
    // An assessment (DI) is no passage of its own, and joining it to the care costs the nurse nothing.
    const assessment = [risk.currentSession, risk.nearNextSession].find((session) => session.isOnlyDsiCares());
    const isFree = risk.overInvoicingAmount === 0;
    // One that is done at the office couldn't be invoiced beside the travel of a home visit.
    if (assessment && isFree && risk.mergedSession.isIfaRefused()) {
      this.ignored.add(assessment);
      return true;
    }
    const response = this.findResponse(risk);
    if (response) {
      response.responseUsed = true;
      if (response.mergeCareSessionHour) this.regroup(risk, response.mergeCareSessionHour);
      else this.ignored.add(risk.currentSession);
      return true;
    }
    if (!assessment || !isFree) return false;
    this.addResponse(risk, risk.mergedSession.careSessionDateTime);
    return true;
  }

  /** What was answered about the passage before these two holds for the regrouped one too. */
  private regroup(risk: Risk, mergeHour: Date): void {
    const { currentSession, nearNextSession } = risk;
    const inherited = this.responses.filter((response) => response.isSameNextCareSession(currentSession));
    risk.setHourOnInvoiceItems(mergeHour);
    if (!risk.isMergingPossible()) return;

    replace(currentSession.careSessionItems, risk.getAllCareSessionItems());
    clear(nearNextSession.careSessionItems);
    for (const copy of inherited.map((response) => response.copyFor(currentSession))) {
      if (!this.responses.some((response) => response.isSameInfos(copy))) this.responses.push(copy);
    }
    const remaining = this.careSessions.filter(({ careSessionItems }) => careSessionItems.length > 0);
    replace(this.careSessions, remaining);
  }

  private findResponse(risk: Risk): NgapCareSessionMergingResponse | null {
    return singleOrDefault(this.responses, null, (response) => response.isThisResponse(risk));
  }

  private addResponse(risk: Risk, mergeHour: Date | null): void {
    const response = NgapCareSessionMergingResponse.forRisk(risk, mergeHour);
    response.responseUsed = true;
    this.responses.push(response);
  }

  private isAnyMerged(): boolean {
    return this.responses.some((response) => response.responseUsed && response.mergeCareSessionAllowed);
  }
}

function isSameRound(
  { careSessionDateTime: a }: NgapCareSession,
  { careSessionDateTime: b }: NgapCareSession,
): boolean {
  const { getDayPart } = OverInvoicingDayPartHelper;
  return equalsDatePart(a, b) && getDayPart(a) === getDayPart(b);
}

function excessOf({ currentSession, nearNextSession, mergedSession }: Risk): number {
  const apart = currentSession.getInvoiceItemsTotalAmountSum() + nearNextSession.getInvoiceItemsTotalAmountSum();
  return round(apart - mergedSession.getInvoiceItemsTotalAmountSum(), 2);
}

const chosenTime = chooseBy<DialogResult, Date | null, [Risk]>("KelmEnums.DialogResult", {
  [DialogResult.Yes]: (risk) => risk.currentSession.careSessionDateTime,
  [DialogResult.Ok]: (risk) => risk.nearNextSession.careSessionDateTime,
  [DialogResult.No]: null,
});
