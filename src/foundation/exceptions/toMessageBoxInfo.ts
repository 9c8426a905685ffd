import { engine } from "../../shared.js";
import type { MessageBoxInfo } from "../classes/MessageBoxInfo.js";

/** Describes any error, the platform's too, as a message box that shows its stack. */
export function toMessageBoxInfo(error: unknown): MessageBoxInfo {
  // A script may throw anything, such as a text or nothing at all.
  const { name, message = String(error), stack }: Partial<Error> = Object(error);
  const { MessageBoxButtons, MessageBoxIcon } = engine;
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
