import type { IDialogResultTextButton } from "../../../foundation/messages/ButtonInfo.js";
import type { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../../foundation/messages/iconHtml.js";

/** An answer that lets the run go on. */
export const goOnButton = (buttonText: string, dialogResult: DialogResult): IDialogResultTextButton => ({
  buttonText,
  dialogResult,
  isImportant: true,
  htmlImage: iconHtml("check"),
});

/** An answer that ends the run. */
export const giveUpButton = (
  buttonText: string,
  dialogResult: DialogResult,
  isImportant = false,
): IDialogResultTextButton => ({ buttonText, dialogResult, isImportant, htmlImage: iconHtml("close") });
