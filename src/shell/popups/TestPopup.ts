/*
 * Opens a Yes/No message box and logs the name of the pressed button. The enums are taken from
 * `engine` when the function runs, not when the module loads.
 */
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { engine, globals } from "../../shared.js";

/** Asks a question through the host, and logs the answer. */
export function QirOpenATestPopup(): void {
  const { DialogResult, Enum, MessageBoxButtons, MessageBoxIcon } = engine;
  const { YesNo } = MessageBoxButtons;
  const log = (answer: number) =>
    globals.tracer.log(`Callback received: button '${Enum.getName(DialogResult, answer)}' pressed.`);
  showAndCallback("Voulez-vous bien cliquer sur OK ?", "Test de popup", YesNo, MessageBoxIcon.Question, log);
}
