import { showError } from "../../foundation/exceptions/showError.js";

/** Closes the popup when the first argument is true, then calls back. */
export type ClosePopup = (success: boolean, onClosed?: () => void) => void;

export interface AlertButton {
  text: string;
  callback: ((close: ClosePopup) => void) | null;
}

type Handler = ((close: ClosePopup) => void) | null;

/** What an alert reads of a popup context. */
export interface AlertContext {
  content: string;
  title: string;
  url?: string | null;
  urlParams?: unknown;
  uiElementManager: { byType(type: number): AlertButton[] };
  buttonTextOk: string;
  buttonTextYes: string;
  buttonTextNo: string;
  buttonTextCancel: string;
  onOk: Handler;
  onYes: Handler;
  onNo: Handler;
  /** True shows a button that does nothing. */
  onCanceled: Handler | boolean;
}

/** `ButtonInfo` of the kinds of UI elements. */
const buttonElement = 0;

const standardButtons = [
  ["buttonTextOk", "onOk"],
  ["buttonTextYes", "onYes"],
  ["buttonTextNo", "onNo"],
  ["buttonTextCancel", "onCanceled"],
] as const;

/** The buttons added to the context or, when it has none, a button for each of its standard callbacks. */
export function alertButtons(context: AlertContext): AlertButton[] {
  const added = context.uiElementManager.byType(buttonElement);
  if (added.length) return added;
  return standardButtons
    .filter(([, handler]) => context[handler])
    .map(([text, handler]) => ({ text: context[text], callback: (close) => click(context, handler, close) }));
}

function click(context: AlertContext, name: (typeof standardButtons)[number][1], close: ClosePopup): void {
  if (typeof context[name] !== "function") return;
  try {
    context[name](close);
  } catch (error) {
    showError(error, () => {});
  }
}
