/*
 * Keeps the patient picked on the screen apart from the prescription, and gives the page its texts
 * and its validation. The selection starts as the prescription's own patient. A pick from the list
 * replaces it only after the full record has been loaded and the patient's situation confirmed.
 * Writing the selection to the run is left to the step that owns the model.
 */
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import * as PatientManager from "../../../invoicing/patients/PatientManager.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { PrescriptionJPCModel } from "../models/PrescriptionJPCModel.js";
import { confirmSituation } from "./confirmSituation.js";

type SelectionCallback = (success: boolean) => void;

/** The choice of a new prescription's patient, which only reaches the prescription once the step is validated. */
export class ISSelectPatientModel extends PrescriptionJPCModel {
  /** Pages bind to it by this name. */
  __koPatient: Patient | null = null;

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription);
    // Has to follow super: the field's initial null is assigned when super returns and would erase
    // a selection made earlier.
    this.initSelectedPatient();
  }

  getSelectedPatient(): Patient | null {
    return this.__koPatient;
  }

  setSelectedPatient(this: ISSelectPatientModel, patient: Patient | null): void {
    this.set("__koPatient", patient);
  }

  /** A prescription without a patient leaves the selection alone. */
  initSelectedPatient(): void {
    if (this.prescription.Patient) this.setSelectedPatient(this.prescription.Patient);
  }

  /**
   * Null is the one value that means nobody is selected, so a cleared selection must be null and
   * not undefined.
   */
  isPatientSelected(): boolean {
    return this.__koPatient !== null;
  }

  /** A list only holds a part of the record, and none of the card's data. */
  applySelectedPatientFromList(patientId: string, isFromVitaleRead: boolean, callback: SelectionCallback): void {
    // The callback receives false when the loading fails or the situation isn't confirmed, and the
    // earlier selection then stays in place.
    PatientManager.loadPatientAndVitaleCardDatas(patientId, (result) => {
      // A result that succeeds without a record counts as a failure too. The callback waits until
      // the error has been shown.
      if (!result.isSuccess() || !result.Data) {
        result.Title = "Erreur lors du chargement du patient";
        return result.showError(() => callback(false));
      }
      const patient = toObservable(result.Data);
      this.context.vitaleReadDuringPrescriptionEditing = isFromVitaleRead;
      confirmSituation(patient, (isConfirmed) => {
        if (isConfirmed) this.setSelectedPatient(patient);
        callback(isConfirmed);
      });
    });
  }

  uiGetMessageInfo(): string {
    return "Sélectionnez le patient.";
  }

  uiGetPatientDescriptionHtml(): string {
    return this.__koPatient ? describePatient(this.__koPatient) : "Aucun patient sélectionné";
  }

  /**
   * Checks the selection, not the prescription's patient, which may still be the earlier one at
   * this point.
   */
  override validateInputs(callback: ValidateCallback): void {
    callback(
      this.isPatientSelected()
        ? new ModelInputsValidationResult(true)
        : new ModelInputsValidationResult("patient", "Veuillez sélectionner le patient.", "Patient requis"),
    );
  }
}

function describePatient(patient: Patient): string {
  const lines = [
    `<strong>${escapeText(patient.getFullName())}</strong>`,
    escapeText(patient.getInvoicingBirthdayInfosText()),
    patient.getFullAddress(true),
    patient.SocialSecurityNumber?.trim() && escapeText(patient.getFormattedSocialSecurityNumber()),
    patient.Situation === ePatientSituation.Dead && `Décédé le ${patient.getDeathDateText()}`,
    patient.Situation === ePatientSituation.Inactive && "Patient marqué inactif.",
  ];
  // Conditions that don't hold leave false or undefined in the list, and these are dropped along
  // with blank lines. A patient who is neither dead nor inactive gets at most four paragraphs:
  // name, birthday, address and number.
  const paragraphs = lines.flatMap((line) => (line && line.trim() !== "" ? `<p>${line}</p>` : []));
  // Asked for at the size at which the image is drawn, and encoded because it goes into an
  // attribute.
  const avatar = Strings.htmlEncode(patient.getAvatarPath(79, 90, true, true));
  return (
    "<p>Patient actuel :</p>" +
    `<div style="display: flex; gap: 10px;"><img src="${avatar}" width="79" height="90" alt="" /><div>${paragraphs.join("")}</div></div>`
  );
}
