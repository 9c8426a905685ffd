/*
 * Carries a patient's id and death date without the rest of the record, and leaves both answers
 * about the date to Patient, so wordings agree.
 */
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { Patient } from "./Patient.js";

/** What the invoicing lists need of a patient. */
export class PatientInfoForInvoicing extends ModelObject {
  constructor(
    public PatientId?: string | null,
    public DeathDate?: Date | null,
  ) {
    super();
  }

  isValidDeathDate(): boolean {
    return Patient.isValidDeathDate(this.DeathDate);
  }

  getDeathDateText(): string | null {
    return Patient.getDeathDateText(this.DeathDate);
  }
}
