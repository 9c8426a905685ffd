import type { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { setButtonsCallback } from "../../../foundation/messages/MessageBoxButtonFactory.js";
import type { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { PopupConfirmContext } from "../PopupConfirmContext.js";

export type PromptButtons = MessageBoxButtons | readonly ButtonInfo[];

/** A message box that can also ask for an entry, which is then in `result` when the callback receives the answer. */
export class InputPromptPopupContext extends PopupConfirmContext {
  constructor(message: string, title: string, buttons: PromptButtons, callback: DialogResultCallback | null) {
    super(message, title);
    setButtonsCallback(buttons, this, callback);
  }
}
