import { identifyAsNew } from "../../core/identifyAsNew.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

/** Makes a complementary, with its formula, a record of its own, which the server will create. Both share the `Id`. */
export function identifySupportAsNew(support: AmcSupportBase): void {
  identifyAsNew(support);
  const { AmcSupportFormula: formula } = support;
  if (formula) support.AmcSupportFormulaId = identifyAsNew(formula, support.Id);
}
