/*
 * Builds the data with which the treatment view opens, and derives from it the types by which
 * treatmentAnswer.ts reads the answer back. One reference date is computed per treatment and
 * handed down, so that coefficients, quantities and descriptions all hold for the same day.
 * Deleted acts and intervals are left out.
 */
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { notDeleted } from "../../../records/prescriptions/deletion.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { getTreatmentCareDescription } from "./descriptions.js";

/**
 * Both types follow the returned objects, so a property renamed there also changes what
 * updateTreatment and updateCare must read.
 */
export type TreatmentView = ReturnType<typeof describeTreatment>;
export type CareView = ReturnType<typeof describeCare>;

export function describeTreatment(model: TreatmentJPCModel) {
  const { treatment, prescription } = model;
  const date = treatment.getCareInfoRefDate();
  // The three "autorise" flags are the negation of the stored "Disabled" ones: an unset
  // MauAddingDisabled is shown as allowed.
  return {
    prescriptionType: prescription.Type,
    isolatedCare: prescription.IsolatedCare,
    id: treatment.Id,
    editableLevel: treatment.editableLevel,
    zoneId: treatment.ZoneId,
    autoriseMauAutomaticAdding: !treatment.MauAddingDisabled,
    autoriseMciAutomaticAdding: !treatment.MciAddingDisabled,
    autoriseMieAutomaticAdding: !treatment.MieAddingDisabled,
    ehpadSupplement: treatment.EhpadSupplement,
    careBeginDate: treatment.CareBeginDate,
    careBeginHpId: treatment.CareBeginHpId,
    careDuration: treatment.CareDuration,
    careDurationType: treatment.CareDurationType,
    careEndDate: treatment.CareEndDate,
    careLocation: treatment.CareLocation,
    careComment: treatment.CareComment,
    increaseOnFirstSaturday: treatment.IncreaseOnFirstSaturday,
    careOnPublicHoliday: treatment.CareOnPublicHoliday,
    doNotApplyIncreaseOnPublicHoliday: treatment.IncreaseOnPublicHolidayDisabled,
    mciPalliativeSupport: treatment.MciPalliativeSupport,
    reminder: treatment.Reminder,
    allAld: prescription.allAllowanceAldRelated,
    isAldAvailable: prescription.isAldAvailable(),
    cares: treatment.getNotDeletedTreatmentCares().map((care) => describeCare(care, date)),
    intervals: notDeleted(treatment.TreatmentIntervals),
    proposedHours: proposeHours(model, date),
  };
}

/**
 * Shared by the acts and the proposed hours, so that a proposal that is picked has the same text
 * form as an act's own hour.
 */
const hourOf = (care: TreatmentCare) => TreatmentCare.getFormatedHourForSerialization(care.Hour);

function describeCare(care: TreatmentCare, date: Date) {
  const { Coefficient, Quantity } = care.getCareInfo(date);
  // A null invoicingRatio stands for the automatic one, and updateCare reads it back that way. A
  // manual ratio of 0 stays 0.
  return {
    id: care.Id,
    costQualifier: care.CostQualifier,
    excessAmount: care.ExcessAmount,
    hour: hourOf(care),
    nightIncrease: care.isNightFixedIncrease(),
    invoicingRatio: care.AutomaticInvoicingRatio ? null : (care.InvoicingRatio ?? null),
    ngap: care.ngap ?? null,
    ap: care.AgreementRequired,
    ald: care.AldRelated,
    bsiDistribution: care.BsiDistribution ?? null,
    allowanceCode: care.AllowanceCode,
    coefficient: Coefficient,
    quantity: Quantity,
  };
}

/** The passages of the other treatments, which this one's acts can join. */
function proposeHours({ treatment, prescription }: TreatmentJPCModel, date: Date) {
  const others = prescription.getNotDeletedTreatments().filter(({ Id }) => Id !== treatment.Id);
  // An act without an hour has no passage to join. Those left are grouped across treatments: two
  // acts at the same hour in two treatments make one proposal with two descriptions.
  const cares = others.flatMap((other) => other.getNotDeletedTreatmentCares()).filter(({ Hour }) => Hour);
  return groupBy(cares, hourOf).map(({ key, items }) => ({
    hour: key,
    cares: items.map((care) => getTreatmentCareDescription(care, date)),
  }));
}
