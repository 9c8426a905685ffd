import { globals } from "../../shared.js";

/** Where errors are shown. The shell replaces `show`, because a phone has no error popup. */
export const errorDisplay = { show: showInPopup };

/**
 * Shows any error, the platform's too. What must follow the display belongs into the callback: a second
 * error shown right after the call could keep the first from being seen.
 */
export const showError = (error: unknown, callback?: (() => void) | null): void => errorDisplay.show(error, callback);

/** Without a popup helper nobody would see the error, so it is thrown again. */
export function showInPopup(error: unknown, callback?: (() => void) | null): void {
  if (!globals.ThePopupHelper) throw error;
  globals.ThePopupHelper.showError(error, callback);
}
