/*
 * Ties a row to a speciality, by default the one in the configuration, and refuses to validate a
 * row without one.
 */
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { globals } from "../../../shared.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** A row that holds for one speciality. */
export class AllowanceSpecialityObject extends AllowanceObject {
  override $$buildNewOnClient = true;
  SpecialityCode: SpecialityCode = globals.KelmConfig.specialityCode;

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    // Null counts as `None`, so both are refused; a missing allowance code is reported before
    // either.
    if (problem || (this.SpecialityCode ?? SpecialityCode.None) !== SpecialityCode.None) return problem;
    return ["SpecialityCode", "Veuillez indiquer le code de la spécialité.", "Code Spécialité requis"];
  }
}
