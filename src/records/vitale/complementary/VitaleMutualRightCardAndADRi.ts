/*
 * Derives through MergedView the rights period that combines card and ADRi data.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleMutualRight } from "./VitaleMutualRight.js";

export class VitaleMutualRightCardAndADRi extends MergedView(VitaleMutualRight, [
  "RightsBegin",
  "RightsEnd",
  "toRightsPeriod",
  "getLevelForDate",
]) {}
