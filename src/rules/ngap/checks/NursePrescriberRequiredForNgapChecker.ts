/*
 * Requires a nurse as the prescriber of the acts named in its constructor: any speciality code but
 * Infirmier is refused, once the base class has let the exempted cases pass.
 */
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { PrescriberNgapIncompatibilityCheckerBase } from "./PrescriberNgapIncompatibilityCheckerBase.js";

/** A prescriber whose speciality isn't known is refused. */
export class NursePrescriberRequiredForNgapChecker extends PrescriberNgapIncompatibilityCheckerBase {
  protected readonly requiredPrescriber = "un(e) infirmier(e)";

  protected isPrescriberSpecialityIncompatible(code: SpecialityCode): boolean {
    return code !== SpecialityCode.Infirmier;
  }
}
