/*
 * Refuses an auxiliary as the prescriber of the acts named in its constructor. The base class
 * first settles the exempted cases, and asks for this verdict on the speciality code only after
 * that.
 */
import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { SpecialityCodeHelper } from "../../../codes/people/professionals/SpecialityCodeHelper.js";
import { PrescriberNgapIncompatibilityCheckerBase } from "./PrescriberNgapIncompatibilityCheckerBase.js";

/** A prescriber whose speciality isn't known passes for a doctor. */
export class DoctorPrescriberRequiredForNgapChecker extends PrescriberNgapIncompatibilityCheckerBase {
  protected readonly requiredPrescriber = "un médecin";

  protected isPrescriberSpecialityIncompatible(code: SpecialityCode): boolean {
    return SpecialityCodeHelper.isAuxiliaire(code);
  }
}
