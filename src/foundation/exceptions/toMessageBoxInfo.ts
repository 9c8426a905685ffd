import { engine } from "../../shared.js";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { describeThrown } from "./describeThrown.js";

/** Describes any error, the platform's too, as a message box that shows its stack. */
export function toMessageBoxInfo(error: unknown): MessageBoxInfo {
  const { name, message, stack } = describeThrown(error);
  return new engine.MessageBoxInfo(
    withStack(message, stack),
    name ? `Erreur « ${name} »` : "Exception levée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.ErrorWithGif,
  );
}

/** Some web views begin the stack with the message, which is then not repeated. */
function withStack(message: string, stack: string | undefined): string {
  if (!stack) return message;
  return !message || stack.includes(message) ? stack : `${message}\n\n${stack}`;
}
