import type { AmoSupport } from "./AmoSupport.js";

type Support = AmoSupport | null | undefined;

/** A support whose fund isn't known yet is of no other. */
export function isOfOtherFund(first: Support, second: Support): boolean {
  const [code, other] = [first?.getAmoCode(), second?.getAmoCode()];
  return Boolean(code && other) && code !== other;
}
