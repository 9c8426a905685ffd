import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { firstRealDate } from "../../../records/prescriptions/firstRealDate.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentProposedHour } from "../../../records/prescriptions/treatments/TreatmentProposedHour.js";
import { globals } from "../../../shared.js";

export * from "../../../rules/amo/controls/ages/ageControl.js";
export * from "./helpTips.js";

/** During the certification tests every speciality enters treatments as nurses do. */
export const isCndaTestsTreatmentEditingMode = (): boolean => isCndaMode();

/** Physiotherapists and their like count sessions, and plan them apart from the acts. */
export const isEnteredInSessions = (): boolean =>
  eSpecialityCodeHelper.isLikeKine() && !isCndaTestsTreatmentEditingMode();

/** The date at which the NGAP rules of a treatment's acts are read. */
export const getApplicationDate = (treatment?: Treatment | null): Date => firstRealDate(treatment?.CareBeginDate);

/** The hours of the patient's other prescriptions. A failure is shown, and only `onFailed` hears of it. */
export function getProposedHours(
  patientId: string | null | undefined,
  beginDate: Date,
  prescriptionId: string | null | undefined,
  onLoaded: (hours: TreatmentProposedHour[]) => void,
  onFailed?: () => void,
): void {
  const params = { _patientId: patientId ?? null, _beginDate: beginDate, _prescriptionId: prescriptionId ?? null };
  const request = { url: "Prescription/GetProposedHours", params };
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [TreatmentProposedHour] }, (result) => {
    if (result.isSuccess()) return onLoaded(result.Data ?? []);
    onFailed?.();
    result.showError();
  });
}
