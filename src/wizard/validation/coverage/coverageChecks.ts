import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { ComparerResult } from "../../../codes/runtime/ComparerResult.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { compareDateToDate } from "../../../records/prescriptions/prescription/compareDateToDate.js";
import { type Finding, failure } from "../../../services/popups/inputsValidation.js";

/** How the coverage is going to be invoiced. */
export interface CoverageUse {
  secureType: SecureType;
  isAmoThirdPaying: boolean;
  isVitaleCoverageUsed: boolean;
  /** Tells the user where to look: " dans la prescription". */
  place: string;
}

/** Without Vitale data, the coverage is the one that the user chose. */
const isChosenByHand = ({ secureType, isVitaleCoverageUsed }: CoverageUse): boolean =>
  !isVitaleCoverageUsed && (secureType === SecureType.SV_Degraded || secureType === SecureType.Paper);

export function requireChosenCoverage(data: AmoSupport, use: CoverageUse): Finding {
  // A care sheet that the patient pays in full names no rate.
  if (!isChosenByHand(use) || (use.secureType === SecureType.Paper && !use.isAmoThirdPaying)) return null;
  if (!data.Amo) return failure("amoCoverageDatas.Amo", `L'AMO n'a pas été indiquée${use.place}.`, "AMO requise");
  if (data.AmoCoverageText) return null;
  return failure(
    "amoCoverageDatas.AmoCoverageText",
    `La couverture AMO n'a pas été sélectionnée${use.place}.`,
    "Couverture AMO requise",
  );
}

export function requireRightsDocument(data: AmoSupport, { secureType, place }: CoverageUse): Finding {
  const { None } = AmoRightsDocumentType;
  if (secureType !== SecureType.SV_Degraded || (data.AmoRightsDocumentType ?? None) !== None) return null;
  return failure(
    "AmoRightsDocumentType",
    `Le type de pièce justificative des droits à une prise en charge AMO n'est pas indiquée${place}.`,
    "Type de pièce justificative AMO requis",
  );
}

export function checkAldPeriod(data: AmoSupport): Finding {
  if (!data.AldBeneficiary) return null;
  const { AldBeneficiaryBegin: begin, AldBeneficiaryEnd: end } = data;
  return compareDateToDate(
    begin,
    "AldBeneficiaryBegin",
    "de début de la couverture ALD",
    end,
    "de fin",
    ComparerResult.Smaller,
  );
}

interface Contradiction {
  holds(data: AmoSupport): boolean;
  property: string;
  /** Follows the name of the coverage. */
  problem: string;
  advice: string;
  title: string;
}

/** A flag that was never answered contradicts no text. */
const contradictions: readonly Contradiction[] = [
  {
    // The SNCF's coverages don't name the ALD.
    holds: (data) =>
      data.AldBeneficiary === true && !data.isAldCoverageText() && !/sncf/i.test(data.AmoCoverageText ?? ""),
    property: "amoSupport.AmoCoverageText",
    problem: "ne contient pas de notion d'ALD.",
    advice: "Veuillez sélectionner une couverture ayant une notion d'ALD ou décochez la couverture ALD.",
    title: "ALD absent dans la couverture AMO",
  },
  {
    holds: (data) => data.AldBeneficiary === false && data.isAldCoverageText(),
    property: "AldBeneficiary",
    problem: "contient une notion d'ALD mais la période de couverture ALD n'est pas indiquée.",
    advice:
      "Veuillez indiquer la période de couverture ALD ou sélectionnez une couverture AMO n'ayant pas de notion d'ALD.",
    title: "Période Ald non indiquée",
  },
  {
    // The local plan adds nothing to a coverage in full or to the FSV's.
    holds: (data) =>
      data.LocalPlan === true &&
      !(
        data.isLocalPlanCoverageText() ||
        data.isMaxRateCoverageTextExceptForAld() ||
        data.isFsvExemptionCoverageText()
      ),
    property: "amoSupport.AmoCoverageText",
    problem: "ne fait pas référence au « Régime local Alsace-Moselle » alors que le patient semble en bénéficier.",
    advice: "Veuillez sélectionner une couverture faisant référence à ce régime ou décochez la case correspondante.",
    title: "Régime local absent dans la couverture AMO",
  },
  {
    holds: (data) => data.LocalPlan === false && data.isLocalPlanCoverageText(),
    property: "LocalPlan",
    problem: "fait référence au « Régime local Alsace-Moselle » mais le patient ne semble pas bénéficier de ce régime.",
    advice:
      "Veuillez cocher la case indiquant que le patient bénéficie de ce régime ou sélectionnez une couverture AMO ne faisant pas référence à ce régime.",
    title: "Régime local non indiqué",
  },
];

/** A coverage chosen by hand must agree with the ALD and the local plan that were ticked beside it. */
export function checkCoverageText(data: AmoSupport, use: CoverageUse): Finding {
  const found = isChosenByHand(use) && data.AmoCoverageText && contradictions.find(({ holds }) => holds(data));
  if (!found) return null;
  const message = `La couverture AMO « ${escapeText(data.AmoCoverageText)} » ${found.problem}\n\n${found.advice}`;
  return failure(found.property, message, found.title);
}
