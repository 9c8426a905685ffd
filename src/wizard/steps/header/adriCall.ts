/*
 * Validates the header against the rights service in one chain of callbacks. _validateADRiCall
 * opens the wait popup, _launchNeededADRiCall finds out through _checkADRiNeededCall whether a
 * request is due, and _callADRi sends it and puts the answer on the patient. The status then comes
 * back to goOnAfter, which stores the answer in the patient's file and sets up the prescription's
 * default supports, or stops the step. The answer travels on the patient rather than as an
 * argument, so it has to be set before the status is passed on.
 */
import { eADRiCallHelper } from "../../../codes/cards/eADRiCallHelper.js";
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import * as PatientManager from "../../../invoicing/patients/PatientManager.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import type { AdrCallNeededCallback } from "../../../services/adri/AdrCallNeededChecker.js";
import { AdrCallNeededChecker } from "../../../services/adri/AdrCallNeededChecker.js";
import * as AdrHelper from "../../../services/adri/AdrHelper.js";
import { pushAndOpenWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../../shared.js";
import type { EditTrtPrescriptionHeaderModel } from "./EditTrtPrescriptionHeaderModel.js";

type Model = EditTrtPrescriptionHeaderModel;
type Callback = (success: boolean) => void;
type StatusCallback = (status: eSuccess) => void;

/** Requests the patient's rights at the prescription's date where they are needed, and stores the answer. */
export function _validateADRiCall(this: Model, callback: Callback): void {
  // close ends the popup and hands the result on, so a path that didn't call it would leave the
  // popup open.
  pushAndOpenWaitPopup("Validation de la saisie...", callback, (close) =>
    this._launchNeededADRiCall((status) => {
      // Read once the status is there, since the answer may have changed the patient meanwhile.
      const { SecureType: type, Patient: patient } = this.prescription;
      // Ignored, for instance, goes on for an ordinary type but brings the warning for one that
      // needs the rights.
      if (status === eSuccess.Success || !AdrHelper.isAdriCallMandatory(type, patient)) goOnAfter(status, this, close);
      else AdrHelper.warnADRiCallIsMandatory(type, close);
    }),
  );
}

/** Whether the secure type stands or falls with an answer that is still missing. */
export function lacksMandatoryADRiAnswer(this: Model): boolean {
  const { SecureType: type, Patient: patient, PrescriptionDate } = this.prescription;
  if (!patient || !AdrHelper.isAdriCallMandatory(type, patient)) return false;
  // With the service switched off no answer can come, so a type that needs one lacks it.
  if (!globals.KelmConfig.isADRiFeatureActivated) return true;
  // An answer counts only for the prescription's date, or today if it has none: one for 20/02/2021
  // doesn't serve a prescription of 01/03/2021. Without an answer, a stored prescription whose
  // date hasn't changed lacks nothing.
  return patient.isADRiQueryResult()
    ? !patient.isADRiQueryResult(PrescriptionDate ?? dateNow())
    : !isStoredWithSameDate(this);
}

export function _launchNeededADRiCall(this: Model, callback: StatusCallback): void {
  const { SecureType: type, Patient: patient, PrescriptionDate } = this.prescription;
  if (!globals.KelmConfig.isADRiFeatureActivated) {
    // No request is possible here: Error leads a type that needs one to the warning, while others
    // go on.
    callback(AdrHelper.isAdriCallMandatory(type, patient) ? eSuccess.Error : eSuccess.Success);
  } else if (!patient) callback(eSuccess.Success);
  else {
    this._checkADRiNeededCall(patient, PrescriptionDate, type, (areRightsKnown, reason) => {
      // When the rights aren't known, a reason other than None and Canceled becomes the type of
      // the request.
      if (areRightsKnown || reason === eADRiCallType.None) callback(eSuccess.Success);
      else if (reason === eADRiCallType.Canceled) callback(eSuccess.Canceled);
      else this._callADRi(reason, callback);
    });
  }
}

export function _checkADRiNeededCall(
  this: Model,
  patient: Patient,
  date: Date | null | undefined,
  type: SecureType | null,
  callback: AdrCallNeededCallback,
): void {
  const refDate = date ?? dateNow();
  // An answer for another date would be taken for this one's, so it is renewed whatever the settings say.
  if (patient.isADRiQueryResult() && !patient.isADRiQueryResult(refDate)) {
    callback(false, eADRiCallType.ReferenceDateChange);
  } else chooseChecker(this, patient, type).checkIsNeeded(refDate, type, patient, callback);
}

export function _callADRi(this: Model, type: eADRiCallType, callback: StatusCallback): void {
  const client = globals.TlsiApiManager;
  // A patient without an Id gets no request; Error follows only when the message has been closed.
  if (!this.prescription.Patient?.Id) {
    showAndCallback(
      "Le patient doit d'abord être sélectionné !",
      "Patient requis",
      MessageBoxButtons.Ok,
      MessageBoxIcon.None,
      () => callback(eSuccess.Error),
    );
    return;
  }
  // No message here, but _validateADRiCall still warns where the type needs an answer.
  if (!client) {
    callback(eSuccess.Error);
    return;
  }
  const call = { type, usage: eADRiCallHelper.toUsage(this.invoiceStepMode) };
  client.ADRi_RequestForPrescriptionEditing(this.prescription, call, (status, answer) => {
    // An answer without rights means that the user went on after a failure: the former one still holds.
    if (status === eSuccess.Success && (!answer || answer.Vitale)) this._setADRiQueryResult(answer ?? null);
    // Going on without an answer also drops the former one and what was built from it.
    if (status === eSuccess.Ignored) this._setADRiQueryResult(null);
    // After the answer is set, because storeAnswer reads it from the patient.
    callback(status);
  });
}

function chooseChecker(model: Model, patient: Patient, type: SecureType | null): AdrCallNeededChecker {
  // _checkADRiNeededCall has sorted out answers for other dates, so one that is still here fits.
  if (patient.isADRiQueryResult() || isStoredWithSameDate(model)) return AdrCallNeededChecker.buildNoCall();
  if (AdrHelper.isAdriCallMandatory(type, patient) || type === SecureType.SV_Degraded) {
    return AdrCallNeededChecker.buildWithoutVitaleCard();
  }
  // For the remaining types the patient's card decides, and only if the invoicing is secure.
  return SecureTypeHelper.isSecureInvoicing(type)
    ? AdrCallNeededChecker.buildVitaleCard(patient.getVitale())
    : AdrCallNeededChecker.buildNoCall();
}

/** The rights were checked when it was entered, unless the billing service created it. */
const isStoredWithSameDate = ({ prescription, _previous }: Model): boolean =>
  !prescription.isNew() &&
  prescription.State !== ePrescriptionState.NewFromSketApplication &&
  isSameValue(prescription.PrescriptionDate, _previous.PrescriptionDate);

const stop = (_model: Model, callback: Callback) => callback(false);

const goOnAfter = chooseBy<eSuccess, void, [model: Model, callback: Callback]>("KelmEnums.eSuccess", {
  // The supports are set up only after the answer is stored; if storing fails, the step stays.
  [eSuccess.Success]: ({ prescription, context }, callback) =>
    storeAnswer(prescription, (isStored) =>
      isStored ? context.initPrescriptionDefaultAmoSupports(callback) : callback(false),
    ),
  // _callADRi has removed the answer by now, so there is nothing to store.
  [eSuccess.Ignored]: ({ context }, callback) => context.initPrescriptionDefaultAmoSupports(callback),
  [eSuccess.Stopped]: stop,
  [eSuccess.Canceled]: stop,
  [eSuccess.Error]: stop,
});

/** The answer fills the file of a patient whose card was never read. */
function storeAnswer(prescription: Prescription, callback: Callback): void {
  const patient = prescription.Patient;
  const answer = patient?.getADRiQueryResult();
  // A success without a request may leave no answer, which is no failure.
  if (!patient?.Id || !answer) callback(true);
  else if (patient.isVitaleRead()) storeCertifiedNir(patient, answer, callback);
  else {
    const take = (file: Patient) => {
      // Set before the patient changes hands, so that the prescription doesn't take the new file
      // without its answer.
      file.setADRiQueryResult(answer);
      prescription.setPatient(toObservable(file));
    };
    // The whole file is saved, and somebody may have changed it since the patient was chosen.
    PatientManager.loadPatientAndVitaleCardDatas(patient.Id, (newest) => {
      if (!newest.isSuccess() || !newest.Data) return newest.showError(() => callback(false));
      if (newest.Data.isVitaleRead()) {
        take(newest.Data);
        // The patient is now one whose card was read, so this second pass ends in
        // storeCertifiedNir and can't loop.
        return storeAnswer(prescription, callback);
      }
      PatientManager.updatePatientWithADRiQueryResult(newest.Data, answer, (isSaved, saved) => {
        if (!isSaved || !saved) return callback(false);
        take(saved);
        callback(true);
      });
    });
  }
}

/** The requests of the invoicing name the patient by it. */
function storeCertifiedNir(patient: Patient, answer: ADRiQueryResult, callback: Callback): void {
  const nir = answer.Vitale?.VitaleBeneficiary?.getCertifiedNir();
  if (!nir || patient.isSameCertifiedNir(nir)) {
    callback(true);
    return;
  }
  PatientManager.updatePatientCertifiedNir(patient.Id, nir, (isSaved) => {
    // Changed only after the server has it; after a failure the next validation tries again.
    if (isSaved) patient.CertifiedNir = nir;
    callback(isSaved);
  });
}
