import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { globals } from "../../shared.js";
import { NgapEngine } from "./NgapEngine.js";
import { SpecificRulesKine } from "./tables/SpecificRulesKine.js";
import { SpecificRulesNurse } from "./tables/SpecificRulesNurse.js";

/** The app's own speciality decides: one that the host sets later doesn't change the rules. */
export function install(): void {
  const isKine = globals.KelmConfig.specialityCode === SpecialityCode.MasseurKine;
  NgapEngine.SpecificRules = isKine ? new SpecificRulesKine() : new SpecificRulesNurse();
}
