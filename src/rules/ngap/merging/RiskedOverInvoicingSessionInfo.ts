import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { buildAct, buildSession } from "../careSessionBuilding.js";
import type { EnteredLines } from "../EnteredLines.js";
import type { NgapRulesContext } from "../NgapRulesContext.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { isSameClockTime } from "./clockTime.js";

/** Two passages that lie close together, and may cost more than one that held all their acts. */
export class RiskedOverInvoicingSessionInfo {
  /** The acts of both as they were entered, copied to the preferred time. It only serves the simulation and the question. */
  readonly mergedSession: NgapCareSession;
  readonly durationMaxBetweenSessionInMinutes: number;
  /** In euros, once the merged passage is priced. */
  overInvoicingAmount = 0;

  constructor(
    readonly currentSession: NgapCareSession,
    readonly nearNextSession: NgapCareSession,
    context: NgapRulesContext,
    private readonly enteredLines: EnteredLines,
  ) {
    const [{ careSessionDateTime }] = this.orderByPreference();
    const copies = enteredLines.copyRegrouped([currentSession, nearNextSession], careSessionDateTime);
    const acts = copies.map(({ invoice, line }) => buildAct(context, invoice, line));
    this.mergedSession = buildSession(context, acts);
    this.mergedSession.omittedPackages = [...currentSession.omittedPackages, ...nearNextSession.omittedPackages];
    this.durationMaxBetweenSessionInMinutes = minutesBetween(currentSession, nearNextSession);
  }

  getAllCareSessionItems(): NgapCareSessionItem[] {
    return [...this.nearNextSession.careSessionItems, ...this.currentSession.careSessionItems];
  }

  /** What is invoiced keeps its time, so one of the two must have nothing invoiced. */
  isMergingPossible(): boolean {
    return !this.currentSession.isAnyAlreadyInvoicedItems() || !this.nearNextSession.isAnyAlreadyInvoicedItems();
  }

  /** The passages whose time the user may choose, the preferred one first. */
  getMessageBoxVisibleButtonSessions(): NgapCareSession[] {
    if (!this.isMergingPossible()) return [];
    const sessions = this.orderByPreference();
    return sessions.every((session) => session.isAnyNotAlreadyInvoicedItems()) ? sessions : [sessions[0]];
  }

  /** Gives all the lines the date and time of the passage that has this hour. The two may lie on two days. */
  setHourOnInvoiceItems(mergeHour: Date): void {
    const sessions = [this.currentSession, this.nearNextSession];
    const dateTime = sessions.map((one) => one.careSessionDateTime).find((time) => isSameClockTime(time, mergeHour));
    if (!dateTime) {
      throw new InvalidOperationException(
        "L'heure de regroupement est différente de l'heure de la séance de soins courante et de celle de la séance de soins suivante.",
      );
    }
    this.enteredLines.regroup(sessions, dateTime);
    for (const session of sessions) {
      const keepsAppointments = session.isAnyAlreadyInvoicedItems();
      session.careSessionDateTime = dateTime;
      for (const { invoiceItem } of session.careSessionItems) {
        invoiceItem.careSessionRdvDateTime = dateTime;
        if (!keepsAppointments) invoiceItem.RdvDate = dateTime;
      }
    }
  }

  private orderByPreference(): [NgapCareSession, NgapCareSession] {
    const { currentSession: current, nearNextSession: next } = this;
    return isEarlierPreferred(current, next) ? [current, next] : [next, current];
  }
}

/** Whole minutes. */
export const minutesBetween = (earlier: NgapCareSession, later: NgapCareSession): number =>
  Math.trunc((later.careSessionDateTime.getTime() - earlier.careSessionDateTime.getTime()) / 60_000);

const isMovable = (session: NgapCareSession) => !session.isOnlyDsiCares() && !session.isAnyAlreadyInvoicedItems();

/** An invoiced passage gives its time, and a mere assessment (DI) takes that of the care. */
function isEarlierPreferred(earlier: NgapCareSession, later: NgapCareSession): boolean {
  if (isMovable(earlier))
    return isMovable(later) ? earlier.careSessionDateTime.getHours() < 12 : later.isOnlyDsiCares();
  return isMovable(later) ? !earlier.isOnlyDsiCares() : earlier.isAnyNotAlreadyInvoicedItems();
}
