import { AllowanceObject } from "./AllowanceObject.js";

/** Table 30: a code that always carries the supplement of free medical care (SMG). */
export class AllowanceSmg extends AllowanceObject {
  IsSubjectToSmgExtraAmount: boolean;

  constructor(allowanceCode?: string, isSubjectToSmgExtraAmount = false) {
    super();
    if (allowanceCode !== undefined) this.AllowanceCode = allowanceCode;
    this.IsSubjectToSmgExtraAmount = isSubjectToSmgExtraAmount;
  }
}
