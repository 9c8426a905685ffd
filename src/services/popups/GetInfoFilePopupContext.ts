import * as Strings from "../../foundation/texts/Strings.js";
import type { PageFile } from "../../platform/postFile.js";
import { entryField } from "./entryFields.js";
import { AbsPromptPopupContext } from "./prompts/AbsPromptPopupContext.js";

/** Lets the user choose a file, which stays on the device. */
export class GetInfoFilePopupContext extends AbsPromptPopupContext<PageFile> {
  /** `chooser` is the markup that holds the file field. */
  constructor(label: string, chooser = entryField("file")) {
    super();
    this.content = `<fieldset><legend>${Strings.htmlEncode(label)}</legend>${chooser}</fieldset>`;
  }
}
