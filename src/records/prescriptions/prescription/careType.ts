import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "../../../codes/amo/AmoSupportedCareType.js";
import { DefaultAmoCode } from "../../../codes/amo/DefaultAmoCode.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { all } from "../../../foundation/lists/querying.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { Prescription } from "./Prescription.js";

const { None, AllAld, AnyAld, Particular, Prevention, CmuC, AmeB, AmeC, Other } = AmoSupportedCareType;

const followsAldAnswers = isOneOf(None, AllAld, AnyAld, Other);

const careTypeOf = chooseBy<RiskType, AmoSupportedCareType | null, [prescription: Prescription]>(
  "svEnums.RiskType",
  {
    [RiskType.FreeCare]: AmoSupportedCareType.FreeCare,
    [RiskType.Maternity]: AmoSupportedCareType.Maternity,
    [RiskType.Prevention]: None,
    [RiskType.WorkAccident]: AmoSupportedCareType.WorkAccident,
    [RiskType.Disease]: (prescription) =>
      exemptedCareType(prescription) ?? prescription.getComplementaryCareType() ?? aldCareType(prescription),
  },
  null,
);

/** Finds the care type of a stored prescription again, and marks the questions that it answers as asked. */
export function initAmoSupportedCareType(this: Prescription): void {
  this.allAllowanceAldRelated = this.RiskType === RiskType.Disease && this.areAllCaresAldRelated();
  this.maternityRiskAsked = this.RiskType === RiskType.Maternity;
  this.allSmgAllowancesAddedConfirmationAsked = this.RiskType === RiskType.FreeCare;
  this.amoSupportedCareType = careTypeOf(this.RiskType, this);
  this.appliedCareType = this.amoSupportedCareType;
}

/** Then nothing may be derived from it again: it says less than the data, and may be open beside a stored risk. */
export function isCareTypeApplied(this: Prescription): boolean {
  const types = [this.appliedCareType, this.amoSupportedCareType];
  return types[0] === types[1] || types.every(AmoSupportedCareTypeHelper.followsComplementary);
}

/** Keeps the care type in step with what is answered about the ALD while the acts are checked. */
export function updateAldCareType(this: Prescription): void {
  if (!followsAldAnswers(this.amoSupportedCareType)) return;
  this.amoSupportedCareType = aldCareType(this);
  this.appliedCareType = this.amoSupportedCareType;
}

/** The care type that comes with a CMU-C or a state medical aid (AME). */
export function getComplementaryCareType(this: Prescription): AmoSupportedCareType | null {
  if (this.isCmuC()) return CmuC;
  if (this.isAmeB()) return AmeB;
  return this.isAmeC() ? AmeC : null;
}

/** Whether the AMO pays in full for the risk itself. */
export function isFullyCoveredRisk(this: Prescription): boolean {
  return [RiskType.FreeCare, RiskType.Maternity, RiskType.Prevention, RiskType.WorkAccident].includes(this.RiskType);
}

/** False without acts. */
export function areAllCaresAldRelated(this: Prescription): boolean {
  return all(this.getNotDeletedTreatmentCares(), (care) => care.AldRelated);
}

/** Whether each act can be marked as related to the ALD. */
export function isAldAvailable(this: Prescription): boolean {
  return this.RiskType === RiskType.Disease && this.PrescriptionAld;
}

export function mustAldQuestionBeAsked(this: Prescription): boolean {
  return this.isAldCoverage();
}

export function isMaternityQuestionDisplayable(this: Prescription): boolean {
  return this.isMaternityCoverage();
}

/** Care for a maternity is paid in full already. */
export function isAldQuestionDisplayable(this: Prescription, isForMaternity: boolean | null | undefined): boolean {
  return this.mustAldQuestionBeAsked() && !(isForMaternity && this.isMaternityQuestionDisplayable());
}

/** Whether an agreement for free medical care (SMG) applies. */
export function isSmgSupport(this: Prescription): boolean {
  return this.AmoSupport?.SmgSupport === true;
}

/** A card of the organisation for free medical care secures nothing else. */
export function isOnlySmgApplicable(this: Prescription): boolean {
  return this.isVitaleSecureType() && this.Patient?.AmoSupport?.Amo?.getAmoCode() === DefaultAmoCode.FreeCareAmo;
}

export function getOnlySmgApplicableMessageBoxInfo(this: Prescription): MessageBoxInfo {
  return new MessageBoxInfo(
    "Un accord de prise en charge relatif aux soins médicaux gratuits (SMG) a été lue sur la carte Vitale.\n\n" +
      "En mode « Sécurisé », seule la prise en charge SMG peut être appliquée.",
    "Prise en charge SMG détectée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Information,
  );
}

function exemptedCareType({ SpecificExemption, SpecificExemptionCode }: Prescription): AmoSupportedCareType | null {
  if (!SpecificExemption) return null;
  if (SpecificExemptionCode === ExemptionCode.Particular) return Particular;
  return SpecificExemptionCode === ExemptionCode.Prevention ? Prevention : null;
}

/** None while the user has still to say whether the care relates to the patient's ALD. */
function aldCareType(prescription: Prescription): AmoSupportedCareType {
  if (prescription.PrescriptionAld) return prescription.allAllowanceAldRelated ? AllAld : AnyAld;
  if (prescription.PrescriptionAldAsked) return Other;
  const cares = prescription.getNotDeletedTreatmentCares();
  if (cares.some((care) => care.AldRelated)) return AnyAld;
  if (!prescription.isAldCoverage()) return Other;
  return cares.some((care) => care.AldQuestionAsked) ? AnyAld : None;
}
