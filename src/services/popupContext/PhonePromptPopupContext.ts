import { setButtonsCallback } from "../../foundation/tools/MessageBoxButtonFactory.js";
import { engine } from "../../shared.js";
import { entryField } from "./entryFields.js";
import type { PromptButtons } from "./InputPromptPopupContext.js";
import { PopupConfirmContext } from "./PopupConfirmContext.js";

/** Asks for a phone number. */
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
    this.result = phone ?? "";
    this.content = entryField("tel", this.result);
    setButtonsCallback(buttons, this, (answer) => {
      const { Ok, Yes } = engine.DialogResult;
      const isConfirmed = answer === Ok || answer === Yes;
      callback(isConfirmed, isConfirmed ? (this.result ?? "").replace(/\s/g, "") : null);
    });
  }
}
