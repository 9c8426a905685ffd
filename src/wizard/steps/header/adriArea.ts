/*
 * Decides what the header screen shows of an answer about the patient's rights, and changes that
 * answer on the user's demand. The functions take the model as their this and work on its
 * prescription. Whether an answer is set or removed, it passes through _setADRiQueryResult, which
 * updates the patient, cleans the prescription and then announces the computed fields so that the
 * screen follows.
 */
import { eADRiCallType } from "../../../codes/cards/eADRiCallType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import type { ADRiQueryResult } from "../../../records/vitale/frame/ADRiQueryResult.js";
import * as AdrHelper from "../../../services/adri/AdrHelper.js";
import { globals } from "../../../shared.js";
import { isFromADRi } from "../amo/supportSources.js";
import type { EditTrtPrescriptionHeaderModel } from "./EditTrtPrescriptionHeaderModel.js";

// What a web page shows of the rights service (ADRi). A phone has no such area.

type Model = EditTrtPrescriptionHeaderModel;

/**
 * Computed by methods, so no stored property changes with them: a new one that depends on the
 * answer needs its name here.
 */
const computedFields = [
  "uiIsRequestADRiRightsButtonVisible()",
  "uiIsShowADRiRightsButtonVisible()",
  "uiIsRemoveADRiRightsButtonVisible()",
  "uiIsADRiRightsInfosVisible()",
  "uiGetDoctorDeclarationMessageInfosHtml()",
];

/** Without an answer there is nothing left to ignore, nor a support to build from it. */
export function _setADRiQueryResult(this: Model, answer: ADRiQueryResult | null): void {
  const { Patient: patient, AmoSupport: support } = this.prescription;
  patient?.setADRiQueryResult(answer);
  if (!answer) {
    this.set("prescription.IgnoreADRiDatas", false);
    if (isFromADRi(support)) this.set("prescription.AmoSupport", null);
  }
  // Last, so that the fields are computed from the new answer and the cleared prescription.
  for (const field of computedFields) this.notifyChange(field);
}

/** Also where the settings switch the automatic requests off. */
export function uiIsRequestADRiRightsButtonVisible(this: Model): boolean {
  return globals.KelmConfig.isADRiFeatureActivated && isEditable(this) && this.prescription.Patient != null;
}

export function uiIsADRiRightsInfosVisible(this: Model): boolean {
  // Without a date, an answer for another day counts too.
  return globals.KelmConfig.isADRiFeatureActivated && (this.prescription.Patient?.isADRiQueryResult() ?? false);
}

export function uiIsShowADRiRightsButtonVisible(this: Model): boolean {
  return this.uiIsADRiRightsInfosVisible();
}

/** An answer that the secure type can't do without stays. */
export function uiIsRemoveADRiRightsButtonVisible(this: Model): boolean {
  const { SecureType: type, Patient: patient } = this.prescription;
  return this.uiIsADRiRightsInfosVisible() && isEditable(this) && !AdrHelper.isAdriCallMandatory(type, patient);
}

export function uiOnRequestADRiRights(this: Model): void {
  // A request by the user skips the check whether one is needed, and nothing waits for its status.
  this._callADRi(eADRiCallType.User, () => {});
}

export function uiOnRemoveADRiRights(this: Model): void {
  this._setADRiQueryResult(null);
}

export function uiGetDoctorDeclarationMessageInfosHtml(this: Model): string {
  const beneficiary = this.prescription.getVitaleCardAndADRi()?.VitaleBeneficiary;
  return beneficiary?.isDoctorDeclaration() ? `<strong>${beneficiary.getDoctorDeclarationMessageInfos()}</strong>` : "";
}

const isEditable = ({ prescription }: Model) => prescription.editingMode !== ePrescriptionEditingMode.ViewPrescription;
