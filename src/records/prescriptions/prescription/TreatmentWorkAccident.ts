import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { Amo } from "../../amo/Amo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import { toFsvDate } from "../../groups/formats/fsvFields.js";
import { Group1513 } from "../../groups/header/Group1513.js";

/** The work accident or occupational disease (AT/MP) of a prescription and of its invoices. */
export class TreatmentWorkAccident extends MedicalObject {
  /** The identifier of the prescription. */
  TreatmentId?: string | null;
  /** The nine digits of the organisation that manages the accident. */
  AmoCode?: string | null;
  AccidentDate: Date | null = emptyDate();
  /** Eight characters and a key; only the general regime gives one. */
  AccidentNumber?: string | null;
  /** Only under the seafarers' regime (ENIM). */
  AccidentCoveredByShipOwner = false;
  DeclarationSupportType = 0;
  ADRiRightsSupportCode?: string | null;

  toAmo(): Amo {
    const amo = new Amo(this.AmoCode ?? "");
    amo.Name = `Caisse(${amo.getAmoCode(" ")})`;
    return amo;
  }

  toGroup1513(): Group1513 {
    if (Dates.isNullOrEmpty(this.AccidentDate)) {
      throw new InvalidOperationException(
        "La date d'AT à indiquer dans le groupe 1513 ne peut pas être vide ou null !",
      );
    }
    const number = this.AccidentNumber?.replaceAll(" ", "") ?? "";
    const group = new Group1513();
    group.P01 = toFsvDate(this.AccidentDate);
    group.P02 = number.slice(0, 8);
    group.P03 = number.slice(-1);
    return group;
  }
}
