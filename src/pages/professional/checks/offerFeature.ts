import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import type { InputProblem } from "../../../records/core/InputProblem.js";
import { failure, questionBox, success, type ValidateCallback } from "../../../services/popups/inputsValidation.js";

interface Offer {
  title: string;
  purpose: string;
  /** Follows "vous devez". */
  need: string;
  question: string;
  /** What the user who accepts is sent back to the form for. */
  toDo: InputProblem;
}

/** Offers a feature that the record lacks. Declining it lets the validation go on. */
export function offerFeature(isLacking: boolean, report: ValidateCallback, offer: Offer): void {
  if (!isLacking) {
    report(success());
    return;
  }
  const { title, purpose, need, question, toDo } = offer;
  const message = `${purpose}\n\nPour activer cette fonctionalité, vous devez ${need}.\n\n${question}`;
  const answers = { [DialogResult.Yes]: () => report(failure(...toDo)), [DialogResult.No]: () => report(success()) };
  showAndCallback(questionBox({ title, message, buttons: MessageBoxButtons.YesNo, answers }));
}
