import * as Guid from "../../foundation/identifiers/Guid.js";
import type { MedicalObject } from "./MedicalObject.js";

/** Makes a stored record, or its plain data, one that the server will create. Gives its identifier. */
export function identifyAsNew(record: MedicalObject, id: string | null = Guid.newGuid()): string | null {
  record.Id = id;
  record.TimeStamp = null;
  record.TimeStampDatas = null;
  return id;
}
