import { eMessageType } from "../../foundation/messages/eMessageType.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { type BoxOptions, MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";

/**
 * Whether the user's inputs are valid and, if not, the message box that says why. A box with a callback of its
 * own asks a question, whose answer then decides.
 */
export class InputsValidationResult {
  success: boolean;
  /** The name or path of the member at fault. */
  invalidModelProperty: string | null = null;
  invalidMsgBoxInfo: MessageBoxInfo | null = null;

  constructor(success: boolean);
  constructor(box: MessageBoxInfo);
  constructor(property: string, box: MessageBoxInfo);
  constructor(property: string, message: string, title: string, ...options: BoxOptions);
  constructor(
    first: boolean | string | MessageBoxInfo,
    problem?: string | MessageBoxInfo,
    title = "",
    ...options: BoxOptions
  ) {
    this.success = first === true;
    if (typeof first === "string") this.invalidModelProperty = first;
    const given = typeof first === "object" ? first : problem;
    const box = typeof given === "string" ? new MessageBoxInfo(given, title, ...options) : given;
    if (!box) return;
    this.invalidMsgBoxInfo = box;
    const { None, Warning } = MessageBoxIcon;
    if (box.messageBoxIcon === None) box.messageBoxIcon = Warning;
  }

  /** Shows the box of a failure, and calls back with false once it is closed; without a box, at once. */
  showInvalidMsgBox(callback?: ((isValid: boolean) => void) | null): void {
    if (!this.invalidMsgBoxInfo) {
      callback?.(false);
      return;
    }
    // The result may be shown again, for another caller.
    const box: MessageBoxInfo = Object.create(this.invalidMsgBoxInfo);
    box.dialogResultCallback ??= () => callback?.(false);
    showAndCallback(box);
  }

  showInvalidNotification(): void {
    if (!this.invalidMsgBoxInfo) return;
    this.invalidMsgBoxInfo.messageType = eMessageType.Notification;
    this.showInvalidMsgBox();
  }
}
