import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { ResultBase } from "../../foundation/requests/ResultBase.js";

/**
 * The box for a reply that didn't bring what was asked, also where its status reads as a success. A question of the
 * server is only shown, since the caller has no way to answer it.
 */
export function failureBox(result: ResultBase): MessageBoxInfo {
  const { Ok } = MessageBoxButtons;
  if (result.isInterruptionMessage()) return new MessageBoxInfo(result.Message, result.Title, Ok, result.MessageIcon);
  return result.toMessageBoxInfo() ?? new MessageBoxInfo(result.Error, result.Title, Ok, MessageBoxIcon.Error);
}
