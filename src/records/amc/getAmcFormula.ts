/*
 * Looks up the first formula bearing a code; no code or no match gives null.
 */
import type { AmcFormula } from "./formulas/AmcFormula.js";

export const getAmcFormula = (
  amcFormulas: readonly AmcFormula[],
  code: string | null | undefined,
): AmcFormula | null => (code == null ? null : (amcFormulas.find(({ Code }) => Code === code) ?? null));
