import { buildAct, buildSession } from "../careSessionBuilding.js";
import { patientDay } from "../checks/patientDay.js";
import type { EnteredLines } from "../EnteredLines.js";
import type { NgapRulesContext } from "../NgapRulesContext.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { RiskedOverInvoicingSessionInfo } from "./RiskedOverInvoicingSessionInfo.js";

const dayOf = ({ patient, careSessionDateTime }: NgapCareSession) => patientDay(patient, careSessionDateTime);

const packagesOf = ({ careSessionItems }: NgapCareSession) =>
  careSessionItems.filter(({ allowance }) => allowance.isBsx());

/**
 * A day pays one package, so the simulation of a merged passage needs those that the day's other passages hold: each
 * is copied into a passage of its own.
 */
export function copyOtherPackages(
  context: NgapRulesContext,
  entered: EnteredLines,
  sessions: readonly NgapCareSession[],
  risks: readonly RiskedOverInvoicingSessionInfo[],
): NgapCareSession[] {
  const merged = risks.map(({ mergedSession }) => mergedSession);
  const days = new Set(merged.filter((session) => packagesOf(session).length).map(dayOf));
  const paired = new Set(risks.flatMap((risk) => [risk.currentSession, risk.nearNextSession]));
  return sessions
    .filter((session) => !paired.has(session) && days.has(dayOf(session)))
    .flatMap(packagesOf)
    .flatMap(({ invoiceItem }) => entered.copyLine(invoiceItem) ?? [])
    .map(({ invoice, line }) => buildSession(context, [buildAct(context, invoice, line)]));
}
