/*
 * Asks for a phone number in a confirmation popup and gives the caller a cleaned answer. The field
 * becomes an international one after binding, when it exists in the page.
 */
import { isConfirmation } from "../../../foundation/messages/clickHandlers.js";
import type { PopupButtons } from "../../../foundation/messages/MessageBoxButtonFactory.js";
import { emptySection, query } from "../../../platform/elements.js";
import { type PhoneInputOptions, phoneNumberInternational } from "../../widgets/inputs/phoneInput.js";
import { entryField } from "../entryFields.js";
import { PopupConfirmContext } from "../PopupConfirmContext.js";

export class PhonePromptPopupContext extends PopupConfirmContext {
  /** `callback` receives the number without blanks, or false and null when the user gives up. */
  constructor(
    message: string,
    title: string,
    buttons: PopupButtons,
    callback: (isConfirmed: boolean, phone: string | null) => void,
    phone: string | null = null,
    readonly options: PhoneInputOptions = {},
  ) {
    super(message, title);
    this.result = phone ?? "";
    this.content = entryField("tel", this.result);
    // A confirmed "06 12" gives "0612", and an empty entry gives an empty text, not null: null is
    // kept for giving up.
    this.setButtons(buttons, (answer) => {
      const isConfirmed = isConfirmation(answer);
      callback(isConfirmed, isConfirmed ? (this.result ?? "").replace(/\s/g, "") : null);
    });
  }

  override onBinded(): void {
    super.onBinded();
    // Without a page the search runs in an empty section, finds no field and changes nothing.
    const field = query("#inputPopupResult", this.page ?? emptySection);
    if (field) phoneNumberInternational(field, this.options);
  }
}
