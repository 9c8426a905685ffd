import type { DialogResultCallback } from "../../../foundation/messages/clickHandlers.js";
import { entryField } from "../entryFields.js";
import { InputPromptPopupContext, type PromptButtons } from "./InputPromptPopupContext.js";

export class IntPromptPopupContext extends InputPromptPopupContext {
  constructor(
    message: string,
    title: string,
    buttons: PromptButtons,
    callback: DialogResultCallback | null,
    defaultValue = "",
    placeholder = "",
  ) {
    super(message, title, buttons, callback);
    this.result = defaultValue;
    this.content = entryField("number", defaultValue, placeholder);
  }
}
