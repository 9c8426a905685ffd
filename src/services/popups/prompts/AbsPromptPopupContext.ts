import type { PageSection } from "../../widgets/DataBinding.js";
import { AbsPopupPageContext } from "../AbsPopupPageContext.js";
import { listenToEntry } from "../entryFields.js";

/** A popup that may ask for an entry: a text, or a file. */
export abstract class AbsPromptPopupContext<Entry = string> extends AbsPopupPageContext {
  override title = "";
  /** Markup. */
  message = "";
  /** What the user has entered so far. */
  result: Entry | null = null;

  getResult(): Entry | null {
    return this.result;
  }

  override bind(section: PageSection): void {
    listenToEntry(section, (entry) => {
      this.result = entry as Entry | null;
    });
  }
}
