import type { ComparerResult } from "../../codes/runtime/ComparerResult.js";

/** The values that have an order of their own. */
export type Comparable = string | number | boolean | Date | null | undefined;

/** Missing values come first, dates go by instant, false precedes true, and texts go by character code ("B", "a", "é"). */
export function comparer<T extends Comparable>(first: T, second: T): ComparerResult {
  // The platform compares numbers faster where it never meets a text, and dates far faster by their instants.
  if (typeof first === "number" && typeof second === "number") return first < second ? -1 : first > second ? 1 : 0;
  if (first == null) return second == null ? 0 : -1;
  if (second == null) return 1;
  if (typeof first === "object" && typeof second === "object") return comparer(first.getTime(), second.getTime());
  return first < second ? -1 : first > second ? 1 : 0;
}

/** Dates are the same at the same instant, a number is the same as its text, and null the same as undefined. */
export function isSameValue(first: unknown, second: unknown): boolean {
  if (first instanceof Date && second instanceof Date) return first.getTime() === second.getTime();
  // biome-ignore lint/suspicious/noDoubleEquals: identifiers come as numbers from some sources and as texts from others.
  return first == second;
}
