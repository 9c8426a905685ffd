import type { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { AmoCoverageObject } from "./AmoCoverageObject.js";

/** Table 20.x: a prescriber's speciality that is listed for a coverage. */
export class AmoCoverageSpeciality extends AmoCoverageObject {
  AmoCoverageSpecialityId: string | null = null;
  SpecialityCode?: SpecialityCode;
  IsCdcSv?: boolean;
}
