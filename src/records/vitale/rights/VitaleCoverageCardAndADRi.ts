/*
 * Builds a merged view of VitaleCoverage from its dates, its codes and methods that read them,
 * leaving out applyAldTo.
 */
import { MergedView } from "../frame/MergedView.js";
import { VitaleCoverage } from "./VitaleCoverage.js";

export class VitaleCoverageCardAndADRi extends MergedView(VitaleCoverage, [
  "CoverageBegin",
  "CoverageEnd",
  "AldCode",
  "ContextCode",
  "isAskingForSncfPrescriber",
  "isMaternityCoverage",
  "isAldCoverage",
  "getCoverageCode",
  "getCoveragePeriodeText",
  "getFormattedCodeSituation",
  "toGroup106",
]) {}
