import type { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { toMessageBoxInfo } from "./toMessageBoxInfo.js";

/** Calls back and, when that throws, calls back once more with the message box of the exception. */
export function execute(callback: (error: MessageBoxInfo | null) => void): void {
  try {
    callback(null);
  } catch (error) {
    callback(toMessageBoxInfo(error));
  }
}
