import { showAndCallback } from "../messages/MessageBox.js";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import { describeThrown, messageAsMarkup } from "./describeThrown.js";
import { logError } from "./logError.js";
import { errorTitle } from "./toMessageBoxInfo.js";

/**
 * Logs an error, shows its message without the stack, and goes on once the user has read it. Unlike `showError` it
 * never throws, so it serves wherever a flow must survive the error on a phone.
 */
export function reportError(error: unknown, then?: (() => void) | null): void {
  let hasGoneOn = false;
  const goOn = () => {
    if (hasGoneOn) return;
    hasGoneOn = true;
    then?.();
  };
  logError(error);
  const title = errorTitle(describeThrown(error).name);
  const show = () =>
    showAndCallback(messageAsMarkup(error).trimEnd(), title, MessageBoxButtons.Ok, MessageBoxIcon.Error, goOn);
  // Nobody answers a box that could not be shown.
  if (!succeeds(show)) succeeds(goOn);
}

function succeeds(step: () => void): boolean {
  try {
    step();
    return true;
  } catch (error) {
    logError(error);
    return false;
  }
}
