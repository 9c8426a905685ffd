/*
 * Asks for a date, with no default value or placeholder.
 */
import { entryField } from "../entryFields.js";
import { AbsPromptPopupContext } from "./AbsPromptPopupContext.js";

export class DatePromptPopupContext extends AbsPromptPopupContext {
  override content = entryField("date");
}
