import { AmoCoverageObject } from "./AmoCoverageObject.js";

/** Table 21.x: an allowance that is listed for a coverage. */
export class AmoCoverageAllowance extends AmoCoverageObject {
  AmoCoverageAllowanceId: string | null = null;
  AllowanceCode = "";
  IsCdcSv?: boolean;
}
