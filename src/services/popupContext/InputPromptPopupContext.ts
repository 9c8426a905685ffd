import type { MessageBoxButtons } from "../../codes/application/MessageBoxButtons.js";
import type { ButtonInfo } from "../../foundation/classes/ButtonInfo.js";
import type { DialogResultCallback } from "../../foundation/classes/clickHandlers.js";
import { setButtonsCallback } from "../../foundation/tools/MessageBoxButtonFactory.js";
import { PopupConfirmContext } from "./PopupConfirmContext.js";

export type PromptButtons = MessageBoxButtons | readonly ButtonInfo[];

/** A message box that can also ask for an entry, which is then in `result` when the callback receives the answer. */
export class InputPromptPopupContext extends PopupConfirmContext {
  constructor(message: string, title: string, buttons: PromptButtons, callback: DialogResultCallback | null) {
    super(message, title);
    setButtonsCallback(buttons, this, callback);
  }
}
