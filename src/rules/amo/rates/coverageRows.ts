/*
 * Finds the one row of the coverage table that fits an act. rowsOfText or rowsOfCode first keeps
 * the rows of the coverage that are open to the professional's speciality. criteriaOf then turns
 * the act into ordered tests, and narrow walks through them, stepping back when a choice leads
 * nowhere. An unknown coverage and a known one without a fitting row fail with different messages.
 * getAmoCoverageForHadSSiad goes round all this and searches the table directly.
 */
import { AmoCoverageText } from "../../../codes/amo/AmoCoverageText.js";
import { Response, SearchInList } from "../../../codes/amo/AmoRateSearch.js";
import { singleOrDefault } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoCoverageObject } from "../../../records/amo/coverages/AmoCoverageObject.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "../../../records/ruleFailures/CdcSvRulePrescriptionException.js";
import { CdcSvRulePatientException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import type { CoverageInfos } from "./CoverageInfos.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";
import { toCoverageDigits, toListCode, toTextRegimeCode } from "./tableCodes.js";

type RowTest = (row: AmoCoverage) => boolean;

/** The tests to try for one column of the table, the most specific first. */
type Criterion = readonly RowTest[];

/** The one row of the coverage that answers best to the act, its prescriber and its allowance. */
export function getAmoCoverage(this: InvoiceItemInfos): AmoCoverage {
  const coverage = required(this, "currentCoverageInfos");
  // Both functions return at least one row or throw. criteriaOf relies on that, because Math.max
  // over an empty list would give -Infinity as the accident answer.
  const candidates = coverage.isCoverageText() ? rowsOfText(this, coverage) : rowsOfCode(this, coverage);
  const row = narrow(candidates, criteriaOf(this, coverage, candidates));
  if (row) return row;

  // Rows exist for this coverage, but none passes a test in every column.
  const [name, advice] = coverage.isCoverageText()
    ? [
        `libellé de couverture « ${escapeText(coverage.getOriginalCoverageText())} »`,
        "Veuillez sélectionner un autre libellé de couverture.",
      ]
    : [
        `code couverture ${toCoverageDigits(coverage.getOriginalCoverageCode())}`,
        "Veuillez relire la carte Vitale ou établisser la facture en mode dégradé.",
      ];
  const message = `La table des couvertures ne permet pas de déterminer le taux AMO correspondant au ${name}\n\n${advice}.`;
  throw CdcSvRuleExceptionBuilder.build(CdcSvRulePrescriptionException, this.circumstances.invoice, null, message);
}

/** A HAD or SSIAD pays every act in full. */
export function getAmoCoverageForHadSSiad(this: InvoiceItemInfos): AmoCoverage | null {
  const isFullCover: RowTest = ({ CoverageText, SpecialityList }) =>
    CoverageText === AmoCoverageText.CentPercentsAllPrestations &&
    SpecialityList.includes(String(this.hpSpecialityCode));
  // Takes the first match, so several matching rows are no error here, unlike in narrow. Null is
  // left for the caller to report.
  return this.context.amoCoverages.find(isFullCover) ?? null;
}

const rowsOfSpeciality = ({ context, hpSpecialityCode }: InvoiceItemInfos, test: RowTest) =>
  context.amoCoverages.filter((row) => test(row) && row.isCoverageForSpecialityCode(hpSpecialityCode));

function rowsOfText(infos: InvoiceItemInfos, coverage: CoverageInfos): AmoCoverage[] {
  const text = coverage.getOriginalCoverageText();
  // A text can be shared by several regimes, so its rows are also filtered by regime.
  const regimeCode = toTextRegimeCode(infos.amoRegimeCode);
  const rows = rowsOfSpeciality(infos, (row) => row.CoverageText === text && row.isCoverageForRegimeCode(regimeCode));
  if (rows.length) return rows;
  const message =
    `Le traitement du libellé de couverture sélectionné <strong>${escapeText(text)}</strong> n'est pas ou plus possible pour la spécialité <strong>${toListCode(infos.hpSpecialityCode)}</strong> et le régime <strong>${escapeText(regimeCode)}</strong>.` +
    "<br/><br/>Ce code est peut-être dépassé. Veuillez sélectionner un autre libellé de couverture.";
  throw CdcSvRuleExceptionBuilder.build(CdcSvRulePrescriptionException, infos.circumstances.invoice, null, message);
}

/** A code holds its regime. */
function rowsOfCode(infos: InvoiceItemInfos, coverage: CoverageInfos): AmoCoverage[] {
  // Rows are matched on the situation code and not on the whole original code, so codes that share
  // a situation share their rows.
  const situation = coverage.getSituationCode();
  const rows = rowsOfSpeciality(infos, (row) => row.CoverageCode === situation);
  if (rows.length) return rows;
  const message =
    `Le traitement du code couverture <strong>${toCoverageDigits(situation)}</strong> lu sur la carte Vitale n'est pas ou plus possible pour la spécialité <strong>${toListCode(infos.hpSpecialityCode)}</strong>.` +
    "<br/><br/>Ce code est peut-être dépassé. Veuillez relire la carte Vitale.";
  throw CdcSvRuleExceptionBuilder.build(CdcSvRulePatientException, infos.circumstances.invoice, null, message);
}

/** In the order of their weight. */
function criteriaOf(infos: InvoiceItemInfos, coverage: CoverageInfos, candidates: readonly AmoCoverage[]): Criterion[] {
  const { amoCoverageSpecialities, amoCoverageAllowances } = infos.context;
  // The pairs must hold their allowance codes in capitals to match, since only the act's side is
  // converted.
  const allowanceCode = infos.allowanceCode.toUpperCase();
  // Where no row is meant for an accident, those for other care apply to it too.
  const accident = Math.min(toResponse(infos.avpRelated), Math.max(...candidates.map((row) => row.AccidentResponse)));
  // An earlier column outweighs all later ones: a row that answers exactly on the ALD is tried
  // before one that ignores it, however well the latter fits the prescriber. The capped accident
  // answer needs the Response values to rise from Ignore through No to Yes.
  return [
    answering("AldResponse", coverage.getAldResponseToTreat(infos.aldRelated)),
    answering("AccidentResponse", accident),
    answering("PrescriberResponse", toResponse(infos.prescriberCertified || infos.prescriberSNCF)),
    listedIn(
      "PrescriberType",
      amoCoverageSpecialities.filter((pair) => pair.SpecialityCode === infos.prescriberSpecialityCode),
    ),
    listedIn(
      "AllowanceType",
      amoCoverageAllowances.filter((pair) => pair.AllowanceCode === allowanceCode),
    ),
  ];
}

const toResponse = (isSo: boolean) => (isSo ? Response.Yes : Response.No);

function answering(column: "AldResponse" | "AccidentResponse" | "PrescriberResponse", answer: Response): Criterion {
  // An exact answer is tried before a row that ignores the column. If the act's answer is itself
  // Ignore, rows that demand Yes or No are ruled out.
  const answers = answer > Response.Ignore ? [answer, Response.Ignore] : [Response.Ignore];
  return answers.map((wanted) => (row) => row[column] === wanted);
}

function listedIn(column: "PrescriberType" | "AllowanceType", pairs: readonly AmoCoverageObject[]): Criterion {
  // The pairs are already limited to the act's prescriber speciality or allowance. With no pair
  // left, no row is listed, so rows marked Yes fail and those marked No pass.
  const isListed: RowTest = (row) => pairs.some((pair) => pair.CoverageCode === row.CoverageCode);
  return [
    (row) => row[column] === SearchInList.Yes && isListed(row),
    (row) => row[column] === SearchInList.No && !isListed(row),
    (row) => row[column] === SearchInList.Ignore,
  ];
}

/** Two rows that answer alike are an error of the table, and throw. */
function narrow(rows: readonly AmoCoverage[], [criterion, ...lesser]: readonly Criterion[]): AmoCoverage | null {
  // With all columns treated, exactly one row should remain; an empty list gives null at once.
  if (!criterion || !rows.length) return singleOrDefault(rows, null);
  // A test that keeps some rows may still fail on a later column. Say row A matches the ALD
  // exactly but wants a listed prescriber that the act lacks, while row B ignores the ALD and fits
  // the rest. The first test keeps A and ends in null, then the second finds B.
  for (const test of criterion) {
    const row = narrow(rows.filter(test), lesser);
    if (row) return row;
  }
  // Null sends the calling level on to its next test; at the top level it means that no row fits.
  return null;
}
