import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";

/** Whether the server could build the invoices, and what it has to say about them. */
export class InvoicesGettingResult extends ModelObject {
  Success = false;
  Message: string | null = null;
  Title: string | null = null;

  isSuccess(): boolean {
    return this.Success;
  }

  /** The supplementary text becomes part of `Message`. Without a message of the server, nothing is shown. */
  showExistingMessage(supplementaryText?: string | null, callback?: (() => void) | null): void {
    if (!this.Message) {
      callback?.();
      return;
    }
    if (supplementaryText) this.Message += `\n\n${supplementaryText}`;
    showAndCallback(this.Message, this.Title ?? "", MessageBoxButtons.Ok, MessageBoxIcon.None, () => callback?.());
  }
}
