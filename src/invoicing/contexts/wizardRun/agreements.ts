import * as Guid from "../../../foundation/identifiers/Guid.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InvoiceStepContext } from "./InvoiceStepContext.js";
import { TreatmentCareAgreementAsking } from "./TreatmentCareAgreementAsking.js";

/** The days on which a request for a prior agreement can have been sent. */
export function getAgreementDateLimit(this: InvoiceStepContext): DateRange {
  return new DateRange(this.currentTreatment.PrescriptionDate, dateNow());
}

/**
 * One request for each prior agreement. The acts of one code and coefficient are first given a common agreement,
 * across treatments, unless theirs was sent or printed and is stored.
 */
export function extractTreatmentCareAgreements(this: InvoiceStepContext): TreatmentCareAgreementAsking[] {
  const prescription = this.currentTreatment;
  const acts = prescription.getNotDeletedTreatments().flatMap(actsNeedingAgreement);
  const cares = acts.map(({ care }) => care);
  uniteCopies([...cares, ...prescription.Treatments.flatMap(({ TreatmentCares }) => [...TreatmentCares])]);
  const open = acts.filter(({ care }) => care.TreatmentCareAgreement?.isLikeEmpty() ?? true);
  for (const { items } of groupBy(open, ({ quotation }) => quotation)) shareAgreement(items.map(({ care }) => care));

  return [...new Set(cares.flatMap((care) => care.TreatmentCareAgreement ?? []))].map((agreement) => {
    const covered = cares.filter((care) => care.TreatmentCareAgreement === agreement);
    return new TreatmentCareAgreementAsking(this, agreement, covered, prescription);
  });
}

const actsNeedingAgreement = (treatment: Treatment) =>
  treatment
    .getNotDeletedTreatmentCares()
    .filter((care) => care.AgreementRequired)
    .map((care) => ({
      care,
      quotation: `${care.AllowanceCode} ${care.getCareInfo(treatment.getCareInfoRefDate()).Coefficient}`,
    }));

/** A stored prescription brings a shared agreement once with each act, and deleted acts are sent back with theirs. */
function uniteCopies(cares: readonly TreatmentCare[]): void {
  const agreements = cares.flatMap((care) => care.TreatmentCareAgreement ?? []);
  for (const care of cares) {
    const first = agreements.find(({ Id }) => Id && Id === care.TreatmentCareAgreement?.Id);
    if (first) care.TreatmentCareAgreement = first;
  }
}

function shareAgreement(cares: readonly TreatmentCare[]): void {
  const present = cares.find((care) => care.TreatmentCareAgreement)?.TreatmentCareAgreement;
  // The identifier is what ties the acts together on the server, even if nothing is ever entered.
  const agreement = toObservable(present ?? Object.assign(new TreatmentCareAgreement(), { Id: Guid.newGuid() }));
  for (const care of cares) {
    setPropertyValue(care, "TreatmentCareAgreement", agreement);
    setPropertyValue(care, "TreatmentCareAgreementId", agreement.Id);
  }
}
