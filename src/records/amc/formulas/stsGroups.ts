import { getFsvFieldValueString, getPrestationNumber } from "../../groups/formats/fsvFields.js";
import { Group3710 } from "../../groups/sts/Group3710.js";
import { Group3720 } from "../../groups/sts/Group3720.js";
import type { AmcFormula } from "./AmcFormula.js";

/** Adding a parameter rewrites the count on two digits; without any it stays on one. */
const noParams = "0";

/** The formula as the STS applies it to the act on that line; null for a formula that the engine prices. */
export function toGroup3710(this: AmcFormula, lineNumber: number): Group3710 | null {
  if (!this.amcFormulaSts) return null;
  const group = new Group3710();
  group.P01 = getPrestationNumber(lineNumber);
  group.P02 = this.Code ?? null;
  group.P03 = noParams;
  addParams(this, group);
  return group;
}

/** The same for the whole invoice. */
export function toGroup3720(this: AmcFormula): Group3720 | null {
  if (!this.amcFormulaSts) return null;
  const group = new Group3720();
  group.P01 = this.Code ?? null;
  group.P02 = noParams;
  addParams(this, group);
  return group;
}

function addParams(formula: AmcFormula, group: Group3710 | Group3720): void {
  for (const { Code, val } of formula.AmcFormulaParams ?? [])
    group.addParam(Code, getFsvFieldValueString(val, 8, true));
}
