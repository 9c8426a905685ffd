import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { toInteger } from "../../../foundation/texts/conversions.js";

/** A speciality as an item of a choice list. */
export class Speciality extends ModelObject {
  constructor(
    public SpecialityId?: number | null,
    public Name?: string | null,
  ) {
    super();
  }

  /** Lists know their items by a text. */
  get Id(): string | null {
    return this.SpecialityId == null ? null : String(this.SpecialityId);
  }

  set Id(id: string | null) {
    this.SpecialityId = id == null ? null : toInteger(id);
  }
}
