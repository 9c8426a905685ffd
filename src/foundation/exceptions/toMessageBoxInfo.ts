import { engine } from "../../shared.js";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { escapeText } from "../texts/escapeText.js";
import { describeThrown, messageAsMarkup } from "./describeThrown.js";

/** Describes any error, the platform's too, as a message box that shows its stack. */
export function toMessageBoxInfo(error: unknown): MessageBoxInfo {
  const { name, message, stack } = describeThrown(error);
  return new engine.MessageBoxInfo(
    escapeText(withStack(message, stack)).replace(escapeText(message), () => messageAsMarkup(error)),
    errorTitle(name),
    MessageBoxButtons.Ok,
    MessageBoxIcon.ErrorWithGif,
  );
}

export const errorTitle = (name: string | undefined): string => (name ? `Erreur « ${name} »` : "Exception levée");

/** Some web views begin the stack with the message, which is then not repeated. */
function withStack(message: string, stack: string | undefined): string {
  if (!stack) return message;
  return !message || stack.includes(message) ? stack : `${message}\n\n${stack}`;
}
