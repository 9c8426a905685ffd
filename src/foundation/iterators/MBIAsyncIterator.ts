import { toMessageBoxInfo } from "../exceptions/toMessageBoxInfo.js";
import type { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { AsyncIterator } from "./AsyncIterator.js";

/** Runs steps until one reports a message box. */
export class MBIAsyncIterator extends AsyncIterator<MessageBoxInfo> {
  protected isSuccess(): boolean {
    return false;
  }

  /** A box asks a question when it brings its own way of hearing the answer. */
  protected override mayBeQuestion(box: MessageBoxInfo): boolean {
    return box.dialogResultCallback !== null || box.messageBoxButtonInfos !== null;
  }

  protected fromException(error: unknown): MessageBoxInfo {
    return toMessageBoxInfo(error);
  }
}
