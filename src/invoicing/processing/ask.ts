import { type Cases, chooseBy } from "../../foundation/enums/chooseBy.js";
import type { Resume } from "../../foundation/exceptions/guarded.js";
import type { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";

/** What follows each answer of a box. */
export type Answers = Cases<DialogResult, void>;

/** Shows a box within a guarded operation. An answer that isn't listed is an error of that operation. */
export function ask(box: MessageBoxInfo, resume: Resume, answers: Answers): void {
  box.dialogResultCallback = resume(chooseBy("KelmEnums.DialogResult", answers));
  showAndCallback(box);
}
