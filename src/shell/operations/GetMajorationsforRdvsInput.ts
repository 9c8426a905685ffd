/*
 * Describes the input for finding the increases of appointments, and names the class that the
 * elements of each received list are built with. Every list starts empty, so a host may leave some
 * out.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import { Ngap } from "../../records/acts/ngap/Ngap.js";
import { NgapRule } from "../../records/acts/ngap/NgapRule.js";
import { CtorMappingInfoArray } from "../../records/core/CtorMappingInfo.js";
import { Rdv } from "../../records/planning/Rdv.js";
import { RdvTreatmentCare } from "../../records/planning/RdvTreatmentCare.js";
import { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import { Treatment } from "../../records/prescriptions/treatments/Treatment.js";

/** Appointments and what they refer to, as the host's tables hold them: linked by identifiers only. */
export class GetMajorationsforRdvsInput extends ModelObject {
  rdvs: Rdv[] = [];
  /**
   * Each row links an RdvId to a TreatmentCareId; that care's TreatmentId and NgapId then lead to
   * its treatment and its act.
   */
  rdvTreatmentCares: RdvTreatmentCare[] = [];
  treatmentCares: TreatmentCare[] = [];
  treatments: Treatment[] = [];
  ngapRules: NgapRule[] = [];
  ngaps: Ngap[] = [];

  /**
   * A new list needs an entry here besides its field. The inherited mappings come first, so these
   * win for a name that both have.
   */
  override ctorMappings(received: object): CtorMappings {
    return {
      ...super.ctorMappings(received),
      rdvs: new CtorMappingInfoArray(Rdv),
      rdvTreatmentCares: new CtorMappingInfoArray(RdvTreatmentCare),
      treatmentCares: new CtorMappingInfoArray(TreatmentCare),
      treatments: new CtorMappingInfoArray(Treatment),
      ngapRules: new CtorMappingInfoArray(NgapRule),
      ngaps: new CtorMappingInfoArray(Ngap),
    };
  }
}
