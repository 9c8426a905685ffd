import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import type { PopupButtons } from "../../../foundation/messages/MessageBoxButtonFactory.js";
import { PopupConfirmContext } from "../PopupConfirmContext.js";

/** A message box that can also ask for an entry, which is then in `result` when the callback receives the answer. */
export class InputPromptPopupContext extends PopupConfirmContext {
  constructor(message: string, title: string, buttons: PopupButtons, callback: DialogResultCallback | null) {
    super(message, title);
    this.setButtons(buttons, callback);
  }
}
