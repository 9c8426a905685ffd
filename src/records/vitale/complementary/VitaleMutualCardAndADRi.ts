/*
 * Derives through MergedView the mutual that combines card and ADRi data; the list names the
 * fields and methods handed to that view.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleMutualGeneric } from "./VitaleMutualGeneric.js";

export class VitaleMutualCardAndADRi extends MergedView(VitaleMutualGeneric, [
  "EffectiveGuaranties",
  "ADRiRightsSupportCode",
  "VitaleMutualRights",
  "setOriginalMutnum",
  "getOriginalMutnum",
  "getDisplayableMutnum",
  "uiGetDisplayableMutnum",
  "uiGetDisplayableMutnumAndDescription",
  "getNearestRightsPeriod",
  "isMutualRightsOpened",
  "fillOrCreateAmcSupport",
]) {}
