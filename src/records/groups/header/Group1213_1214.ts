/*
 * Adapts the common prescriber group to establishments by adding a speciality field, which moves
 * the five last fields one place on. The two concrete groups differ only in their name and
 * practice mode.
 */
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { Prescriber } from "../../people/prescribers/Prescriber.js";
import { getFsvFieldValueString } from "../formats/fsvFields.js";
import { Group121x } from "./Group121x.js";

/** A prescriber in an establishment, whose invoicing number says nothing of the speciality: field 3 holds it. */
export abstract class Group1213_1214 extends Group121x {
  /**
   * Needed because five fields that begin at 4 end at 8.
   */
  P08: string | null = null;

  override loadFromDB(invoice: Invoice, prescriber: Prescriber): void {
    super.loadFromDB(invoice, prescriber);
    // The common loading leaves field 3 free. Speciality 1 is written "01" and read back as 1; a
    // missing one throws.
    this.P03 = getFsvFieldValueString(prescriber.SpecialityCode, 2);
  }

  protected getSpecialityCode(): SpecialityCode {
    return toInteger(this.P03);
  }

  protected getPrescriptionDateField(): number {
    // This must stay after the speciality, or the date would overwrite it.
    return 4;
  }
}

export class Group1213 extends Group1213_1214 {
  groupName(): "G1213" {
    return "G1213";
  }

  protected getPracticeMode(): PracticeMode {
    return PracticeMode.Salaried;
  }
}

export class Group1214 extends Group1213_1214 {
  groupName(): "G1214" {
    return "G1214";
  }

  protected getPracticeMode(): PracticeMode {
    return PracticeMode.Volunteer;
  }
}
