import { RightsSupportType } from "../../../codes/amc/RightsSupportType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import type { Prescription } from "./Prescription.js";

export function resetAmoSupport(this: Prescription): void {
  this.AmoSupport = null;
  this.AmoSupportId = null;
}

export function resetAmcSupport(this: Prescription): void {
  this.AmcSupport = null;
  this.AmcSupportId = null;
  this.AmcSupportSourceType = RightsSupportType.None;
  this.removeADRiAmcSupport();
  this.clearSelectedAmcSupport();
}

export function resetAmoRightsForcing(this: Prescription): void {
  this.AmoRightsForcing = false;
  this.AmoRightsForcingAsked = false;
}

export function resetAmcRightsForcing(this: Prescription): void {
  this.AmcRightsForcing = false;
  this.AmcRightsForcingAsked = false;
}

export function resetAldForcing(this: Prescription): void {
  this.AldForcing = false;
  this.aldForcingAsked = false;
}

/** The question is asked again for each act. */
export function resetCaresAldAsking(this: Prescription): void {
  this.allAllowanceAldRelated = false;
  for (const care of this.Treatments.flatMap((treatment) => treatment.TreatmentCares)) care.resetAldDatas(false);
}

/** All answers that rest on the patient's mandatory rights at the reference date. */
export function resetAmoRightsAnswers(this: Prescription): void {
  // "No act" and "all acts" are answers of the care type, whose step gives them again.
  if (this.PrescriptionAldAsked || this.allAllowanceAldRelated) this.appliedCareType = undefined;
  this.resetAmoRightsForcing();
  this.PrescriptionAldAsked = false;
  this.resetCaresAldAsking();
  this.resetAldForcing();
  this.maternityRiskAsked = false;
}

export function resetMaternityDatas(this: Prescription): void {
  this.MaternityDate = null;
  this.maternityRiskAsked = false;
}

export function resetWorkAccidentDatas(this: Prescription): void {
  this.TreatmentWorkAccident = null;
  this.TreatmentWorkAccidentId = null;
  this.workAccidentSheetAsked = false;
  this.vitaleWorkAccidentDisplayed = false;
}

/** A null date would come back from the server as an accident. */
export function resetPrivacyAccidentDatas(this: Prescription): void {
  this.PrivacyAccidentDate = emptyDate();
  this.isPrivacyAccident = false;
}

export function resetPreventionDatas(this: Prescription): void {
  this.PreventionFlag = false;
  this.PreventionQualifier = "";
  this.preventionQualifierCodeAsked = false;
}
