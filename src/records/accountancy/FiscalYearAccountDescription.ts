import { eAccountType } from "../../codes/accountancy/eAccountType.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An account as lists offer it. What the pages show of it arrives from the server. */
export class FiscalYearAccountDescription extends MedicalObject {
  AccountType = eAccountType.Unknown;
  /** Proposed first among those of its type. */
  IsDefaultAccount = false;
}
