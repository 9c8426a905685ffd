import { AbsPromptPopupContext } from "./AbsPromptPopupContext.js";
import { entryField } from "./entryFields.js";

/** Asks for a date. */
export class DatePromptPopupContext extends AbsPromptPopupContext {
  override content = entryField("date");
}
