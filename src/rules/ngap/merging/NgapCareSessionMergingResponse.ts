import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import { isSameClockTime, toClockTime } from "./clockTime.js";
import type { RiskedOverInvoicingSessionInfo } from "./RiskedOverInvoicingSessionInfo.js";

/**
 * A saved answer to the question whether two close passages are to be merged. It holds for every pair with the same
 * times and the same acts, whatever the patient and the day.
 */
export class NgapCareSessionMergingResponse {
  readonly previousCareSessionCotationNamesString: string;
  readonly nextCareSessionHour: Date;
  readonly nextCareSessionCotationNamesString: string;
  /** Null where the passages stay apart. */
  readonly mergeCareSessionHour: Date | null;
  /** Whether it was given or applied during the current validation. */
  responseUsed = false;

  constructor(
    readonly previousCareSessionHour: Date,
    readonly previousCareSessionCotationNames: readonly string[],
    nextSession: NgapCareSession,
    mergeHour: Date | null,
  ) {
    this.previousCareSessionCotationNamesString = join(previousCareSessionCotationNames);
    this.nextCareSessionHour = toClockTime(nextSession.careSessionDateTime);
    this.nextCareSessionCotationNamesString = join(cotationNamesOf(nextSession));
    this.mergeCareSessionHour = mergeHour && toClockTime(mergeHour);
  }

  static forRisk(risk: RiskedOverInvoicingSessionInfo, mergeHour: Date | null): NgapCareSessionMergingResponse {
    const { currentSession, nearNextSession } = risk;
    const hour = toClockTime(currentSession.careSessionDateTime);
    return new NgapCareSessionMergingResponse(hour, cotationNamesOf(currentSession), nearNextSession, mergeHour);
  }

  get mergeCareSessionAllowed(): boolean {
    return this.mergeCareSessionHour !== null;
  }

  /** Whether both answer the same question. */
  isSameInfos(other: NgapCareSessionMergingResponse): boolean {
    return (
      isSameClockTime(this.previousCareSessionHour, other.previousCareSessionHour) &&
      isSameClockTime(this.nextCareSessionHour, other.nextCareSessionHour) &&
      this.previousCareSessionCotationNamesString === other.previousCareSessionCotationNamesString &&
      this.nextCareSessionCotationNamesString === other.nextCareSessionCotationNamesString
    );
  }

  isThisResponse(risk: RiskedOverInvoicingSessionInfo): boolean {
    return this.isSameInfos(NgapCareSessionMergingResponse.forRisk(risk, null));
  }

  isSameNextCareSession(session: NgapCareSession): boolean {
    return (
      isSameClockTime(this.nextCareSessionHour, session.careSessionDateTime) &&
      this.nextCareSessionCotationNamesString === join(cotationNamesOf(session))
    );
  }

  /** The same answer, once its later passage has taken in another. A choice of that passage's time moves with it. */
  copyFor(regrouped: NgapCareSession): NgapCareSessionMergingResponse {
    const { previousCareSessionHour: previousHour, mergeCareSessionHour: chosen } = this;
    const mergeHour = chosen && (isSameClockTime(chosen, previousHour) ? chosen : regrouped.careSessionDateTime);
    return new NgapCareSessionMergingResponse(
      previousHour,
      this.previousCareSessionCotationNames,
      regrouped,
      mergeHour,
    );
  }
}

/** Increases and travel differ from day to day and from patient to patient, so they only count where they stand alone. */
function cotationNamesOf(session: NgapCareSession): string[] {
  const supports = session.getSupportActs();
  const acts = supports.length ? supports : session.careSessionItems;
  return acts.map(({ invoiceItem }) => invoiceItem.toCotationName()).sort();
}

const join = (names: readonly string[]) => [...names].sort().join("+");
