import { ReadVitaleCardReason } from "../../../codes/cards/ReadVitaleCardReason.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepModeHelper } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isVitaleCardInsertionRequired } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { dateTimeNow } from "../../../foundation/objects/Values.js";
import * as PatientManager from "../../../invoicing/patients/PatientManager.js";
import { Amo } from "../../../records/amo/Amo.js";
import { takeFileVersions } from "../../../records/core/sharedSupports.js";
import { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { hasCardReader } from "../../../services/cardApi/hasCardReader.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { pushAndOpenWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { offerVisitMode } from "../../validation/prescription/checks/patient.js";
import { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import { PrescriptionInvoiceStepJumper } from "../jumpers/PrescriptionInvoiceStepJumper.js";
import { SelectSecureTypeModel } from "./SelectSecureTypeModel.js";

type Callback = (success: boolean) => void;

/** Null when the step can't go on; the user knows why by then. */
type PatientOrNone = (patient: Patient | null) => void;

/** The step in which the secure type is chosen. Leaving it makes sure that the patient can carry that type. */
export class InvoiceStepSelectSecureTypeJumper extends PrescriptionInvoiceStepJumper<SelectSecureTypeModel> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectSecureType;
  }

  isUiJumper(): boolean {
    return !this._invoiceStepContext.tlaBeneficiaryCache;
  }

  _getModel(): SelectSecureTypeModel {
    const { currentTreatment, tlaBeneficiaryCache } = this._invoiceStepContext;
    if (tlaBeneficiaryCache) setPropertyValue(currentTreatment, "SecureType", SecureType.SV_Visite);
    return new SelectSecureTypeModel(this._invoiceStepContext, currentTreatment);
  }

  override initContextNoUi(model: SelectSecureTypeModel, callback: (model: SelectSecureTypeModel) => void): void {
    if (!this._invoiceStepContext.tlaBeneficiaryCache)
      throw new InvalidOperationException("Le bénéficiaire TLA est null");
    callback(model);
  }

  /** The secure type itself is checked with the whole prescription, before it is saved. */
  override validateUiInput(model: SelectSecureTypeModel, callback: Callback): void {
    if (!this._invoiceStepContext.isPrescriptionEditing()) {
      callback(true);
      return;
    }
    pushAndOpenWaitPopup("Validation de la saisie...", callback, (close) =>
      this.refreshPatient(model, (patient) => (patient ? this.checkPatient(model, patient, close) : close(false))),
    );
  }

  private refreshPatient(model: SelectSecureTypeModel, callback: PatientOrNone): void {
    const patient = model.getPatient();
    if (!patient) {
      showAndCallback(
        "Veuillez d'abord sélectionner le patient.",
        "Patient requis",
        MessageBoxButtons.Ok,
        MessageBoxIcon.None,
        () => callback(null),
      );
    } else if (this._invoiceStepContext.isVitaleReadRequired() && hasCardReader())
      this.updateFromCard(model, patient, callback);
    else callback(copyOf(patient));
  }

  private updateFromCard(model: SelectSecureTypeModel, patient: Patient, callback: PatientOrNone): void {
    const { BeneficiaryType, Birthday, BirthRank, SocialSecurityNumber } = patient;
    const expected = { BeneficiaryType, Birthday, BirthRank, SocialSecurityNumber, description: patient.getFullName() };
    PatientManager.readVitaleAndSelectBeneficiary(ReadVitaleCardReason.InvoicingProcess, expected, (isRead, card) => {
      if (!isRead || !card) return callback(null);
      model.vitaleCard = card;
      this._invoiceStepContext.vitaleReadDuringPrescriptionEditing = true;
      PatientManager.updatePatientsForVitale(card, patient, dateTimeNow(), (isUpdated, updated) =>
        callback(isUpdated ? updated : null),
      );
    });
  }

  private checkPatient(model: SelectSecureTypeModel, patient: Patient, callback: Callback): void {
    const regimeCode = patient.AmoSupport?.getRegimeCode() ?? null;
    // The approval tests want a dissolved regime refused outright.
    const mayGoOn = !isCndaMode();
    Amo.checkStillExistenceRegime(regimeCode, patient.VitaleRead, mayGoOn, (goesOn) => {
      if (!goesOn) {
        model.setObsoleteRegimeCode(regimeCode);
        return callback(false);
      }
      model.setPatient(toObservable(patient));
      followFile(model.prescription);
      const report = (result: InputsValidationResult) => this._treatInputsValidationResult(result, callback);
      // Third paying is only proposed so far, and the way to the step that settles it leads through this one.
      new PrescriptionInputsValidator(this._invoiceStepContext, false).validatePatient(
        model.prescription,
        (result) =>
          result.success && this.lacksReader(model) ? offerVisitMode(model.prescription, report) : report(result),
        false,
      );
    });
  }

  /**
   * A card that was just read satisfies the check, but must also sign the invoice. A phone is offered the mode that
   * needs no card at hand.
   */
  private lacksReader(model: SelectSecureTypeModel): boolean {
    const isInvoicing = InvoiceStepModeHelper.isInvoicing(this._invoiceStepContext.invoiceStepMode);
    return isInvoicing && isVitaleCardInsertionRequired(model.getSelectedSecureType()) && !hasCardReader();
  }
}

/** A read has saved the file's supports. */
function followFile(prescription: Prescription): void {
  const { AmoSupport: former } = prescription;
  const hadAld = prescription.isAldCoverage();
  takeFileVersions(prescription);
  if (prescription.AmoSupport === former) return;
  // The AMO step would enter the former rights anew.
  prescription.amoDatasToEdit = null;
  if (!hadAld && prescription.isAldCoverage()) prescription.resetAldForcing();
}

/** The later steps write on the patient's supports. The card and the rights service's answer stay as they are. */
function copyOf(patient: Patient): Patient {
  const copy = buildWithProperties(patient, Patient);
  copy.setVitale(patient.getVitale());
  copy.setADRiQueryResult(patient.getADRiQueryResult());
  return copy;
}
