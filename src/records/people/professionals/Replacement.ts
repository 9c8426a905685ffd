import { MedicalObject } from "../../core/MedicalObject.js";

/** The period in which a substitute replaces a holder; a missing date leaves it open. */
export class Replacement extends MedicalObject {
  constructor(
    public HpExecuteId?: string | null,
    public StartDate?: Date | null,
    public EndDate?: Date | null,
  ) {
    super();
  }
}
