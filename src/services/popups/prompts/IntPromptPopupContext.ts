/*
 * Asks for a number in a message box, with a default value and a placeholder.
 */
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import type { PopupButtons } from "../../../foundation/messages/MessageBoxButtonFactory.js";
import { entryField } from "../entryFields.js";
import { InputPromptPopupContext } from "./InputPromptPopupContext.js";

export class IntPromptPopupContext extends InputPromptPopupContext {
  constructor(
    message: string,
    title: string,
    buttons: PopupButtons,
    callback: DialogResultCallback | null,
    defaultValue = "",
    placeholder = "",
  ) {
    super(message, title, buttons, callback);
    // The result starts at the default too, so a user who answers without typing still gives that
    // value.
    this.result = defaultValue;
    this.content = entryField("number", defaultValue, placeholder);
  }
}
