/*
 * Chooses between an area and a single line by a flag, and leaves the buttons and the callback to
 * the base class.
 */
import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import type { PopupButtons } from "../../../foundation/messages/MessageBoxButtonFactory.js";
import { entryArea, entryField } from "../entryFields.js";
import { InputPromptPopupContext } from "./InputPromptPopupContext.js";

/** Asks for a text, of one line or more. */
export class TextPromptPopupContext extends InputPromptPopupContext {
  constructor(
    useTextArea: boolean,
    message: string,
    title: string,
    buttons: PopupButtons,
    callback: DialogResultCallback | null,
    defaultValue = "",
    placeholder = "",
  ) {
    super(message, title, buttons, callback);
    // The default is the result from the start, for a user who answers without typing.
    this.result = defaultValue;
    this.content = useTextArea ? entryArea(defaultValue, placeholder) : entryField("text", defaultValue, placeholder);
  }
}
