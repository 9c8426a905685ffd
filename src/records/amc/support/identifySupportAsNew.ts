import { identifyAsNew } from "../../core/identifyAsNew.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

/** Makes a complementary, with its formula, a record of its own, which the server will create. */
export function identifySupportAsNew(support: AmcSupportBase): void {
  identifyAsNew(support);
  if (support.AmcSupportFormula) support.AmcSupportFormulaId = identifyAsNew(support.AmcSupportFormula);
}
