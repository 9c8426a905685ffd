import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { globals } from "../../../shared.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** Table 22.1: whether a speciality may bill the holiday increase on a Saturday. One without a row may. */
export class SpecialitySaturdayIncrease extends MedicalObject {
  SpecialityCode: SpecialityCode;
  IsIncreaseOnSaturdayUnallowable: boolean;
  IsCdcSv = false;

  constructor(specialityCode: SpecialityCode = globals.KelmConfig.specialityCode, isUnallowable = false) {
    super();
    this.SpecialityCode = specialityCode;
    this.IsIncreaseOnSaturdayUnallowable = isUnallowable;
  }

  override getFilterValue(): string {
    return String(this.SpecialityCode);
  }

  getIsIncreaseOnSaturdayUnallowableText(): string {
    return this.IsIncreaseOnSaturdayUnallowable ? "Non autorisée le samedi" : "Autorisée le samedi";
  }
}
