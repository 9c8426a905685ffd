import type { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { showError } from "./showError.js";
import { toMessageBoxInfo } from "./toMessageBoxInfo.js";

/** Base of the engine's own errors. Their texts are French, because the host may show them. */
export class Exception extends Error {
  isMarkup?: true;

  constructor(
    message = "",
    readonly innerException: unknown = null,
  ) {
    // Messages end with a line break, so that a stack text can follow them directly.
    super(message && !message.endsWith("\n") ? `${message}\n` : message);
    this.name = new.target.name;
  }

  /** For a message written for the user, with tags and encoded names: a box doesn't encode it again. */
  asMarkup(): this {
    this.isMarkup = true;
    return this;
  }

  show(callback?: (() => void) | null): void {
    showError(this, callback);
  }

  toMessageBoxInfo(): MessageBoxInfo {
    return toMessageBoxInfo(this);
  }
}
