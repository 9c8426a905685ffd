/*
 * Replaces a patient's coverage text when it no longer agrees with their ALD or local plan. Rows
 * are first narrowed to those that fit the new situation and keep the other facts of the old text,
 * then rated, then matched by exemption and rate. An ambiguous result gives "" rather than a
 * guess.
 */
import { AmoRate, AmoRateHelper } from "../../../codes/amo/AmoRate.js";
import { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoRateGettingContext } from "../AmoRateGettingContext.js";
import { CoverageRate } from "./CoverageRate.js";
import { getSituationRows, type RatedRow, rateRows, type Situation, toSituation } from "./rows.js";

/** The text that takes the place of a patient's coverage when their ALD or local plan changes; "" where none does. */
export function getUpdatedAmoCoverageText(
  this: AmoRateGettingContext,
  currentText: string,
  regimeCode: string | null | undefined,
  localPlanBeneficiary: boolean | null | undefined,
  aldBeneficiary: boolean | null | undefined,
  amoCoverages?: readonly AmoCoverage[] | null,
): string {
  const situation = toSituation(regimeCode, localPlanBeneficiary, aldBeneficiary);
  const isUpToDate =
    AmoCoverage.isLocalPlan(currentText) === situation.localPlan &&
    AmoCoverage.isAldBeneficiary(currentText) === situation.ald;
  // The text is returned as it stands, without checking that the table still holds it.
  if (isUpToDate) return currentText;

  // The patient's new plan is left out on purpose of this call, so that the rate describes the old
  // coverage and not the new situation.
  const current = CoverageRate.find(this, currentText, situation.regimeCode);
  if (!current) return "";
  // A list that is passed in replaces the context's rows even when it is empty, and the result is
  // then "".
  const rows = (amoCoverages ?? getSituationRows(this, situation)).filter((row) =>
    isOfSameKind(row.CoverageText, currentText, situation),
  );
  return chooseEquivalent(rateRows(this, rows, situation), current, situation)?.CoverageText ?? "";
}

/**
 * A change of ALD or plan must not alter these, so old and new text have to agree on each.
 */
const unchangedFacts = [
  AmoCoverage.isMaternity,
  AmoCoverage.isAskingForSncfPrescriber,
  AmoCoverage.isMaxRateExceptForAld,
];

function isOfSameKind(text: string, currentText: string, { localPlan, ald }: Situation): boolean {
  // The plan doesn't matter to a text already at the highest rate, and an FSV text is accepted for
  // a local plan patient although it may not name the plan.
  const suitsPlan =
    AmoCoverage.isMaxRateExceptForAld(currentText) ||
    AmoCoverage.isLocalPlan(text) === localPlan ||
    (localPlan && AmoCoverage.isFsvExemption(text));
  return (
    suitsPlan &&
    AmoCoverage.isAldBeneficiary(text) === ald &&
    unchangedFacts.every((holds) => holds(text) === holds(currentText))
  );
}

function chooseEquivalent(rows: readonly RatedRow[], current: CoverageRate, situation: Situation): AmoCoverage | null {
  // A patient who leaves the local plan can't keep its rate, so rows at that rate are removed
  // before the choice.
  const losesLocalRate = current.amoRate === AmoRate.LocalPlan && !situation.localPlan;
  const allowed = rows.filter(({ rate }) => !losesLocalRate || rate.amoRate !== AmoRate.LocalPlan);
  const candidates = distinct(withSameExemption(allowed, current.exemptionCode), ({ rate }) => rate.amoRate);
  // A single remaining rate is taken even if it differs from the old one; the wanted rate only
  // decides between several.
  if (candidates.length <= 1) return candidates[0]?.row ?? null;
  // With rows at 60 and 100, an old rate of 60 picks the first. After the loss of the local rate,
  // the regime's base rate is sought instead.
  const wantedRate =
    losesLocalRate && current.localPlan ? AmoRateHelper.getDefaultAmoBaseRate(situation.regimeCode) : current.amoRate;
  return candidates.find(({ rate }) => rate.amoRate === wantedRate)?.row ?? null;
}

/** Not every situation has an FSV row; the one without exemption then serves. */
function withSameExemption(rows: readonly RatedRow[], exemptionCode: string): RatedRow[] {
  const found = rows.filter(({ rate }) => rate.exemptionCode === exemptionCode);
  // The second search asks for no exemption, which can't fall back again, so the recursion ends
  // after one step.
  return found.length || exemptionCode !== ExemptionCode.Fsv
    ? found
    : withSameExemption(rows, ExemptionCode.NoExemption);
}
