/*
 * Declares a model made of two nested records. The fields hold the data, and ctorMappings names
 * the class that belongs to each, for whatever turns plain data into this object.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../../foundation/model/ModelObject.js";
import { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { CtorMappingInfoObject } from "../../../records/core/CtorMappingInfo.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";

/** A prescription that is about to be stopped, with the tables that describe its acts. */
export class PrescriptionToStopInfo extends ModelObject {
  Prescription?: Prescription | null;
  TreatmentEditingContext?: TreatmentEditingContext | null;

  /**
   * The keys repeat the field names: a nested field without an entry has no class named for it
   * here.
   */
  override ctorMappings(): CtorMappings {
    return {
      Prescription: new CtorMappingInfoObject(Prescription),
      TreatmentEditingContext: new CtorMappingInfoObject(TreatmentEditingContext),
    };
  }
}
