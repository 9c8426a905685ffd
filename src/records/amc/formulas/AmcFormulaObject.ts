import { MedicalObject } from "../../core/MedicalObject.js";

/** What a formula of the complementary part and a line of a formula list share. */
export abstract class AmcFormulaObject extends MedicalObject {
  /** Three digits, common to the server's table and the STS, which may also return a formula without any. */
  Code?: string | null;
  Text?: string | null;
  /** Such as "Min(Plafond, %TR + Forfait)". */
  Expression?: string | null;

  getParamCountText(): string {
    return String(this._getParamCount() || "");
  }

  protected abstract _getParamCount(): number;
}
