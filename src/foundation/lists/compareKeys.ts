import type { ComparerResult } from "../../codes/runtime/ComparerResult.js";
import { type Comparable, comparer } from "../objects/comparer.js";

/**
 * Orders by several criteria, each of which counts only where those before it are equal:
 * `orderBy(lines, (line) => [line.RdvDate, line.LineNumber], compareKeys)`.
 */
export function compareKeys(first: readonly Comparable[], second: readonly Comparable[]): ComparerResult {
  for (const [i, key] of first.entries()) {
    const result = comparer(key, second[i]);
    if (result !== 0) return result;
  }
  return 0;
}
