import * as Dates from "../../../foundation/dates/Dates.js";

/** What a rule says of one act over a period, both days included. A missing bound is open. */
export class NgapSpecificRuleItem {
  constructor(
    readonly ngapName: string,
    readonly applicationStartDate: Date | null = null,
    readonly applicationEndDate: Date | null = null,
  ) {}

  isSpecificRuleApplicable(date: Date | null | undefined): boolean {
    return Dates.isBetween(date, this.applicationStartDate, this.applicationEndDate);
  }
}
