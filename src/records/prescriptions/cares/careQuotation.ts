/*
 * Finds the quantity and coefficient of a care act at a date, and derives its flat travel
 * allowance and display texts. getCareInfo first asks isCareInfoComplete whether there is a source
 * at all, then getNullableCareInfo picks it: the rule of the NGAP act or the typed quotation. The
 * identifiers and the loaded objects are checked separately, so code that changes one must keep
 * the other in step.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import type { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { CareLocationTypeHelper } from "../../../codes/prescriptions/CareLocationTypeHelper.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { globals } from "../../../shared.js";
import * as CotationHelper from "../../acts/CotationHelper.js";
import * as AllowanceHelper from "../../acts/lookups/AllowanceHelper.js";
import type { Treatment } from "../treatments/Treatment.js";
import type { ICareInfo } from "./ICareInfo.js";
import type { TreatmentCare } from "./TreatmentCare.js";
import type { WithoutNgapTreatmentCareInfo } from "./WithoutNgapTreatmentCareInfo.js";

export function getWithoutNgapTreatmentCareInfo(this: TreatmentCare): WithoutNgapTreatmentCareInfo | null {
  // A deleted quotation stays on the care but counts as absent here. Read the field directly only
  // where the deleted one matters too.
  const info = this.WithoutNgapTreatmentCareInfo;
  return info && !info.isDeleted ? info : null;
}

export function getNullableCareInfo(this: TreatmentCare, refDate: Date): ICareInfo | null {
  // The identifiers are tested even when neither object is loaded. An NGAP act beside a deleted
  // typed quotation passes the second test below, but fails this one while
  // WithoutNgapTreatmentCareInfoId is still set.
  if (this.NgapId != null && this.WithoutNgapTreatmentCareInfoId != null) {
    throw new InvalidOperationException(
      "TreatmentCare.NgapId et TreatmentCare.WithoutNgapTreatmentCareInfoId ne peuvent pas être différent de null tous les 2.",
    );
  }
  const typed = this.getWithoutNgapTreatmentCareInfo();
  if (this.ngap && typed) {
    throw new InvalidOperationException(
      "TreatmentCare.Ngap et TreatmentCare.WithoutNgapTreatmentCareInfo ne peuvent pas être différent de null tous les 2.",
    );
  }
  // The date selects the rule, so one care can have different quotations on two sessions.
  return this.ngap ? this.ngap.getProperRule(refDate) : typed;
}

export function getCareInfo(this: TreatmentCare, refDate: Date): ICareInfo {
  const lack = this.isCareInfoComplete();
  // The empty object is for a care whose only quotation is deleted: it counts as complete, yet
  // getNullableCareInfo gives null. Quantity and Coefficient are then undefined.
  if (!lack) return this.getNullableCareInfo(refDate) ?? {};
  // The prescriptions of the partner service's app may come without their quotation.
  if (globals.KelmConfig.isSketUser()) return { Coefficient: 1, Quantity: 1 };
  throw lack;
}

/** What the quotation lacks, or null when it is complete. */
export function isCareInfoComplete(this: TreatmentCare): InvalidOperationException | null {
  // An identifier alone isn't enough. With NgapId set but ngap not loaded, this test passes and
  // the one on the objects reports the lack. The error is returned, not thrown, so that
  // getCareInfo can still fall back.
  if (this.NgapId == null && this.WithoutNgapTreatmentCareInfoId == null) {
    return new InvalidOperationException(
      "TreatmentCare.NgapId et TreatmentCare.WithoutNgapTreatmentCareInfoId ne peuvent pas être null tous les 2.",
    );
  }
  if (this.ngap || this.WithoutNgapTreatmentCareInfo) return null;
  return new InvalidOperationException(
    "TreatmentCare.ngap et TreatmentCare.WithoutNgapTreatmentCareInfo ne peuvent pas être null tous les 2.",
  );
}

export function isCotationWithoutNgap(this: TreatmentCare, refDate: Date): boolean {
  // An absent coefficient counts as 0, and so as no quotation.
  return !this.ngap && Boolean(this.AllowanceCode) && (this.getNullableCareInfo(refDate)?.Coefficient ?? 0) !== 0;
}

export function isHn(this: TreatmentCare): boolean {
  return this.AllowanceCode === AllowanceCode.HN;
}

/** Only a support act of the nomenclature carries a flat travel allowance. */
export function isIfdCodeRequired(
  this: TreatmentCare,
  locationOrTreatment: CareLocationType | Treatment,
  context: TreatmentEditingContext,
): boolean {
  const allowance = this.AllowanceCode ? AllowanceHelper.getAllowance(context.allowances, this.AllowanceCode) : null;
  // Only an allowance known not to be a support act is ruled out. One that isn't found, or a care
  // without a code, goes on to the test of the location.
  if (this.isHn() || allowance?.isSupport() === false) return false;
  // A location is a number, which tells it apart from a treatment.
  const location = typeof locationOrTreatment === "number" ? locationOrTreatment : locationOrTreatment.CareLocation;
  return CareLocationTypeHelper.isIfdCodeRequired(location);
}

/** Where the speciality has several flat travel allowances, the user chooses. */
export function setDefaultIfdCode(this: TreatmentCare, treatment: Treatment, context: TreatmentEditingContext): void {
  // One code is applied; with none, or with two or more, IfdCode keeps its value.
  const [code, ...others] = AllowanceHelper.getSpecialityIfdCodes(context, treatment.getSpecialityCode());
  if (code !== undefined && others.length === 0) this.IfdCode = code;
}

export function getIfdCodeText(
  this: TreatmentCare,
  location: CareLocationType,
  context: TreatmentEditingContext,
): string {
  // Only the text is emptied: IfdCode stays on the care and shows again if the location requires
  // it.
  return this.isIfdCodeRequired(location, context) ? this.IfdCode : "";
}

export function toCotationName(this: TreatmentCare, refDate: Date): string {
  return CotationHelper.getCotationName(this, refDate);
}

export function getNgapOrCotationText(this: TreatmentCare, refDate: Date): string {
  if (!this.ngapName) return this.toCotationName(refDate);
  // Only null or undefined leaves the fee out; an HN act at 0 still goes on to the text with a
  // price.
  if (!this.isHn() || this.ExcessAmount == null) return this.ngapName;
  return `${this.ngapName} à ${CotationHelper.getExcessAmountText(this.ExcessAmount)}`;
}

export function getExcessAmountText(this: TreatmentCare): string {
  // 12.5 gives "12.50", while 0 gives an empty text, like an absent amount.
  return this.ExcessAmount ? this.ExcessAmount.toFixed(2) : "";
}
