/*
 * Derives through MergedView the organisation that combines card and ADRi data.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleAmc } from "./VitaleAmc.js";

export class VitaleAmcCardAndADRi extends MergedView(VitaleAmc, [
  "AmcCode",
  "isAmcRightsOpened",
  "fillOrCreateAmcSupport",
]) {}
