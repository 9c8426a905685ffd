import { WithIsDeletedMedicalObject } from "../WithIsDeletedMedicalObject.js";
import type { ICareInfo } from "./ICareInfo.js";

/** The quotation of a care act that was typed without an NGAP act. It has the `Id` of that care act. */
export class WithoutNgapTreatmentCareInfo extends WithIsDeletedMedicalObject implements ICareInfo {
  Quantity?: number | null;
  Coefficient?: number | null;

  getCareInfo(): ICareInfo {
    return this;
  }
}
