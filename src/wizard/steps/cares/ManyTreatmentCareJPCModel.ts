import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { eSpecialityCodeHelper } from "../../../codes/people/professionals/eSpecialityCodeHelper.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import type { ManyTreatmentCare } from "../../../records/prescriptions/cares/ManyTreatmentCare.js";
import { EditTreatmentCareBaseModel } from "./EditTreatmentCareBaseModel.js";

/**
 * One act line of a treatment, and which of its fields are shown and can be changed. An act from elsewhere, such as
 * a portable reader, shows its whole quotation and lets none of it be changed.
 */
export class ManyTreatmentCareJPCModel extends EditTreatmentCareBaseModel<ManyTreatmentCare> {
  /** A treatment that counts sessions has no hours, except for an assessment. */
  uiIsHourVisible(): boolean {
    return this.treatmentCare.isBdk() || !this.treatment.isRdvCareDurationType();
  }

  uiIsIFDVisible(): boolean {
    return this.treatment.isIfdCodeRequired() && !this.isHnPrescription();
  }

  uiIsQuantitytVisible(): boolean {
    const care = this.treatmentCare;
    return (this.showsFigures() && care.isQuantifiable()) || care.isProvideFromExternal();
  }

  uiIsCoefficientVisible(): boolean {
    const care = this.treatmentCare;
    return (this.showsFigures() && !this.isHN() && care.haveCoefficient()) || care.isProvideFromExternal();
  }

  uiIsAllowanceCodeVisible(): boolean {
    return (
      eSpecialityCodeHelper.isSpecialityCode(SpecialityCode.MasseurKine) ||
      this.isCotationControlsVisible() ||
      this.treatmentCare.isProvideFromExternal()
    );
  }

  uiIsQuantityDisabled(): boolean {
    return this.isCotationLocked();
  }

  uiIsCoefficientDisabled(): boolean {
    return this.isCotationLocked();
  }

  uiIsAllowanceCodeDisabled(): boolean {
    return this.isCotationLocked() || !this.hasManyAllowanceCode();
  }

  uiIsDisabled(): boolean {
    return this.prescription.isReadOnly();
  }

  /** The code "HN" isn't enough: the line must carry nothing that only a reimbursed act has. */
  isHN(): boolean {
    if (this.isHnPrescription()) return true;
    const care = this.treatmentCare;
    if (care.NgapId == null) return false;
    const { Coefficient } = care.getCareInfo(this.readingDate);
    return (
      care.isHn() &&
      (!Coefficient || Coefficient === 1) &&
      !care.AgreementRequired &&
      (care.IncreaseCode ?? FixedIncreaseCode.None) === FixedIncreaseCode.None &&
      (!care.CostQualifier || care.CostQualifier === QualifierCode.NonRemboursableAMO)
    );
  }

  Quantity(): number | null {
    return this.treatmentCare.getNullableCareInfo(this.readingDate)?.Quantity ?? null;
  }

  Coefficient(): number | null {
    return this.treatmentCare.getNullableCareInfo(this.readingDate)?.Coefficient ?? null;
  }

  isCotationControlsEnable(): boolean {
    return (
      this.isCndaOn() ||
      this.treatment.getSpecialityCode() === SpecialityCode.MasseurKine ||
      this.treatmentCare.isCotationWithoutNgap(this.readingDate)
    );
  }

  private showsFigures(): boolean {
    return this.isCotationControlsVisible() && !this.isCndaOn();
  }

  private isCotationLocked(): boolean {
    return this.uiIsDisabled() || this.treatmentCare.isProvideFromExternal() || !this.isCotationControlsEnable();
  }

  private isHnPrescription(): boolean {
    return SecureTypeHelper.isHnSecureType(this.prescription.SecureType);
  }
}
