import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { ObservableObject } from "../../../platform/ObservableObject.js";
import { notDeleted } from "../deletion.js";
import type { Prescription } from "../prescription/Prescription.js";
import type { Treatment } from "../treatments/Treatment.js";
import { groupByPassage } from "./careGroups.js";
import type { TreatmentCare } from "./TreatmentCare.js";
import { TreatmentCareBase } from "./TreatmentCareBase.js";

/** An act that is repeated on every session of its treatment: the form in which acts are edited. */
export class ManyTreatmentCare extends TreatmentCareBase {
  /** An act that is counted 0 would be invoiced as free. */
  override Counting: number | null = 1;
  override InvoicingRatio: Ratio = Ratio.Full;
  override AutomaticInvoicingRatio: boolean | null = true;

  /** A prescription that comes from a nursing care plan (DSI) has no context. */
  static buildNewManyTreatmentCare(
    treatment: Treatment,
    prescription: Prescription,
    context?: TreatmentEditingContext | null,
  ): ManyTreatmentCare & ObservableObject {
    const care = new ManyTreatmentCare();
    care.Id = Guid.newGuid();
    Object.assign(care, proposePassage(treatment, prescription));
    care.AldRelated = prescription.allAllowanceAldRelated;
    if (context) care.setDefaultIfdCode(treatment, context);
    else care.IfdCode = AllowanceCode.IFA;
    return toObservable(care);
  }

  /** The agreement is kept as it is received, so that one that several acts share stays one object. */
  override ctorMappings(received: object): CtorMappings {
    const { TreatmentCareAgreement: _shared, ...mappings } = super.ctorMappings(received);
    return mappings;
  }
}

/** The passage of the treatment's last act, or else that of the last treatment where it has only one. */
function proposePassage(treatment: Treatment, prescription: Prescription): Partial<TreatmentCare> {
  const lastCare = treatment.TreatmentCares.at(-1);
  if (lastCare) return { Hour: lastCare.Hour, CareDuration: lastCare.CareDuration };
  const cares = notDeleted(prescription.getNotDeletedTreatments().at(-1)?.TreatmentCares);
  const [passage, ...others] = groupByPassage(cares);
  if (!passage || others.length > 0) return {};
  return { Hour: passage.key, CareDuration: Math.max(...cares.map((care) => care.CareDuration)) };
}
