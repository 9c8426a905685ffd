import { AbsPopupPageContext } from "./AbsPopupPageContext.js";

/** A popup that may ask for an entry: a text, or a file. */
export abstract class AbsPromptPopupContext<Entry = string> extends AbsPopupPageContext {
  override title = "";
  /** Markup. */
  message = "";
  /** The service that shows the popup copies the entry here before a button acts. */
  result: Entry | null = null;
}
