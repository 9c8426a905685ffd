import { htmlEncode } from "../../foundation/texts/Strings.js";
import type { PageFile } from "../../platform/postFile.js";
import { entryField } from "./entryFields.js";
import { AbsPromptPopupContext } from "./prompts/AbsPromptPopupContext.js";

/** Lets the user choose a file, which stays on the device. */
export class GetInfoFilePopupContext extends AbsPromptPopupContext<PageFile> {
  constructor(label: string) {
    super();
    this.content = `<fieldset><legend>${htmlEncode(label)}</legend>${entryField("file")}</fieldset>`;
  }
}
