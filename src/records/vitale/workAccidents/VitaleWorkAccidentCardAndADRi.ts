/*
 * Hands MergedView the work-accident class and the names of five of its members.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleWorkAccident } from "./VitaleWorkAccident.js";

export class VitaleWorkAccidentCardAndADRi extends MergedView(VitaleWorkAccident, [
  "AmoCode",
  "getWorkAccidentData",
  "getBlocs",
  "toVitaleAts",
  "toGroup103",
]) {}
