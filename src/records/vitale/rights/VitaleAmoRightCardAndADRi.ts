/*
 * Builds a merged view of VitaleAmoRight from its bounds and the methods using them.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleAmoRight } from "./VitaleAmoRight.js";

export class VitaleAmoRightCardAndADRi extends MergedView(VitaleAmoRight, [
  "RightsBegin",
  "RightsEnd",
  "toRightsPeriod",
  "toGroup105",
]) {}
