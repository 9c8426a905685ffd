/*
 * Ties an allowance code to one expense qualifier, and refuses to validate a row whose qualifier
 * is blank.
 */
import type { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceObject } from "./AllowanceObject.js";

/** Table 7: an expense qualifier that a code admits. */
export class AllowanceQualifier extends AllowanceObject {
  QualifierCode?: QualifierCode | null;

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    // A problem with the code, found by the base class, is reported first; the user sees one
    // message at a time.
    if (problem || !Strings.isNullOrWhiteSpace(this.QualifierCode)) return problem;
    return ["QualifierCode", "Veuillez sélectionner un qualificatif de dépense.", "Qualificatif de dépense requis"];
  }
}
