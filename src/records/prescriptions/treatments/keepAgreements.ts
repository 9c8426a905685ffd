import type { Treatment } from "./Treatment.js";

/**
 * An agreement stays the one object that the acts of other treatments share. And where only the user asks for it,
 * applying the act's rule again has dropped it, though not its identifier.
 */
export function keepAgreements(original: Treatment, copy: Treatment): void {
  const agreements = original.TreatmentCares.flatMap((care) => care.TreatmentCareAgreement ?? []);
  for (const care of copy.TreatmentCares) {
    const shared = agreements.find(
      ({ Id }) => Id && Id === (care.TreatmentCareAgreement?.Id ?? care.TreatmentCareAgreementId),
    );
    if (shared && care.AgreementRequired) care.TreatmentCareAgreement = shared;
  }
}
