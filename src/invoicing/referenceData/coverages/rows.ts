import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoRateGettingContext } from "../AmoRateGettingContext.js";
import { CoverageRate } from "./CoverageRate.js";

/** What decides which coverages a patient can have. */
export interface Situation {
  readonly regimeCode: string;
  readonly localPlan: boolean;
  readonly ald: boolean;
}

/** As a support holds them, which may not know them yet. */
export type SituationArguments = [
  regimeCode: string | null | undefined,
  localPlanBeneficiary: boolean | null | undefined,
  aldBeneficiary: boolean | null | undefined,
];

export interface RatedRow {
  readonly row: AmoCoverage;
  readonly rate: CoverageRate;
}

export const toSituation = (...[regimeCode, localPlan, ald]: SituationArguments): Situation => ({
  regimeCode: regimeCode || RegimeCode.General,
  localPlan: localPlan ?? false,
  ald: ald ?? false,
});

/** Rows without a text only serve the codes of Vitale cards. */
export const getRegimeRows = (context: AmoRateGettingContext, regimeCode: string): AmoCoverage[] =>
  context.amoCoverages.filter((row) => row.CoverageText && row.isCoverageForRegimeCode(regimeCode));

export function getSituationRows(context: AmoRateGettingContext, situation: Situation): AmoCoverage[] {
  const rows = getRegimeRows(context, situation.regimeCode).filter(
    (row) => AmoCoverage.isAldBeneficiary(row.CoverageText) === situation.ald,
  );
  if (!rows.some((row) => AmoCoverage.isLocalPlan(row.CoverageText))) return rows;
  // The full rate and the FSV have one text, in and out of Alsace-Moselle.
  return rows.filter(
    ({ CoverageText: text }) =>
      AmoCoverage.isLocalPlan(text) === situation.localPlan ||
      AmoCoverage.isMaxRateExceptForAld(text) ||
      AmoCoverage.isFsvExemption(text),
  );
}

/** Leaves out the rows that have no rate. */
export const rateRows = (
  context: AmoRateGettingContext,
  rows: readonly AmoCoverage[],
  situation: Situation,
): RatedRow[] =>
  rows.flatMap((row) => {
    const rate = CoverageRate.find(context, row.CoverageText, situation.regimeCode, situation.localPlan);
    return rate ? [{ row, rate }] : [];
  });
