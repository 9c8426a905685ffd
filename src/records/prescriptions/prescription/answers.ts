import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { isSameValue } from "../../../foundation/objects/comparer.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { Prescriber } from "../../people/prescribers/Prescriber.js";
import type { Prescription } from "./Prescription.js";

// Each step of the wizard writes the user's answer and then passes the former value to one of these operations,
// which clears what the change has made stale.

const { AllAld, AnyAld, Particular, Prevention, FreeCare, Other } = AmoSupportedCareType;

/** The AMO pays these in full, so that third paying is proposed. */
const isExemptedCareType = isOneOf(AllAld, AnyAld, Particular, Prevention);

const exemptionOf = chooseBy<AmoSupportedCareType, ExemptionCode>(
  "svEnums.AmoSupportedCareType",
  { [Particular]: ExemptionCode.Particular, [Prevention]: ExemptionCode.Prevention },
  ExemptionCode.None,
);

/** Takes the new patient, while `Patient` still holds the former one. */
export function initWithPatient(this: Prescription, other: Patient | null | undefined): void {
  if (this.Patient && other && this.Patient.Id === other.Id) return;
  this.amoDatasToEdit = null;
  this.amcSupportAction = null;
  this.resetAmoSupport();
  this.resetAmcSupport();
  this.resetAmoRightsAnswers();
  this.resetAmcRightsForcing();
  this.resetPrivacyAccidentDatas();
  this.resetMaternityDatas();
  this.resetWorkAccidentDatas();
  this.resetPreventionDatas();
  // The free-care agreement itself went with the AMO support.
  this.allSmgAllowancesAddedConfirmationAsked = false;
}

export function initWithIsolatedCare(this: Prescription, previous: boolean | null | undefined): void {
  followReferenceDates(this, "IsolatedCare", previous);
}

export function initWithPrescriptionDate(this: Prescription, previous: Date | null | undefined): void {
  followReferenceDates(this, "PrescriptionDate", previous);
}

export function initWithTreatmentToRenew(this: Prescription, previous: boolean | null | undefined): void {
  if (this.TreatmentToRenew !== (previous ?? false)) this.TreatmentToRenewAsked = false;
}

/** Whether the prescriber belongs to the SNCF's medical service is asked again for another one. */
export function initWithPrescriber(this: Prescription, previous: Prescriber | null | undefined): void {
  if (!previous || previous.Id === this.Prescriber?.Id) return;
  this.SncfPrescriber = null;
  this.SncfPrescriberAsked = false;
}

export function initWithPreventionFlag(this: Prescription, previous: boolean | null | undefined): void {
  if (previous && !this.PreventionFlag) this.resetPreventionDatas();
}

export function initWithRiskType(this: Prescription, previous: RiskType | null | undefined): void {
  if (this.RiskType !== RiskType.Disease) this.resetPrivacyAccidentDatas();
  if (this.RiskType !== RiskType.Maternity) this.resetMaternityDatas();
  if (this.RiskType !== RiskType.WorkAccident) this.resetWorkAccidentDatas();
  if (this.RiskType !== previous && this.isFullyCoveredRisk()) this.AmoPayingThird = true;
}

/** Derives the risk, the exemption and the ALD answers from the care type. */
export function initWithAmoSupportedCareType(
  this: Prescription,
  previous: AmoSupportedCareType | null | undefined,
): void {
  const careType = this.amoSupportedCareType;
  const previousRisk = this.RiskType;
  this.RiskType = AmoSupportedCareTypeHelper.toRiskType(careType);
  this.initWithRiskType(previousRisk);
  // Before the other risks leave: their invoice may still be established for a disease.
  this.SpecificExemptionCode = exemptionOf(careType);
  this.SpecificExemption = this.SpecificExemptionCode !== ExemptionCode.None;
  if (this.RiskType !== RiskType.Disease) return;

  if (careType === AllAld || careType === AnyAld) this.setPrescriptionAld(true, true);
  if (careType === AllAld) relateAllCaresToAld(this);
  else settleAldAnswers(this);
  if (careType !== previous && isExemptedCareType(careType)) this.AmoPayingThird = true;
}

export function initWithAmcSupport(this: Prescription, previous: AmcSupportBase | null | undefined): void {
  const support = this.AmcSupport;
  if (!support) {
    if (previous) this.removeAmcSupport();
    return;
  }
  if (previous?.Id === support.Id && support.isSameComplementary(previous, this.getAmcRightsReferenceDate())) return;
  if (this.isAmcThirdPayingRightFul()) {
    setPropertyValue(this, "AmoPayingThird", true);
    setPropertyValue(this, "AmcPayingThird", true);
  }
  if (AmoSupportedCareTypeHelper.followsComplementary(this.amoSupportedCareType)) {
    setPropertyValue(this, "amoSupportedCareType", this.getComplementaryCareType() ?? Other);
  }
}

/** An agreement for free medical care (SMG) that has just appeared makes that the care type. */
export function initWithSmgDatas(this: Prescription, previous: { readonly SmgSupport?: boolean | null }): void {
  if (this.RiskType === RiskType.FreeCare || !this.isSmgSupport() || previous.SmgSupport) return;
  const previousCareType = this.amoSupportedCareType;
  this.amoSupportedCareType = FreeCare;
  this.initWithAmoSupportedCareType(previousCareType);
}

/** Clears the answers that were given for a reference date which the change of a field has moved. */
function followReferenceDates<Name extends "IsolatedCare" | "PrescriptionDate">(
  prescription: Prescription,
  name: Name,
  previous: Prescription[Name],
): void {
  if (isSameValue(prescription[name], previous)) return;
  const before = prescription.cloneProperties();
  before[name] = previous;
  if (!isSameValue(before.getAmoRightsReferenceDate(), prescription.getAmoRightsReferenceDate())) {
    prescription.resetAmoRightsAnswers();
  }
  if (!isSameValue(before.getAmcRightsReferenceDate(), prescription.getAmcRightsReferenceDate())) {
    prescription.resetAmcRightsForcing();
  }
}

function relateAllCaresToAld(prescription: Prescription): void {
  prescription.allAllowanceAldRelated = true;
  for (const care of prescription.getNotDeletedTreatmentCares()) care.AldRelated = true;
}

function settleAldAnswers(prescription: Prescription): void {
  const { PrescriptionAld: isAld, PrescriptionAldAsked: isAsked } = prescription;
  const careType = prescription.amoSupportedCareType;
  // Beside an exemption or a CMU-C, acts that were marked one by one keep their marks, even if that is all of them.
  const endsMarks = prescription.allAllowanceAldRelated ? careType !== AnyAld : careType === Other;
  prescription.allAllowanceAldRelated = false;
  const hasLeftAllAld = endsMarks && prescription.areAllCaresAldRelated();
  if (isAld ? hasLeftAllAld : isAsked) prescription.resetCaresAldAsking();
  if (isAld) return;
  prescription.resetAldForcing();
  // A no is assumed, or the question would come again with every act.
  if (prescription.isAldQuestionDisplayable(false)) prescription.PrescriptionAldAsked = true;
}
