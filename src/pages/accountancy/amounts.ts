import { sum } from "../../foundation/lists/ordering.js";
import { round } from "../../foundation/texts/amounts.js";

/** Adding 0 turns the −0 that rounding can give into 0. */
export const roundAmount = (amount: number): number => round(amount, 2) + 0;

/** A missing amount counts as 0, and 0 doesn't become −0. */
export const negate = (amount: number | null | undefined): number => 0 - (amount ?? 0);

/** The sum to the cent; a missing amount counts as 0. */
export const totalOf = <T>(items: readonly T[], amountOf: (item: T) => number | null): number =>
  roundAmount(sum(items, amountOf));
