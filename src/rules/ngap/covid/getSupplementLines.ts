import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";

/** The AMX lines that the care of these acts has brought. They hang on no act, so no removal takes them along. */
export function getSupplementLines(
  session: NgapCareSession,
  acts: readonly NgapCareSessionItem[],
): NgapCareSessionItem[] {
  const entered = acts.filter((act) => !isSupplement(act));
  return session.careSessionItems.filter((line) => isSupplement(line) && entered.some((act) => isSameCare(act, line)));
}

const isSupplement = ({ invoiceItem }: NgapCareSessionItem): boolean => invoiceItem.isBsxIfiCovidSupplement();

const isSameCare = (a: NgapCareSessionItem, b: NgapCareSessionItem): boolean =>
  a.invoice === b.invoice && a.invoiceItem.RdvTreatmentCareId === b.invoiceItem.RdvTreatmentCareId;
