import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InputProblem } from "../../core/InputProblem.js";
import { AllowanceSpecialityObject } from "./AllowanceSpecialityObject.js";

/** Tables 2 and 6: a code that a speciality may invoice. */
export class AllowanceSpeciality extends AllowanceSpecialityObject {
  /** The act may need a prior agreement; its NGAP rule has the last word. */
  AgreementRequired: boolean | null = false;

  protected override findInputProblem(): InputProblem | null {
    const problem = super.findInputProblem();
    if (problem || this.AgreementRequired != null) return problem;
    return [
      "AgreementRequired",
      `Veuillez indiquer si la prestation ${escapeText(this.AllowanceCode)} est suceptible n'être soumise ou non à une demande d'accord préalable.`,
      "Soumission à DAP requis",
    ];
  }
}
