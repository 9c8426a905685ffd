import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";

/** The amounts of a line before its AMO part changes. */
export type Shares = ReturnType<typeof copyShares>;

/** What a line had before the first of the AMO parts that were typed one after another. */
export interface SharesBeforeAmoEdit {
  readonly amo: number;
  readonly amc: number;
  readonly isAmcTyped: boolean;
}

export function copyShares({ TotalAmount, ReimbursableBasis, TotalAmo, TotalAmc, sharesBeforeAmoEdit }: InvoiceItem) {
  return { TotalAmount, ReimbursableBasis, TotalAmo, TotalAmc, sharesBeforeAmoEdit };
}

/** What an AMC part may fill up to: the fees, or the basis, whose rest is the ticket modérateur. */
type Ceiling = "TotalAmount" | "ReimbursableBasis";

const restOf = (shares: Shares, ceiling: Ceiling) => round(shares[ceiling] - shares.TotalAmo, 2);

/** An AMC part that covered all that the AMO left of one of the ceilings still does; any other only shrinks to fit. */
export function followAmoAmount(before: Shares, after: Shares, ceilings: readonly Ceiling[]): number {
  const covered = ceilings.find((ceiling) => restOf(before, ceiling) === before.TotalAmc);
  return covered ? restOf(after, covered) : Math.min(after.TotalAmc, restOf(after, "TotalAmount"));
}

/** The AMC part that goes with an AMO amount that the user typed. Typing the former amount back undoes it. */
export function followTypedAmoAmount(shares: Shares, amo: number): number {
  const former = shares.sharesBeforeAmoEdit;
  if (former?.amo === amo) return former.amc;
  const amc = followAmoAmount(shares, { ...shares, TotalAmo: amo }, ["TotalAmount", "ReimbursableBasis"]);
  return round(Math.max(amc, 0), 2);
}
