import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import { VitaleAmcSupport } from "../../amc/support/VitaleAmcSupport.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import type { Patient } from "../../people/patients/Patient.js";
import { buildAmcSupport } from "../beneficiary/buildAmcSupport.js";
import type { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";

/** The patient's support from the card follows the card, also when that no longer holds a complementary. */
export function keepCardSupport(
  beneficiary: VitaleBeneficiaryGeneric,
  patient: Patient,
  amoSupport: AmoSupport | null,
): void {
  const support = buildAmcSupport(beneficiary, amoSupport, () => new VitaleAmcSupport());
  const former = patient.VitaleAmcSupport;
  if (!former && !Guid.isNullOrEmpty(patient.VitaleAmcSupportId)) {
    throw new InvalidOperationException(
      "VitaleSupportAmc n'est pas présent sur le patient mais VitaleAmcSupportId est défini",
    );
  }
  if (support && former) {
    keepForcings(former, support);
    takeOver(former, support);
  }
  patient.VitaleAmcSupport = support;
  patient.VitaleAmcSupportId = support?.Id ?? null;
}

/** The rights service knows few complementaries, so an answer without one erases no attestation. */
export function keepAttestationSupport(
  beneficiary: VitaleBeneficiaryGeneric,
  patient: Patient,
  amoSupport: AmoSupport | null,
): void {
  const support = beneficiary.toPatientAmcSupport(amoSupport);
  const former = patient.AttestationAmcSupport;
  if (!former && !Guid.isNullOrEmpty(patient.AttestationAmcSupportId)) {
    throw new InvalidOperationException(
      "AttestationAmcSupport n'est pas présent sur le patient mais AttestationAmcSupportId est défini",
    );
  }
  if (support && former) takeOver(former, support);
  patient.AttestationAmcSupport = support ?? former ?? null;
  patient.AttestationAmcSupportId = patient.AttestationAmcSupport?.Id ?? null;
}

/** What the user forced on the strength of an attestation holds until the card is brought up to date. */
function keepForcings(former: AmcSupportBase, support: AmcSupportBase): void {
  if (!support.isSameComplementary(former, dateNow())) return;
  if (former.RightsPeriodForcing && !support.isRightsOpened(dateNow())) {
    support.RightsPeriodForcing = true;
    support.RightsPeriodOpened = former.RightsPeriodOpened;
    support.RightsPeriodBegin = former.RightsPeriodBegin;
    support.RightsPeriodEnd = former.RightsPeriodEnd;
  }
  const lacksGuaranties = support.isSingleManagement() && !support.isEffectiveGuarantiesCompatible();
  if (
    lacksGuaranties &&
    former.GuarantiesForcing &&
    former.isSingleManagement() &&
    former.isEffectiveGuarantiesCompatible()
  ) {
    support.GuarantiesForcing = true;
    support.EffectiveGuaranties = former.EffectiveGuaranties;
  }
}

/** The new support is saved over the former, without a conflict; for the same complementary it keeps its settings. */
function takeOver(former: AmcSupportBase, support: AmcSupportBase): void {
  support.Id = former.Id;
  support.TimeStampDatas = former.TimeStampDatas;
  if (!support.isSameComplementary(former, dateNow())) return;
  if (former.AmcSupportFormula) {
    support.AmcSupportFormula = former.AmcSupportFormula;
    support.AmcSupportFormula.Id = support.Id;
    support.SelectedConventionCompositeKey = former.SelectedConventionCompositeKey;
  }
  support.Amc = former.Amc;
  support.AmcId = former.AmcId;
}
