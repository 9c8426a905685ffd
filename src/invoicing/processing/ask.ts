import type { Resume } from "../../foundation/exceptions/guarded.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { type Answers, onAnswer } from "../../services/popups/inputsValidation.js";

/** Shows a box within a guarded operation. An answer that isn't listed is an error of that operation. */
export function ask(box: MessageBoxInfo, resume: Resume, answers: Answers): void {
  box.dialogResultCallback = resume(onAnswer(answers));
  showAndCallback(box);
}
