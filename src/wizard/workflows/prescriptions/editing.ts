import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import type { eTreatmentEditableLevel } from "../../../codes/prescriptions/eTreatmentEditableLevel.js";
import { ItemStatus } from "../../../codes/runtime/ItemStatus.js";
import { guarded, promised } from "../../../foundation/exceptions/guarded.js";
import type { ServerRequest } from "../../../foundation/requests/AjaxBase.js";
import type { ItemResult } from "../../../foundation/requests/ItemResult.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { WaitPopupContext } from "../../../services/popups/WaitPopupContext.js";
import { withoutWaitPopup } from "../../../services/popups/withoutWaitPopup.js";
import { engine, globals } from "../../../shared.js";
import { getPrescriptionToEdit } from "./loading.js";

export interface TreatmentEditableLevel {
  readonly TreatmentId: string;
  readonly EditableLevel: eTreatmentEditableLevel;
}

/** Receives null once a failure has been shown. */
type OnLevels = (levels: TreatmentEditableLevel[] | null) => void;

export type OnSaved = (prescription: Prescription) => void;

/** A request together with what reads its reply. */
export interface RequestOptions extends ServerRequest {
  callback(result: ItemResult): void;
}

export function buildGetTreatmentsEditableLevelOptions(prescriptionId: string, callback: OnLevels): RequestOptions {
  return {
    url: "Prescription/GetTreatmentsEditableLevel",
    params: { _prescriptionId: prescriptionId },
    waitPopupMessage: WaitPopupContext.DEFAULT_MESSAGE,
    callback(result) {
      if (result.isSuccess()) callback(Array.isArray(result.Data) ? result.Data : []);
      else result.showError(() => callback(null));
    },
  };
}

export function getTreatmentsEditableLevel(prescriptionId: string, onLevels: OnLevels): void {
  const { callback, ...request } = buildGetTreatmentsEditableLevelOptions(prescriptionId, onLevels);
  globals.KelmTools.Ajax.getItemResult(request, callback);
}

const newWizard = () => engine.Factory.build().getPrescriptionEditingWizard();

/** Opens a stored prescription in the wizard, and tells whether the user saved it. A copy may have taken over from it. */
export function editPrescription(
  prescriptionId: string,
  validateInputsForInvoicing: boolean,
  onSaved?: OnSaved,
): Promise<boolean> {
  return new Promise((resolve) => {
    // An entry that can't start has ended too, and gives the caller its wait popup back.
    const launch = (onEnded: (isSaved: boolean) => void) =>
      guarded<[boolean]>(onEnded, [false], (done, resume) => {
        const edit: OnLevels = (levels) => {
          if (!levels) return done(false);
          newWizard().editPrescription(prescriptionId, levels, validateInputsForInvoicing, (success, prescription) => {
            if (success && prescription) onSaved?.(prescription);
            done(success);
          });
        };
        getTreatmentsEditableLevel(prescriptionId, resume(edit));
      });
    withoutWaitPopup(launch, resolve);
  });
}

/** The prescription of a planned care; null once a failure has been shown. */
export function getPrescriptionIdFromRtcId(rtcId: string): Promise<string | null> {
  const request = {
    url: "Invoice/GetPrescriptionIdFromRtcId",
    params: { _rdvTreatmentCareId: rtcId },
    waitPopupMessage: "Recherche de la prescription...",
  };
  return promised<string | null>(null, (resolve) =>
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      if (result.isSuccess()) resolve(typeof result.Data === "string" ? result.Data : null);
      else result.showMessage(() => resolve(null));
    }),
  );
}

/** Opens the prescription of a planned care for editing, and tells whether the user saved it. */
export async function editPrescriptionFromRtcId(
  rtcId: string,
  validateInputsForInvoicing: boolean,
  onSaved?: OnSaved,
): Promise<boolean> {
  const prescriptionId = await getPrescriptionIdFromRtcId(rtcId);
  return prescriptionId ? editPrescription(prescriptionId, validateInputsForInvoicing, onSaved) : false;
}

export function consultPrescription(prescriptionId: string): void {
  newWizard().consultPrescription(prescriptionId);
}

/** A consultation counts as a success as soon as it starts. */
export async function editOrConsult(prescriptionId: string): Promise<boolean> {
  const info = { EditingMode: ePrescriptionEditingMode.ViewPrescription, PrescriptionId: prescriptionId };
  const [isLoaded, , status] = await new Promise<[boolean, unknown, ItemStatus | null]>((resolve) =>
    getPrescriptionToEdit(info, (...loaded) => resolve(loaded)),
  );
  if (!isLoaded) return false;
  if (status !== ItemStatus.ReadOnly) return editPrescription(prescriptionId, false);
  consultPrescription(prescriptionId);
  return true;
}
