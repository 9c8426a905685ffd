import type { AmcFormula } from "../../amc/formulas/AmcFormula.js";

/**
 * The first line's formulas whose code the STS offer for the other lines too, once for each match; null where there
 * are none. A line for which nothing is offered has no say.
 */
export function findCommonFormulas(offersByLine: readonly (AmcFormula[] | null)[]): AmcFormula[] | null {
  const [firstOffers = [], ...others] = offersByLine.filter((offers) => offers != null);
  const keepShared = (common: AmcFormula[], offers: AmcFormula[]) =>
    common.flatMap((formula) => offers.filter(({ Code }) => Code === formula.Code).map(() => formula));
  const common = others.reduce(keepShared, firstOffers);
  return common.length ? common : null;
}
