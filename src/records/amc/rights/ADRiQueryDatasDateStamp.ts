import { WithOperations } from "../../../foundation/model/WithOperations.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import * as adriQueryDate from "./adriQueryDate.js";

/** A record whose data may come from an ADRi query, which only holds for a while. */
export class ADRiQueryDatasDateStamp extends WithOperations(MedicalObject, adriQueryDate) {
  ADRiQueryDate?: Date | null;
}
