import type { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";

/** Shows a box within an operation that is a chain of promises. */
export const answerOf = (box: MessageBoxInfo): Promise<DialogResult> =>
  new Promise((resolve) => {
    box.dialogResultCallback = resolve;
    showAndCallback(box);
  });
