import * as Strings from "../../foundation/texts/Strings.js";
import { globals } from "../../shared.js";
import { AbsPromptPopupContext } from "./prompts/AbsPromptPopupContext.js";

export class WaitPopupContext extends AbsPromptPopupContext {
  static readonly DEFAULT_MESSAGE = "Veuillez patienter...";

  constructor(message: string | null = null) {
    super();
    this.message = message ?? WaitPopupContext.DEFAULT_MESSAGE;
    this.content = `<p><img src="${Strings.htmlEncode(globals.KelmConfig.getWaitingGifUrl())}" alt="" /></p>`;
  }

  /** It comes and goes between wanted clicks, such as those on a calendar's arrow: none of them is dropped. */
  override ___init(): void {}
}
