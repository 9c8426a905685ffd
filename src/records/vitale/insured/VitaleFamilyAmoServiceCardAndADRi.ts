/*
 * Shows the family services of both sources as one, including the group built from them.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";

export class VitaleFamilyAmoServiceCardAndADRi extends MergedView(VitaleFamilyAmoService, [
  "ServiceCode",
  "ServiceBegin",
  "ServiceEnd",
  "toGroup102",
]) {}
