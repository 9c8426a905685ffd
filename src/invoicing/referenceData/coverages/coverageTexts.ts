/*
 * Finds the wording under which the coverage table files a coverage, and turns a wording into the
 * rate and exemption that a user reads. The functions run as methods of the rate context, whose
 * rows they search and through which they call one another. A card's coverage code is first
 * resolved to a rate and an exemption, then to a table text, and that text is what gets displayed.
 * A search that finds nothing yields "" and doesn't throw.
 */
import { AmoCoverageText } from "../../../codes/amo/AmoCoverageText.js";
import { AmoRate } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { orderBy } from "../../../foundation/lists/ordering.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import { engine } from "../../../shared.js";
import type { AmoRateGettingContext } from "../AmoRateGettingContext.js";
import { CoverageRate } from "./CoverageRate.js";
import { getRegimeRows, type Situation } from "./rows.js";

/**
 * What a row is compared with. The rate is that of the care outside the ALD, since the ALD is a
 * separate flag.
 */
interface Search extends Situation {
  readonly exemptionCode: string;
  readonly rateExceptAld: number;
  readonly maternity: boolean;
  readonly sncfPrescriber: boolean;
}

/** The text under which the table holds a coverage, or "". */
export function getCoverageTextFromExemptionCode(
  this: AmoRateGettingContext,
  exemptionCode: string | null | undefined,
  rateExceptAld: number,
  ald: boolean,
  regimeCode: string,
  localPlan: boolean,
  maternity: boolean,
  sncfPrescriber: boolean,
): string {
  // An empty or null exemption counts as no exemption, so it must be replaced before rows are
  // compared by exact code.
  const search = normalize({
    exemptionCode: exemptionCode || ExemptionCode.NoExemption,
    rateExceptAld,
    ald,
    regimeCode,
    localPlan,
    maternity,
    sncfPrescriber,
  });
  const rows = getRegimeRows(this, regimeCode).filter((row) => fits(row, search));
  // A rate of 0 or less is not looked up at all. When no row has the wanted rate, only texts that
  // speak of no exemption may stand in.
  const atRate = search.rateExceptAld > 0 ? rows.filter((row) => row.Rate === search.rateExceptAld) : [];
  const found = atRate.length ? atRate : rows.filter((row) => holds(row.CoverageText, AmoCoverageText.NoExemption));
  // Sorting without regard to case makes the choice independent of the order of the table when
  // several texts fit.
  return orderBy(found, (row) => row.CoverageText.toLowerCase())[0]?.CoverageText ?? "";
}

function normalize(search: Search): Search {
  // The table files an ALD under the exemption of the other care.
  if (search.exemptionCode === ExemptionCode.Ald) {
    return { ...search, ald: true, exemptionCode: ExemptionCode.NoExemption };
  }
  // At the SNCF the specific exemption stands for care paid in full, so the search drops the ALD
  // and asks for 100 %, whatever rate and ALD flag were passed in.
  const isSncfExemption = search.regimeCode === RegimeCode.Sncf && search.exemptionCode === ExemptionCode.Specific;
  return isSncfExemption ? { ...search, ald: false, rateExceptAld: AmoRate.Full } : search;
}

const holds = (text: string, words: string) => text.toLowerCase().includes(words.toLowerCase());

function fits({ CoverageText: text, ExemptionCode: exemptionCode }: AmoCoverage, search: Search): boolean {
  // Only one of two exact texts can fit here, chosen by the ALD alone; exemption, maternity and
  // prescriber aren't looked at.
  if (search.regimeCode === RegimeCode.Mines) {
    const wanted = search.ald ? "100 % si liés à une ALD XXXXX" : AmoCoverageText.CentPercentsAllPrestations;
    return text.toLowerCase() === wanted.toLowerCase();
  }
  // A text names 100 % once for the ALD, and once for the other care.
  const fullRateCount = Number(search.ald) + Number(search.rateExceptAld === AmoRate.Full);
  // With an ALD and a rate of 60 the count is 1, as in "100 % si ALD sinon 60 %"; with an ALD and
  // a rate of 100 it is 2. The count alone can't tell an ALD at 60 % from full payment without an
  // ALD, so the mention of the ALD is compared as well. A maternity text needs no further reason
  // for its rate.
  return (
    exemptionCode === search.exemptionCode &&
    text.split("100").length - 1 === fullRateCount &&
    text.includes("ALD") === search.ald &&
    AmoCoverage.isMaternity(text) === search.maternity &&
    (search.maternity || namesReasonOfRate(text, search))
  );
}

/**
 * The first reason that applies decides alone. FSV is tested before the local plan, so an FSV text
 * needn't mention the plan. Without a local plan no wording is asked for, and the rate is left to
 * narrow the rows.
 */
function namesReasonOfRate(text: string, { sncfPrescriber, exemptionCode, localPlan }: Search): boolean {
  if (sncfPrescriber) return AmoCoverage.isAskingForSncfPrescriber(text);
  if (exemptionCode === ExemptionCode.Fsv) return AmoCoverage.isFsvExemption(text);
  if (exemptionCode === ExemptionCode.Excempted) return holds(text, "toutes prestations") || holds(text, "sinon 100");
  return localPlan && exemptionCode === ExemptionCode.NoExemption ? AmoCoverage.isLocalPlan(text) : true;
}

/** The text that stands for the coverage code of a Vitale card, or "". */
export function getCoverageTextFromCoverageCode(this: AmoRateGettingContext, coverageCode: number): string {
  // Used twice, for the rate and then for the text, so that both describe the same prescriber.
  const sncfPrescriber = AmoCoverage.isAskingForSncfPrescriber(coverageCode);
  const infos = engine.SchemaST.getAmoRateInfosForCoverage(
    this,
    coverageCode,
    this.getSpecialityCode(),
    null,
    false,
    false,
    SpecialityCode.MedecineGenerale,
    sncfPrescriber,
  );
  if (!infos) return "";
  // Everything but the rate and the exemption is read from the code itself, not from the patient's
  // record.
  return this.getCoverageTextFromExemptionCode(
    infos.exemptionCode,
    infos.amoRate,
    AmoCoverage.isAldBeneficiary(coverageCode),
    AmoCoverage.getRegimeCode(coverageCode),
    AmoCoverage.isLocalPlan(coverageCode),
    AmoCoverage.isMaternity(coverageCode),
    sncfPrescriber,
  );
}

/** "<strong>60 %</strong> Non exonéré (exo <strong>0</strong>)". */
export function getAmoRateAndExemptionCodeHtmlTextFromCoverageText(
  this: AmoRateGettingContext,
  coverageText: string,
  regimeCode: string | null | undefined,
  localPlanBeneficiary: boolean | null | undefined,
  includeAldRelatedText: boolean,
  allowHtmlAttributes = true,
): string {
  // An unknown local plan counts as none.
  const rate = CoverageRate.find(this, coverageText, regimeCode, localPlanBeneficiary ?? false);
  if (!rate) return "";
  const rateText = rate.getRateText(includeAldRelatedText, allowHtmlAttributes);
  return `${rateText} (exo ${rate.getExemptionText(includeAldRelatedText, allowHtmlAttributes)})`;
}

export function getAmoRateAndExemptionCodeHtmlTextFromCoverageCode(
  this: AmoRateGettingContext,
  coverageCode: number,
  allowHtmlAttributes = true,
): string {
  // The ALD wording is always asked for here. Without markup, an ALD code at 60 % reads "100 % si
  // ALD sinon 60 % Non exonéré (exo 4 si ALD sinon 0)".
  return this.getAmoRateAndExemptionCodeHtmlTextFromCoverageText(
    this.getCoverageTextFromCoverageCode(coverageCode),
    AmoCoverage.getRegimeCode(coverageCode),
    AmoCoverage.isLocalPlan(coverageCode),
    true,
    allowHtmlAttributes,
  );
}
