/*
 * Shows a help text in an information box with an Ok button; the empty callback means that nothing
 * follows the answer.
 */
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";

export function showHelp(message: string, title: string): void {
  showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Information, () => {});
}
