/*
 * Stops the run when the AMO coverage table has no row for the coverage in use.
 * assertCoverageKnowed builds a key and skips the search if the context already holds it;
 * otherwise findProblem looks the coverage up by its text or by its situation code. A problem
 * comes back as a French title and message for the user and is thrown as an exception. Only a
 * coverage that was found is remembered, so a failing one is searched for again at the next call.
 */
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { required } from "../../../foundation/objects/required.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { globals } from "../../../shared.js";
import type { CoverageInfos } from "./CoverageInfos.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";
import { toCoverageDigits, toListCode, toTextRegimeCode } from "./tableCodes.js";

/**
 * Spread as the last arguments of the exception, so the title has to stay before the message.
 */
type Problem = readonly [title: string, message: string];

/** Every act asks, so the context remembers the coverages that it has found. */
export function assertCoverageKnowed(this: InvoiceItemInfos): void {
  // fillFromInvoice sets this flag, which turns the check on for records filled from an invoice.
  if (!this.allowCheckCoverageKnowed) return;
  const coverage = required(this, "currentCoverageInfos");
  const name = coverage.isCoverageText()
    ? coverage.getOriginalCoverageText()
    : toCoverageDigits(coverage.getOriginalCoverageCode());
  // The regime and the speciality belong to the key because a coverage may be listed for one and
  // not for another. Code 100 with regime 01 and speciality 24 gives "001000124".
  const key = name + toListCode(coverage.getAmoRegimeCode()) + toListCode(this.hpSpecialityCode);
  if (this.context.knowedCoverageKeys?.includes(key)) return;

  const problem = findProblem(this, coverage);
  if (problem) throw new CdcSvRulePrescriptionException(this.circumstances.invoice, null, ...problem);
  this.context.knowedCoverageKeys ??= [];
  this.context.knowedCoverageKeys.push(key);
}

/**
 * Null means that the coverage is known.
 */
function findProblem(infos: InvoiceItemInfos, coverage: CoverageInfos): Problem | null {
  // A text needs no card, so it is settled before asking whether the card's coverage is used.
  if (coverage.isCoverageText()) {
    const text = coverage.getOriginalCoverageText();
    const regimeCode = toTextRegimeCode(coverage.getAmoRegimeCode());
    return isListed(infos, regimeCode, (row) => row.CoverageText === text) ? null : unknownText(text, regimeCode);
  }
  // Past this point there is no text, so without the card's coverage nothing is left to look up.
  if (!infos.isVitaleCoverageUsed()) return missingCoverage(infos);
  const situation = coverage.getSituationCode();
  const isKnown = isListed(infos, coverage.getCoverageRegimeCode(), (row) => row.CoverageCode === situation);
  return isKnown ? null : unknownCode(toCoverageDigits(situation), infos.isAmoSupportFromADRi());
}

/** A HAD or SSIAD pays the professional itself, whatever the patient's regime. */
function isListed(infos: InvoiceItemInfos, regimeCode: string, isCoverage: (row: AmoCoverage) => boolean): boolean {
  // Only the regime test is dropped for this mode: the coverage and the speciality must still
  // match, and on the same row.
  const isAnyRegime = infos.circumstances.secureType === SecureType.HadSsiad;
  return infos.context.amoCoverages.some(
    (row) =>
      isCoverage(row) &&
      row.isCoverageForSpecialityCode(infos.hpSpecialityCode) &&
      (isAnyRegime || row.isCoverageForRegimeCode(regimeCode)),
  );
}

function missingCoverage({ circumstances }: InvoiceItemInfos): Problem {
  const { amoThirdPaying, amcThirdPaying, secureType } = circumstances;
  // AMO is named when both parts are paid by a third party, and the part stays empty when neither
  // is.
  const part = (amoThirdPaying && "AMO") || (amcThirdPaying && "AMC") || "";
  return [
    "Couverture AMO requise",
    `La couverture AMO doit être indiquée dans la prescription pour établir une facture en « TP ${part} » en mode « ${SecureTypeHelper.toText(secureType)} ».`,
  ];
}

/**
 * Both values are escaped because these messages can carry markup, as that of unknownCode does.
 */
const unknownText = (text: string, regimeCode: string): Problem => [
  "Libellé de couverture AMO inconnu",
  [
    `Le libellé de la couverture sélectionnée n'est pas reconnu par le système ou n'est plus valable ou ne peut être utilisé avec le régime ${escapeText(regimeCode)}.`,
    "Veuillez vérifier le régime d'affiliation indiqué dans la fiche du patient puis resélectionnez la couverture dans la prescription et éventuellement dans la fiche du patient.",
    `(Couverture : ${escapeText(text)})`,
  ].join("\n\n"),
];

function unknownCode(code: string, isFromADRi: boolean): Problem {
  // Codes from ADRi and from the card go through the same check, so the message has to say which
  // source gave this one.
  const origin = isFromADRi
    ? `retourné par <strong>${globals.KelmConfig.adriServiceNameWithArticle}</strong>`
    : "lu en carte Vitale";
  const paragraphs = [
    `Le code couverture ${code} ${origin} n'est pas reconnu par le système ou n'est plus valable.`,
    "Ce problème peut survenir si la carte Vitale a été lue avec un logiciel ou TLA agréé sous un cahier des charges SESAM-Vitale antérieur.",
    "En effet, pour certains régimes d'assurance maladie, les codes Couverture évoluent lors du passage au nouveau cahier des charges SESAM-Vitale 1.40.",
    "Pour résoudre ce problème, vous devez relire la carte Vitale du patient.",
    "En attendant, vous pouvez tenter d'établir la facture en mode « SV dégradé ».",
    `(Code Couverture : ${code})`,
  ];
  return ["Code couverture AMO inconnu", paragraphs.join("\n\n")];
}
