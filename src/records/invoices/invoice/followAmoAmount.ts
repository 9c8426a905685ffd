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

/**
 * The AMC part that goes with an AMO amount that the user typed. One that covered all the rest, or the rest of the
 * basis (the ticket modérateur), still does; any other only shrinks to fit. Typing the former amount back undoes it.
 */
export function followAmoAmount(shares: Shares, amo: number): number {
  const { TotalAmount, ReimbursableBasis, TotalAmo, TotalAmc, sharesBeforeAmoEdit: former } = shares;
  if (former?.amo === amo) return former.amc;
  const covered = [TotalAmount, ReimbursableBasis].find((ceiling) => round(ceiling - TotalAmo, 2) === TotalAmc);
  return round(Math.max(covered === undefined ? Math.min(TotalAmc, TotalAmount - amo) : covered - amo, 0), 2);
}
