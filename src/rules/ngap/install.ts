import { eSpecialityCodeHelper } from "../../codes/people/professionals/eSpecialityCodeHelper.js";
import { NgapEngine } from "./NgapEngine.js";
import { SpecificRulesKine } from "./tables/SpecificRulesKine.js";
import { SpecificRulesNurse } from "./tables/SpecificRulesNurse.js";

/** Due again once the host has set the speciality, which is after the engine's start. */
export function install(): void {
  NgapEngine.SpecificRules = eSpecialityCodeHelper.isKine() ? new SpecificRulesKine() : new SpecificRulesNurse();
}
