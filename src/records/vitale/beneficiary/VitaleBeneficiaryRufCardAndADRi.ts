/*
 * Shows the reserved areas of both sources as one record.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleBeneficiaryRuf } from "./VitaleBeneficiaryRuf.js";

export class VitaleBeneficiaryRufCardAndADRi extends MergedView(VitaleBeneficiaryRuf, ["toGroup111"]) {}
