import { comboBoxDefaultEmptyValueText } from "../../../foundation/objects/Values.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { type InputProblem, toValidationResult } from "../../core/InputProblem.js";
import { MedicalObject } from "../../core/MedicalObject.js";

/** A row of one of the SESAM-Vitale tables of allowances, the codes under which acts, increases and travel are billed. */
export class AllowanceObject extends MedicalObject {
  /** Every stored row has one; only a row that is being keyed in may lack it. */
  declare AllowanceCode: string;
  /** False for a row that the practice added or changed: an act that rests on it is forced. */
  IsCdcSv = false;

  override getFilterValue(): string {
    return this.AllowanceCode;
  }

  validateInputs(callback: (result: InputsValidationResult) => void): void {
    // A copy of a published row isn't published itself.
    if (this.isNew()) this.IsCdcSv = false;
    const problem = this.findInputProblem();
    if (!problem) this.normalizeInputs();
    callback(toValidationResult(problem));
  }

  protected findInputProblem(): InputProblem | null {
    const isMissing =
      Strings.isNullOrWhiteSpace(this.AllowanceCode) || this.AllowanceCode === comboBoxDefaultEmptyValueText();
    return isMissing
      ? ["AllowanceCode", "Veuillez indiquer le code de la prestation.", "Code prestation requis"]
      : null;
  }

  /** Brings valid inputs into the form in which they are stored. */
  protected normalizeInputs(): void {}
}
