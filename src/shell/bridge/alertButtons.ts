import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import type { AbsPopupPageContext } from "../../services/popups/AbsPopupPageContext.js";
import { engine } from "../../shared.js";

const standardButtons = [
  ["buttonTextOk", "onOk"],
  ["buttonTextYes", "onYes"],
  ["buttonTextNo", "onNo"],
  ["buttonTextCancel", "onCanceled"],
] as const;

/** The buttons added to the context or, when it has none, a button for each of its standard callbacks. */
export function alertButtons(context: AbsPopupPageContext): ButtonInfo[] {
  const added = context.uiElementManager.byType(engine.UiElementType.ButtonInfo);
  if (added.length) return added;
  return standardButtons
    .map(([text, handler]) => [context[text], context[handler]] as const)
    .filter(([, onClick]) => onClick)
    .map(([text, onClick]) => new ButtonInfo(text, typeof onClick === "function" ? onClick : null));
}

/** What dismissing an alert stands for: its only button, or "Annuler". Any other choice is the user's to make. */
export const dismissalButton = (buttons: readonly ButtonInfo[]): ButtonInfo | undefined =>
  buttons.length === 1 ? buttons[0] : buttons.find(({ text }) => text === "Annuler");
