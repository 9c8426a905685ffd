import { eAcsTpiFlowTypeHelper } from "../../../../codes/amc/eAcsTpiFlowType.js";
import { DefaultAmcFormulaCode } from "../../../../codes/amcPhase/DefaultAmcFormulaCode.js";
import { engine } from "../../../../shared.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

/** The formula that the support's scheme imposes, whether or not its rights are open. */
export function getDefaultAmcFormulaCode(this: AmcSupportBase): DefaultAmcFormulaCode {
  const infos = this.getAmcSpecificityInfos(this.builAmcSupportRefDate());
  const isCoordinatedAcs = infos.isAcsTpi() && eAcsTpiFlowTypeHelper.isAcsTpiFlowByCoordinatedPaymentDesired();
  if (infos.isCmuC() || infos.isAmeC() || isCoordinatedAcs) return DefaultAmcFormulaCode.CmuCorAmeCorAcsTpi;
  return infos.isAmeB() ? DefaultAmcFormulaCode.AmeB : DefaultAmcFormulaCode.None;
}

/** The user then has no formula to choose. */
export function isDefaultAmcFormulaApplicable(this: AmcSupportBase): boolean {
  return this.getDefaultAmcFormulaCode() !== DefaultAmcFormulaCode.None;
}

/** Attaches the imposed formula, as the server's table gives it. */
export function fillFormulaCode(this: AmcSupportBase, callback: (isFilled: boolean) => void): void {
  if (!this.isDefaultAmcFormulaApplicable()) {
    callback(false);
    return;
  }
  engine.AmcSupportManager.getDefaultAmcSupportFormula(this, (isFound, formula) => {
    if (isFound && formula) {
      this.AmcSupportFormula = formula;
      this.AmcSupportFormulaId = formula.Id;
    }
    callback(isFound);
  });
}
