import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { UserBetaTestStatusHelper } from "../../../codes/products/UserBetaTestStatus.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { showCatchedReasonAsException } from "../../../foundation/exceptions/showCatchedReasonAsException.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { VitaleCard } from "../../../records/vitale/insured/VitaleCard.js";
import { globals } from "../../../shared.js";
import { PrescriptionInputsValidator } from "../../validation/prescription/PrescriptionInputsValidator.js";
import { PrescriptionStepEditModelBase } from "../models/PrescriptionStepEditModelBase.js";
import { askForStandardType } from "./askForStandardType.js";
import { defaultSecureType, toMobileSecureType } from "./defaultSecureType.js";

/** The choice of how a prescription's invoices will be secured. Screens write it on the prescription itself. */
export class SelectSecureTypeModel extends PrescriptionStepEditModelBase {
  static readonly SV_CHOICE_TLA = "Choisir au moment de facturer";

  /** What a refused change to HAD/SSIAD goes back to. */
  previousSecureType: SecureType;
  /** What the patient is updated with. Null until it is read again, where the secure type wants the card inserted. */
  vitaleCard: VitaleCard | null;
  private _obsoleteRegimeCode: string | null = null;

  constructor(context: InvoiceStepContext, prescription: Prescription) {
    super(context, prescription, PrescriptionInputsValidator.prototype.validateSecureType);
    const type = defaultSecureType(prescription, this.invoiceStepMode);
    this.setSelectedSecureType(type);
    this.previousSecureType = type;
    this.vitaleCard = SecureTypeHelper.isVitaleCardInsertionRequired(type) ? null : prescription.getPatientVitale();
  }

  getSelectedSecureType(): SecureType | null {
    return this.prescription.SecureType;
  }

  setSelectedSecureType(this: SelectSecureTypeModel, type: SecureType): void {
    this.set("prescription.SecureType", type);
  }

  getValidMobileSecureType(hasCardCoverages: boolean, type: SecureType): SecureType {
    return toMobileSecureType(type, hasCardCoverages);
  }

  getPatient(): Patient | null {
    return this.prescription.Patient ?? null;
  }

  setPatient(patient: Patient): void {
    this.prescription.setPatient(patient);
  }

  isPatientSelected(): boolean {
    return this.getPatient() !== null;
  }

  /** The dissolved regime at which a validation has stopped. */
  getObsoleteRegimeCode(): string | null {
    return this._obsoleteRegimeCode;
  }

  setObsoleteRegimeCode(regimeCode: string | null): void {
    this._obsoleteRegimeCode = regimeCode;
  }

  uiOnSecureTypeMobileVisible(): boolean {
    return UserBetaTestStatusHelper.isWebTester(globals.KelmConfig.logedUserBetaTestStatus);
  }

  uiSvVisiteSecureTypeLabel(): string {
    return eSpecialityCodeHelper.isLikeKine()
      ? SelectSecureTypeModel.SV_CHOICE_TLA
      : SecureTypeHelper.toLongText(SecureType.SV_Visite);
  }

  uiOnSecureTypeChanged(): void {
    if (!this.isHadSecureType() || this.prescription.isStandard()) return;
    this.askForAcceptingPrescriptionTypeChange()
      .then((isAccepted) => isAccepted && this.makeStandard())
      .catch(showCatchedReasonAsException);
  }

  /** A refusal puts the former secure type back. */
  askForAcceptingPrescriptionTypeChange(): Promise<boolean> {
    return new Promise((resolve) =>
      askForStandardType(this.prescription, (isAccepted) => {
        if (!isAccepted) this.setSelectedSecureType(this.previousSecureType);
        resolve(isAccepted);
      }),
    );
  }

  override isSavingInputsWithoutValidationAllowed(): boolean {
    return true;
  }

  /** The choice is on the prescription already. */
  override saveInputsWithoutValidation(onSaved: (success: boolean) => void): void {
    onSaved(true);
  }

  /** The prescriber is then the HAD or the SSIAD itself, and its acts are always a series. */
  private makeStandard(): void {
    setPropertyValue(this.prescription, "Type", ePrescriptionType.Standard);
    setPropertyValue(this.prescription, "IsolatedCare", false);
    this.prescription.setPrescriber(null);
    this.previousSecureType = SecureType.HadSsiad;
  }
}
