/*
 * Puts a prescription through a table of act names, each with a rule. If a listed act is present,
 * acts of another name are refused first; after that, an act that must be paid in full is refused
 * when the prescription's coverage isn't complete. The rule supplies the wording of the first
 * refusal and decides for which treatments the second applies.
 */
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { firstCharDown } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { NgapNamesNurseHelper as names } from "../../../rules/ngap/tables/NgapNamesNurseHelper.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { failure, firstFailure } from "../../../services/popups/inputsValidation.js";
import { getDesignation, getPrescribedActs, type PrescribedAct } from "./prescribedActs.js";

interface SingleActRule {
  /** `subject` names the act with its designation. */
  refuseOtherActs(name: string, subject: string): InputsValidationResult;
  /**
   * Whether a coverage below 100% is refused for an act of this treatment.
   */
  needsFullRate(treatment: Treatment): boolean;
}

const incompatible: SingleActRule = {
  refuseOtherActs: (name, subject) =>
    failure(
      "Prescription",
      `L'acte ${subject} est <strong>incompatible</strong> avec d'<strong>autres actes</strong> dans une <strong>même prescription</strong>.` +
        "<br/><br/><strong>Saisissez</strong> ces <strong>autres actes</strong> dans une <strong>autre prescription</strong>.",
      `Acte ${name} incompatible avec d'autres actes`,
    ),
  // Ignores the treatment: these acts need the full rate wherever they take place.
  needsFullRate: () => true,
};

const notCumulable: SingleActRule = {
  refuseOtherActs: (name, subject) =>
    failure(
      "Prescription",
      `L'acte ${subject} n'est <strong>pas cumulable</strong> avec d'<strong>autres actes</strong> lors d'un <strong>même passage ou</strong> dans une <strong>même prescription</strong>.` +
        `<br/><br/>Vous devez <strong>choisir</strong> entre saisir l'acte <strong>${name} ou</strong> saisir <strong>les autres actes</strong>.`,
      `Acte ${name} non cumulable avec d'autres actes`,
    ),
  // The act and its kilometres are paid in full anyway; its flat travel allowance isn't.
  needsFullRate: (treatment) => treatment.isIfdCodeRequired(),
};

/**
 * The order decides which act is named when several are present: PINJ19 entered before INJ19 is
 * still reported as INJ19, whose row comes first.
 */
const singleActs: readonly (readonly [name: string, rule: SingleActRule])[] = [
  [names.TC19, incompatible],
  [names.VDSI19, incompatible],
  [names.VAC19, notCumulable],
  [names.INJ19, notCumulable],
  [names.PINJ19, notCumulable],
  [names.PINJI19, notCumulable],
];

/** A Covid-19 act has its prescription to itself, and the AMO pays it in full. */
export function validateSingleActs(
  prescription: Prescription,
  context: TreatmentEditingContext,
): InputsValidationResult {
  const acts = getPrescribedActs(prescription);
  // Null means that the row has nothing to object to, either because its act is absent or because
  // both conditions hold.
  const check = (name: string, rule: SingleActRule) => {
    const act = acts.find(({ care }) => care.ngapName === name);
    if (!act) return null;
    // Names are compared, not entries, so the same act entered twice gets past this line. Beyond
    // it, the acts all bear this name, which is why the search below doesn't test the name again.
    if (acts.some(({ care }) => care.ngapName !== name)) return rule.refuseOtherActs(name, describe(act));
    // An act related to the ALD is passed over. One exposed act is enough to refuse, and it may be
    // another entry than the first one found above.
    const exposed = acts.find(({ care, treatment }) => !care.AldRelated && rule.needsFullRate(treatment));
    return exposed && !isCoveredInFull(prescription, context) ? refuseRate(exposed) : null;
  };
  // Each row is wrapped in a function, so its check runs when firstFailure calls it and not while
  // the list is built.
  return firstFailure(...singleActs.map((row) => () => check(...row)));
}

/**
 * One condition is enough. A risk other than Disease, such as Maternity, settles the matter
 * without looking at the rate. When no rate can be determined, undefined isn't 100, so the
 * coverage doesn't count as full on that ground.
 */
const isCoveredInFull = (prescription: Prescription, context: TreatmentEditingContext): boolean =>
  prescription.RiskType !== RiskType.Disease ||
  prescription.SpecificExemptionCode === ExemptionCode.Particular ||
  prescription.getCoverageAmoRatesInfos(context)?.amoRate === 100 ||
  prescription.isAmeB();

const refuseRate = (act: PrescribedAct): InputsValidationResult =>
  failure(
    "Prescription",
    `La sécurité sociale prend en charge <strong>à 100%</strong> l'acte ${describe(act)}.` +
      "<br/><br/>Si le patient n'est pas déjà pris en charge à 100%, sélectionnez une prise en charge <strong>Maladie / Soins particuliers exonérés</strong>.",
    `Prise en charge incorrecte pour ${act.care.ngapName}`,
  );

/**
 * The designation is escaped because it goes into a message with markup, whereas the strong tags
 * around the name must stay.
 */
const describe = (act: PrescribedAct): string =>
  `<strong>${act.care.ngapName}</strong> ${escapeText(getNgapDescriptionWithPreposition(getDesignation(act)))}`;

/** "d'injection…", "de test…". */
function getNgapDescriptionWithPreposition(designation: string): string {
  // The first letter is lowered before the test, which lists small letters only: "Injection du
  // vaccin" becomes "d'injection du vaccin", and "Test" becomes "de test".
  const text = firstCharDown(designation);
  return /^[aeiouy]/.test(text) ? `d'${text}` : `de ${text}`;
}
