import { round } from "../../../foundation/texts/amounts.js";
import type { InvoiceItem } from "../line/InvoiceItem.js";

/** The amounts of a line before its AMO part changes. */
export type Shares = Pick<InvoiceItem, "TotalAmount" | "ReimbursableBasis" | "TotalAmo" | "TotalAmc">;

/**
 * The AMC part that goes with an AMO amount that the user typed. One that covered all the rest, or the rest of the
 * basis (the ticket modérateur), still does; any other only shrinks to fit.
 */
export function followAmoAmount({ TotalAmount, ReimbursableBasis, TotalAmo, TotalAmc }: Shares, amo: number): number {
  const covered = [TotalAmount, ReimbursableBasis].find((ceiling) => round(ceiling - TotalAmo, 2) === TotalAmc);
  return round(Math.max(covered === undefined ? Math.min(TotalAmc, TotalAmount - amo) : covered - amo, 0), 2);
}
