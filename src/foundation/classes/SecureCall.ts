import { toMessageBoxInfo } from "../exceptions/toMessageBoxInfo.js";
import type { MessageBoxInfo } from "./MessageBoxInfo.js";

/** Calls back and, when that throws, calls back once more with the message box of the exception. */
export function execute(callback: (error: MessageBoxInfo | null) => void): void {
  try {
    callback(null);
  } catch (error) {
    callback(toMessageBoxInfo(error));
  }
}
