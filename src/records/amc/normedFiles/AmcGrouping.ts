import type { InputProblem } from "../../core/InputProblem.js";
import { AbsAmcGroupingConvention } from "./AbsAmcGroupingConvention.js";
import { formatAmcCode } from "./AmcHelper.js";
import { checkAmcCode, checkAmcCodePresence } from "./rowChecks.js";
import { matchesCode } from "./storedCodes.js";

/** A line of the table of groupings: it ties an AMC number, or a pattern of them, to the signatory of conventions. */
export class AmcGrouping extends AbsAmcGroupingConvention {
  /** Leading zeros matter on neither side. */
  isLikeAmcCode(amcCode: string): boolean {
    return matchesCode(formatAmcCode(this.AmcCode ?? ""), formatAmcCode(amcCode));
  }

  override getFilterValue(): string | null {
    return this.AmcCode;
  }

  protected _checkOwnInputs(): InputProblem | null {
    return checkAmcCodePresence(this) ?? checkAmcCode(this);
  }
}
