/*
 * These functions, which take the prescription as `this`, work out what the patient's AMO and AMC
 * rights allow: the kind of complementary cover, exemptions, ALD, maternity, the coverage's own
 * rate and the SNCF question. Rights come either from the Vitale card or the rights service, or
 * from the AMO support, and the secure type and the chosen source decide which one is asked. Card
 * coverages are looked up at the AMO reference date through one shared helper. The validate
 * functions return a result without showing anything; their check counterparts show the box and
 * answer through a callback.
 */
import { AmoRightsDocumentType, AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import { ExemptionCode, ExemptionCodeHelper } from "../../../codes/amo/ExemptionCode.js";
import { RegimeCode, RegimeCodeHelper } from "../../../codes/amo/RegimeCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { textButton } from "../../../foundation/messages/textButton.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { AmoRateInfos } from "../../../rules/amo/rates/AmoRateInfos.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { engine, globals } from "../../../shared.js";
import type { AmcSpecificityInfos } from "../../amc/rights/AmcSpecificityInfos.js";
import type { VitaleCoverage } from "../../vitale/rights/VitaleCoverage.js";
import type { Prescription } from "./Prescription.js";

/**
 * Gets true when the check passes. After a refusal it is handed to the message box, so the answer
 * may come much later than the call.
 */
type CheckCallback = (success: boolean) => void;

/** At the AMC reference date. */
export function getAmcSpecificityInfos(this: Prescription): AmcSpecificityInfos | null {
  // Null without an AMC support; the three questions below then answer false.
  return this.getAmcSupport()?.getAmcSpecificityInfos(this.getAmcRightsReferenceDate()) ?? null;
}

export function isCmuC(this: Prescription): boolean {
  return this.getAmcSpecificityInfos()?.isCmuC() ?? false;
}

export function isAmeB(this: Prescription): boolean {
  return this.getAmcSpecificityInfos()?.isAmeB() ?? false;
}

export function isAmeC(this: Prescription): boolean {
  return this.getAmcSpecificityInfos()?.isAmeC() ?? false;
}

/** Who has the basic state medical aid (AME) has no Vitale card. */
export function validateAmeBaseCompatibility(this: Prescription): InputsValidationResult {
  // A card is assumed from either sign: a secure type that uses one, or one known for the patient,
  // even if this prescription does not use it.
  const isWithCard = this.isAmeB() && (this.isVitaleSecureType() || this.getPatientVitale() !== null);
  // The patient supplies the box of the refusal, so without a patient the check passes.
  if (!isWithCard || !this.Patient) return new engine.InputsValidationResult(true);
  return new engine.InputsValidationResult(this.Patient.getAmeBaseIncompatibilityMsgBoxInfos());
}

export function checkAmeBaseCompatibility(this: Prescription, callback: CheckCallback): void {
  const result = this.validateAmeBaseCompatibility();
  // A pass answers at once, before this function returns; callers must cope with both timings.
  if (result.success) callback(true);
  else result.showInvalidMsgBox(callback);
}

export function validateExemptionCodeCompatibility(
  this: Prescription,
  context: TreatmentEditingContext,
  code: ExemptionCode,
): InputsValidationResult {
  // The refusal is the second half of a sentence, without its full stop. For code 6 it gives
  // "L'exonération « 6 - … » n'est autorisée que pour …".
  const refusal = findExemptionRefusal(this, context, code);
  if (!refusal) return new engine.InputsValidationResult(true);
  const message = `L'exonération ${nameExemption(code)} ${refusal}.`;
  return new engine.InputsValidationResult("SpecificExemptionCode", message, "Exonération interdite");
}

export function isExemptionCodeCompatible(
  this: Prescription,
  context: TreatmentEditingContext,
  code: ExemptionCode,
): boolean {
  return this.validateExemptionCodeCompatibility(context, code).success;
}

export function checkExemptionCodeCompatibility(
  this: Prescription,
  context: TreatmentEditingContext,
  code: ExemptionCode,
  callback: CheckCallback,
): void {
  const result = this.validateExemptionCodeCompatibility(context, code);
  // Must be set before the box is shown. A passed check carries no box, hence the condition.
  if (result.invalidMsgBoxInfo) result.invalidMsgBoxInfo.messageBoxIcon = MessageBoxIcon.Error;
  if (result.success) callback(true);
  else result.showInvalidMsgBox(callback);
}

/** The AMO support's own ALD period may miss the reference date, which a coverage of the card can still hold. */
export function isAldCoverage(this: Prescription): boolean {
  // The support's period is enough by itself. The card is asked just where its coverage is in use,
  // so a card that is known but not used doesn't answer.
  if (this.AmoSupport?.isAldBeneficiaryPeriod(this.getAmoRightsReferenceDate())) return true;
  return this.isVitaleCoverageUsed() && (findVitaleCoverage(this)?.isAldCoverage() ?? false);
}

export function isAldCoverageForced(this: Prescription): boolean {
  return this.AldForcing;
}

/** Without the reset, the acts keep their answers. */
export function setPrescriptionAld(this: Prescription, isAld: boolean, isResetAllowed: boolean): void {
  this.PrescriptionAld = isAld;
  // So that the question can come again, should the prescription stop being related to the ALD.
  if (isAld) this.PrescriptionAldAsked = false;
  // Turning the ALD on resets nothing. Turning it off with the reset allowed clears the answers of
  // the acts and the forcing, as both rested on the ALD that is now denied.
  if (isAld || !isResetAllowed) return;
  this.resetCaresAldAsking();
  this.resetAldForcing();
}

/** Offers to force the ALD that the patient's rights don't show; not against the data of the rights service. */
export function getAldForcingMessageBoxInfo(this: Prescription, callback: DialogResultCallback): MessageBoxInfo {
  // Names the source of the rights in the message, and also decides whether forcing is offered.
  const type = usableDocumentType(this);
  const isFromADRi = type === AmoRightsDocumentType.VitaleADRi;
  let message =
    "Vous avez indiqué que la <strong>prescription</strong> est <strong>en rapport avec le protocole ALD</strong>, " +
    `mais <strong>${AmoRightsDocumentTypeHelper.toShortText(type, true, true)}</strong> n'indique <strong>pas de prise en charge pour ce protocole</strong>.`;
  // The card can be the source without a Vitale secure type, as in degraded mode with
  // UseVitaleCoverage; the advice to update it is left out then.
  if (type === AmoRightsDocumentType.VitaleCard && this.isVitaleSecureType()) {
    message += "\nInvitez le Patient à mettre à jour sa carte Vitale.";
  }
  if (isFromADRi) {
    message +=
      "\n\n<strong>Pour forcer</strong> cette prise en charge, vous devez <strong>ignorer</strong> les données de <strong>ce service</strong> depuis l'onglet « <strong>AMO</strong> ».";
  }
  // Yes stands for forcing and is missing for the rights service, where the user must first ignore
  // its data. The callback therefore gets No or Cancel in that case.
  const buttons = [
    ...(isFromADRi ? [] : [textButton("Forcer la prise en charge ALD", DialogResult.Yes, "check", true)]),
    textButton("Poursuivre, je vérifierai avant d'enregistrer la facture", DialogResult.No, "todo", true),
    textButton("Arrêter", DialogResult.Cancel, "close", false),
  ];
  const title = "Absence de prise en charge ALD";
  return new MessageBoxInfo(message, title, buttons, MessageBoxIcon.Warning, callback, MessageBoxDefaultButton.Button2);
}

/** A birth at another date than planned moves the end of the card's maternity coverage. */
export function getVitaleCardAndADRiMaternityCoverage(this: Prescription): VitaleCoverage | null {
  // Null leaves the card's own dates in force. With a coverage that ends on 29 February and an
  // entered end of 10 March, a prescription of 1 March still finds the maternity.
  const endDate = this.AmoSupport?.ChildBirthAtOtherDate ? this.AmoSupport.MaternityRiskEndDate : null;
  const coverage = findVitaleCoverage(this, endDate);
  // The lookup gives whichever coverage holds on the day, so one of another kind must be turned
  // into null.
  return coverage?.isMaternityCoverage() ? coverage : null;
}

export function isMaternityCoverage(this: Prescription): boolean {
  // Once the card's coverage is in use it decides alone, and the entered text is not consulted.
  if (this.isVitaleCoverageUsed()) return this.getVitaleCardAndADRiMaternityCoverage() !== null;
  const support = this.AmoSupport;
  if (!support?.isMaternityCoverageText()) return false;
  // The text suffices for a birth as planned. For another date the end must be entered and the
  // reference date must lie in the period; a missing end gives false.
  if (!support.ChildBirthAtOtherDate) return true;
  return (
    !Dates.isNullOrEmpty(support.MaternityRiskEndDate) && support.isMaternityPeriod(this.getAmoRightsReferenceDate())
  );
}

/** The rate that the patient's coverage gives by itself, whatever the acts. */
export function getCoverageAmoRatesInfos(this: Prescription, context: TreatmentEditingContext): AmoRateInfos | null {
  const { specialityCode } = globals.KelmConfig;
  // With a Vitale secure type the rate comes from the card's coverage code, otherwise from the
  // text and regime of the AMO support. There is no fallback from the first to the second.
  if (this.isVitaleSecureType()) {
    const code = this.getVitaleCardAndADRi()?.VitaleBeneficiary?.getCoverageCode(this.getAmoRightsReferenceDate());
    // The loose comparison catches both null and the undefined that a missing card or beneficiary
    // leaves.
    return code == null ? null : engine.SchemaST.getAmoRateInfosForCoverage(context, code, specialityCode);
  }
  const text = this.AmoSupport?.AmoCoverageText;
  // An unknown regime counts as the general one here, whereas the exemption check below takes it
  // for the SNCF's.
  const regimeCode = this.getRegimeCode() ?? RegimeCode.General;
  // An empty text gives null just like a missing one.
  return text ? engine.SchemaST.getAmoRateInfosForCoverage(context, text, specialityCode, regimeCode) : null;
}

/** The SNCF's regime pays more for what its own medical service prescribes. */
export function isAskingSncfPrescriberCoverage(this: Prescription): boolean {
  // With a Vitale secure type, a card without a coverage on the day answers false, whatever the
  // AMO support says.
  if (this.isVitaleSecureType()) return findVitaleCoverage(this)?.isAskingForSncfPrescriber() ?? false;
  return this.AmoSupport?.isAskingForSncfPrescriber() ?? false;
}

export function isSncfPrescriberCoverageAskRequired(this: Prescription): boolean {
  // A null secure type counts as None, so the question doesn't come up before a secure type is
  // chosen.
  return (this.SecureType ?? SecureType.None) !== SecureType.None && this.isAskingSncfPrescriberCoverage();
}

/**
 * Finds the card's coverage at the AMO reference date. A missing card, beneficiary or coverage
 * gives null. The optional end date replaces that of a maternity, and callers interested in other
 * coverages leave it out.
 */
function findVitaleCoverage(prescription: Prescription, maternityEndDate?: Date | null): VitaleCoverage | null {
  const beneficiary = prescription.getVitaleCardAndADRi()?.VitaleBeneficiary;
  return beneficiary?.getVitaleCoverage(prescription.getAmoRightsReferenceDate(), maternityEndDate) ?? null;
}

/**
 * The order is the priority: usable data of the rights service comes before the card, and the card
 * before the support. None is left when there is no usable support.
 */
function usableDocumentType(prescription: Prescription): AmoRightsDocumentType {
  if (prescription.isAmoSupportFromADRiUsable()) return AmoRightsDocumentType.VitaleADRi;
  if (prescription.isVitaleCoverageUsed()) return AmoRightsDocumentType.VitaleCard;
  return prescription.getUsableAmoSupport()?.AmoRightsDocumentType ?? AmoRightsDocumentType.None;
}

/**
 * Gives for example « 5 - Exonéré ».
 */
const nameExemption = (code: ExemptionCode) => `« ${code} - ${ExemptionCodeHelper.toText(code)} »`;

/**
 * Returns the reason for a refusal as the end of a sentence, or null if the code may be used.
 */
function findExemptionRefusal(
  prescription: Prescription,
  context: TreatmentEditingContext,
  code: ExemptionCode,
): string | null {
  const { Sncf } = RegimeCode;
  // Defaulting to the SNCF lets an unknown regime pass: 01 is refused, 04 and null are accepted.
  if (code === ExemptionCode.Specific && (prescription.getRegimeCode() ?? Sncf) !== Sncf) {
    return `n'est autorisée que pour les patients affiliés au régime « ${Sncf} - ${RegimeCodeHelper.toText(Sncf)} »`;
  }
  // The rate matters for this code alone, so others skip the lookup. Their null leaves through the
  // next line, as does a coverage without a rate.
  const rate = code === ExemptionCode.Particular ? prescription.getCoverageAmoRatesInfos(context) : null;
  if (rate?.exemptionCode !== ExemptionCode.Excempted) return null;
  return `n'est pas autorisée car le patient bénéficie déjà d'une prise en charge à ${rate.amoRate} % avec un code d'exonération ${nameExemption(rate.exemptionCode)}`;
}
