import { CategoryCode } from "../../../codes/people/professionals/CategoryCode.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { Group121x } from "./Group121x.js";

/** Those who only ever prescribe here; the categories of the practice's own professions are the helper's. */
const otherSpecialities: Partial<Record<CategoryCode, SpecialityCode>> = {
  [CategoryCode.Laboratoire]: SpecialityCode.Labo,
  [CategoryCode.Pharmacie]: SpecialityCode.Pharmacien,
};

/** A prescriber in private practice. */
export class Group1211 extends Group121x {
  groupName(): "G1211" {
    return "G1211";
  }

  protected getPracticeMode(): PracticeMode {
    return PracticeMode.Liberal;
  }

  /** The group has no speciality, but the category in the invoicing number may tell it. */
  protected getSpecialityCode(): SpecialityCode {
    const category = CategoryCodeHelper.getCategoryCode(this.getInvoicingNumber());
    return otherSpecialities[category] ?? CategoryCodeHelper.toSpecialityCode(category) ?? SpecialityCode.None;
  }

  protected getPrescriptionDateField(): number {
    return 3;
  }
}
