import { type ClickHandler, type DialogResultCallback, untilClosed } from "../../foundation/messages/clickHandlers.js";
import { type PopupButtons, setButtonsCallback } from "../../foundation/messages/MessageBoxButtonFactory.js";
import { UiElementType } from "../../foundation/messages/UiElementType.js";
import { globals } from "../../shared.js";
import { getDataBindFieldExpr, type PageSection } from "../widgets/DataBinding.js";
import { AbsPromptPopupContext } from "./prompts/AbsPromptPopupContext.js";

/** The popup of a message box. */
export class PopupConfirmContext extends AbsPromptPopupContext {
  constructor(message: string, title: string) {
    super();
    this.message = message;
    this.title = title;
    this.content = `<p>${message}</p>`;
  }

  /** A web page's popup takes clicks while it closes: a second one would answer again, or close the popup that follows. */
  setButtons(buttons: PopupButtons, callback: DialogResultCallback | null): void {
    const guard = (onClick: ClickHandler) => untilClosed(onClick, this.showing);
    setButtonsCallback(buttons, this, callback, globals.KelmConfig.isInHtml ? guard : null);
  }

  /** An element of the message can stand for a button that belongs there: `data-bind="click: Détails"`. */
  override bind(section: PageSection): void {
    super.bind(section);
    const buttons = this.uiElementManager.byType(UiElementType.ButtonInfo).filter(({ innerHtml }) => innerHtml);
    for (const element of section.querySelectorAll("[data-bind]")) {
      const button = buttons.find(({ text }) => text === getDataBindFieldExpr(element, "click"));
      if (button) element.onclick = () => button.callback?.();
    }
  }
}
