/*
 * Describes one invoiceable code by its type, functional group and period, and answers the
 * questions that invoicing asks about it. Some answers come from the type or the group and others
 * from the code itself, mostly through the helpers of AllowanceCode. The two sources are
 * independent, so the order in which getFseLevel asks them matters. Validation requires both a
 * type and a group to be chosen.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { AllowanceType } from "../../../codes/acts/AllowanceType.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** Table 1: a code that may be invoiced, and when. */
export class Allowance extends AllowanceObject {
  AllowanceType: AllowanceType = AllowanceType.None;
  /**
   * None means that nothing was chosen yet and is refused on validation; NotApplicable is a real
   * choice and passes.
   */
  FunctionalGroup: AllowanceFunctionalGroup = AllowanceFunctionalGroup.None;
  StartApplicationDate?: Date | null;
  EndApplicationDate?: Date | null;
  Designation?: string | null;
  /** The code of the published row from which a changed one was made. */
  CdcSvId?: string | null;

  isSupport(): boolean {
    return this.AllowanceType === AllowanceType.Support;
  }

  isSecondary(): boolean {
    return this.AllowanceType === AllowanceType.Secondary;
  }

  isTravelAllowance(): boolean {
    return this.FunctionalGroup === AllowanceFunctionalGroup.Travel;
  }

  isSdSmg(): boolean {
    return this.FunctionalGroup === AllowanceFunctionalGroup.SD_SMG;
  }

  isMiddleNightIncrease(): boolean {
    return this.AllowanceCode === AllowanceCode.MM;
  }

  isFixedIncrease(): boolean {
    return this.AllowanceCode === AllowanceCode.MFD || this.AllowanceCode === AllowanceCode.MFN;
  }

  isIfx(): boolean {
    return AllowanceCode.isIfx(this.AllowanceCode);
  }

  isIfi(): boolean {
    return AllowanceCode.isIfiCode(this.AllowanceCode);
  }

  isIfa(): boolean {
    return AllowanceCode.isIfa(this.AllowanceCode);
  }

  isIkx(): boolean {
    return AllowanceCode.isIkx(this.AllowanceCode);
  }

  isBsx(): boolean {
    return AllowanceCode.isBsxCode(this.AllowanceCode);
  }

  isTlx(): boolean {
    return AllowanceCode.isTlxCode(this.AllowanceCode);
  }

  isTlWithoutCare(): boolean {
    return AllowanceCode.isTllOrTld(this.AllowanceCode);
  }

  /**
   * Both bounds are inclusive by day: an end of 31/12/2021 still covers 23:00 on that date. A
   * missing date is accepted.
   */
  isAllowanceApplicable(date: Date | null | undefined): boolean {
    return Dates.isBetween(date, this.StartApplicationDate, this.EndApplicationDate);
  }

  /** An FSE lists a session's acts first, then its flat travel allowance, its kilometres and its increases. */
  getFseLevel(): number {
    // The type comes first, so a support row such as IFI gets 1 whatever its code. Secondary rows
    // are then ranked by code, and those that are neither flat travel nor kilometres end up at 4.
    if (this.isSupport()) return 1;
    if (this.isIfx()) return 2;
    return this.isIkx() ? 3 : 4;
  }

  protected override findInputProblem(): InputProblem | null {
    // The checks of the base class go first and the first problem found is returned, so the user
    // sees one message at a time.
    const problem = super.findInputProblem();
    if (problem) return problem;
    if (this.AllowanceType === AllowanceType.None) {
      return ["AllowanceType", "Veuillez sélectionner le type de la prestation.", "Type requis"];
    }
    if (this.FunctionalGroup !== AllowanceFunctionalGroup.None) return null;
    return [
      "FunctionalGroup",
      "Veuillez sélectionner le groupe fonctionnel de la prestation.",
      "Groupe fonctionnel requis",
    ];
  }
}
