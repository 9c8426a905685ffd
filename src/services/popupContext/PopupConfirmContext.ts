import { AbsPromptPopupContext } from "./AbsPromptPopupContext.js";

/** The popup of a message box. */
export class PopupConfirmContext extends AbsPromptPopupContext {
  constructor(message: string, title: string) {
    super();
    this.message = message;
    this.title = title;
    this.content = `<p>${message}</p>`;
  }
}
