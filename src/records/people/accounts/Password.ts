import { dateNow } from "../../../foundation/objects/Values.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** How long a professional's password holds. */
export class Password extends MedicalObject {
  LastChangeDate: Date = dateNow();
  ValidityDays = 90;
}
