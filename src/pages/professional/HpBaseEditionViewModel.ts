import { Hp } from "../../records/people/professionals/Hp.js";
import { EditionViewModel } from "../../services/edition/EditionViewModel.js";
import { success, type ValidateCallback } from "../../services/popups/inputsValidation.js";

/** Edits a professional without any check, for the pages that show only a part of the record. */
export class HpBaseEditionViewModel extends EditionViewModel<Hp> {
  constructor(hp: object | null) {
    super(hp, Hp);
  }

  validateInputs(onValidated: ValidateCallback): void {
    onValidated(success());
  }
}
