import type { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";

/** The treatment of an appointment's act. */
export class RdvTreatmentInfoItem extends ModelObject {
  Id?: string;
  declare CareLocation: CareLocationType | null;
}
