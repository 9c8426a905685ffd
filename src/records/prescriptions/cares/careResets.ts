import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { globals } from "../../../shared.js";
import type { TreatmentCare } from "./TreatmentCare.js";

/** Takes the quotation away, with all that depends on it. The passage (hour, counting, duration, ALD) stays. */
export function reset(this: TreatmentCare): void {
  this.ngap = null;
  this.NgapId = null;
  this.ngapName = "";
  this.clearWithoutNgapTreatmentCareInfo();
  this.clearAgreement();
  this.clearForcings();
  this.ExtraVisitCount = 0;
  setPropertyValue(this, "AutomaticInvoicingRatio", true);
  setPropertyValue(this, "InvoicingRatio", Ratio.Automatic);
  setPropertyValue(this, "AllowanceCode", AllowanceCode.None);
  setPropertyValue(this, "Cotation", null);
  setPropertyValue(this, "BsiDistribution", null);
  setPropertyValue(this, "AgreementRequired", false);
  setPropertyValue(this, "IfdCode", AllowanceCode.None);
  setPropertyValue(this, "Designation", "");
  setPropertyValue(this, "ExcessAmount", null);
  setPropertyValue(this, "IncreaseCode", FixedIncreaseCode.None);
  setPropertyValue(this, "CostQualifier", QualifierCode.None);
}

/** On a phone the information stays, flagged, so that the server deletes it too. */
export function clearWithoutNgapTreatmentCareInfo(this: TreatmentCare): void {
  this.WithoutNgapTreatmentCareInfoId = null;
  if (globals.KelmConfig.isInHtml) this.WithoutNgapTreatmentCareInfo = null;
  else if (this.WithoutNgapTreatmentCareInfo) this.WithoutNgapTreatmentCareInfo.isDeleted = true;
}

export function clearAgreement(this: TreatmentCare): void {
  this.TreatmentCareAgreement = null;
  this.TreatmentCareAgreementId = null;
}

export function clearForcings(this: TreatmentCare): void {
  this.AllowanceForcing = false;
  this.CoefficientForcing = false;
  this.IfdCodeForcing = false;
}

/** The fixed increases belong to the nomenclature. */
export function resetFixedIncreaseIfInconsistency(this: TreatmentCare): void {
  if (this.isHn()) setPropertyValue(this, "IncreaseCode", FixedIncreaseCode.None);
}

/** An act outside the nomenclature can only be qualified as not reimbursable. */
export function resetQualifierCodeIfInconsistency(this: TreatmentCare): void {
  if (this.CostQualifier && this.isHn() && this.CostQualifier !== QualifierCode.NonRemboursableAMO) {
    setPropertyValue(this, "CostQualifier", QualifierCode.None);
  }
}

/** A free act has no excess fee. */
export function resetExcessAmountIfInconsistency(this: TreatmentCare): void {
  if (this.ExcessAmount && this.CostQualifier === QualifierCode.ActeGratuit)
    setPropertyValue(this, "ExcessAmount", null);
}
