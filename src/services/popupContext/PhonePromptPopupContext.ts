/*
 * Asks for a phone number in a message box and passes it on through one callback, whichever button
 * is pressed.
 */
import { isConfirmation } from "../../foundation/classes/clickHandlers.js";
import { setButtonsCallback } from "../../foundation/tools/MessageBoxButtonFactory.js";
import { entryField } from "./entryFields.js";
import type { PromptButtons } from "./InputPromptPopupContext.js";
import { PopupConfirmContext } from "./PopupConfirmContext.js";

export class PhonePromptPopupContext extends PopupConfirmContext {
  /** `callback` receives the number without blanks, or false and null when the user gives up. */
  constructor(
    message: string,
    title: string,
    buttons: PromptButtons,
    callback: (isConfirmed: boolean, phone: string | null) => void,
    phone: string | null = null,
  ) {
    super(message, title);
    // Confirming an untouched field thus returns the given number, or an empty text for null.
    this.result = phone ?? "";
    // Replaces the paragraph that the base constructor made of the message.
    this.content = entryField("tel", this.result);
    setButtonsCallback(buttons, this, (answer) => {
      const isConfirmed = isConfirmation(answer);
      // "01 02 03" arrives as "010203".
      callback(isConfirmed, isConfirmed ? (this.result ?? "").replace(/\s/g, "") : null);
    });
  }
}
