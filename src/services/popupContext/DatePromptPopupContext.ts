/*
 * Asks for a date through one field, whose entry becomes `result`.
 */
import { AbsPromptPopupContext } from "./AbsPromptPopupContext.js";
import { entryField } from "./entryFields.js";

export class DatePromptPopupContext extends AbsPromptPopupContext {
  override content = entryField("date");
}
