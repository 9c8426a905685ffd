/*
 * Flattens a prescription into pairs of a care and its treatment, so that a check can scan one
 * list and still reach the treatment's dates. Deleted treatments and deleted cares are left out,
 * and the cares of one treatment stay together.
 */
import { orderBy } from "../../../foundation/lists/ordering.js";
import { required } from "../../../foundation/objects/required.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";

export interface PrescribedAct {
  readonly care: TreatmentCare;
  readonly treatment: Treatment;
}

/** The acts of all treatments, those of the treatment that begins first at the head. */
export const getPrescribedActs = (prescription: Prescription): PrescribedAct[] =>
  orderBy(prescription.getNotDeletedTreatments(), ({ CareBeginDate }) => CareBeginDate).flatMap((treatment) =>
    treatment.getNotDeletedTreatmentCares().map((care) => ({ care, treatment })),
  );

/**
 * The rule is chosen by the treatment's reference date, so one act may be designated differently
 * in two treatments. The care must have its ngap; a rule without a designation gives an empty
 * text.
 */
export const getDesignation = ({ care, treatment }: PrescribedAct): string =>
  required(care, "ngap").getProperRule(treatment.getCareInfoRefDate()).Designation ?? "";
