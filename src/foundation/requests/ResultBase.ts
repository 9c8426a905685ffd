import { globals } from "../../shared.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import type { IDialogResultTextButton } from "../messages/ButtonInfo.js";
import type { DialogResultCallback } from "../messages/clickHandlers.js";
import { DialogResult } from "../messages/DialogResult.js";
import type { eMessageType } from "../messages/eMessageType.js";
import { showAndCallback } from "../messages/MessageBox.js";
import { MessageBoxButtons } from "../messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../messages/MessageBoxInfo.js";
import { MessageButtons, MessageButtonsHelper } from "../messages/MessageButtons.js";
import type { PromptType } from "../messages/PromptType.js";
import { buildWithProperties } from "../model/Prototype.js";
import * as Strings from "../texts/Strings.js";
import { ConcurrencyContext } from "./ConcurrencyContext.js";
import { type InterruptionCallback, showInterruption } from "./interruptions.js";
import { ResultStatus } from "./ResultStatus.js";
import { rebuildDatas } from "./rebuildDatas.js";
import { defaultTexts, describeConflict } from "./resultTexts.js";

/** A button of a server's question, as it travels. */
interface ServerTextButton {
  ButtonText: string;
  DialogResult: DialogResult;
  ImportantButton: boolean;
  ValidatingButton: boolean;
}

/** How a server request ended. A request never throws: its failures are results too. */
export class ResultBase {
  Status: ResultStatus = ResultStatus.Success;
  /** The server's own flag; `isSuccess()` reads the status. */
  IsSuccess = false;
  MessageIcon: MessageBoxIcon = MessageBoxIcon.Information;
  MessageType: eMessageType | null = null;
  Item: unknown = null;
  ConcurrencyContext: ConcurrencyContext | null = null;
  /** The reply was lost or can't be read: the server may have done what was asked. */
  isOutcomeUnknown?: true;

  // A server's question.
  MessageButtons: MessageButtons = MessageButtons.Ok;
  DialogResultTextButtons: IDialogResultTextButton[] | null = null;
  PromptType: PromptType | null = null;
  /** The answers that let the server go on. */
  ContinueResult: DialogResult[] | null = null;
  InterruptionExceptionId: unknown = null;

  /** Ends the error texts. */
  protected _resultAction = "L'action n'a pas pu être réalisée par le serveur.";
  private _error: string | null = null;
  private _title: string | null = null;
  private _message: string | null = null;

  static rebuildDatas = rebuildDatas;

  static buildSuccess(): ResultBase {
    const result = new ResultBase();
    result.IsSuccess = true;
    return result;
  }

  get Error(): string {
    return this._error || this.getError();
  }

  set Error(text: string | null) {
    this._error = text;
  }

  get Title(): string {
    return this._title ?? defaultTexts(this._getStatus()).title;
  }

  set Title(text: string | null) {
    this._title = text;
  }

  get Message(): string {
    return this._message ?? "Message non renvoyé par le serveur";
  }

  set Message(text: string | null) {
    this._message = text;
  }

  getError(): string {
    const error = defaultTexts(this._getStatus()).error + this._resultAction;
    return this.ConcurrencyContext ? error + describeConflict(this.ConcurrencyContext) : error;
  }

  /** On a conflict the server sends its description in place of the item. */
  finalizeCtorMappings(): void {
    const { Item } = this;
    if (typeof Item === "object" && Item && "ConcurrencyStamp" in Item) {
      this.ConcurrencyContext = buildWithProperties(Item, ConcurrencyContext);
      this.Item = null;
    }
    const buttons = this.DialogResultTextButtons as ServerTextButton[] | null;
    if (buttons) this.DialogResultTextButtons = buttons.map(toTextButton);
  }

  /** Makes a failure of it, which names the server's reason. */
  failBecause(reason: string): this {
    this.Status = ResultStatus.Error;
    this.Error = `${reason}\n\n${this._resultAction}`;
    return this;
  }

  _getStatus(): ResultStatus {
    return this.Status;
  }

  isSuccess(): boolean {
    return this._getStatus() === ResultStatus.Success;
  }

  /** A conflict is a message to the user, not an error. */
  isMessage(): boolean {
    const { Message, ConcurrencyAccessDeleted, ConcurrencyAccessDuplicate, ConcurrencyAccessUpdated } = ResultStatus;
    return [Message, ConcurrencyAccessDeleted, ConcurrencyAccessDuplicate, ConcurrencyAccessUpdated].includes(
      this._getStatus(),
    );
  }

  isInterruptionMessage(): boolean {
    return this._getStatus() === ResultStatus.InterruptionMessage;
  }

  hasMessage(): boolean {
    return !Strings.isNullOrWhiteSpace(this._message);
  }

  /** Whether the server sent a title; without one, `Title` gives that of the status. */
  hasTitle(): boolean {
    return !Strings.isNullOrWhiteSpace(this._title);
  }

  /** The box that shows the result; a success without a message has none. */
  toMessageBoxInfo(callback: DialogResultCallback | null = null): MessageBoxInfo | null {
    if (this.isInterruptionMessage()) return this.toQuestion(callback);
    if (this.isMessage() || this.hasMessage()) return this.toMessage(callback);
    return this.isSuccess() ? null : this.toErrorBox(callback);
  }

  private toQuestion(callback: DialogResultCallback | null): MessageBoxInfo {
    if (!callback) throw new InvalidOperationException("_dialogResultCallback ne peut pas être null");
    const buttons = this.DialogResultTextButtons ?? MessageButtonsHelper.toMessageBoxButtons(this.MessageButtons);
    return new MessageBoxInfo(this.Message, this.Title, buttons, this.MessageIcon, callback);
  }

  private toMessage(callback: DialogResultCallback | null): MessageBoxInfo {
    this.useErrorAsMissingMessage();
    const box = new MessageBoxInfo(this.Message, this.Title, MessageBoxButtons.Ok, this.MessageIcon, callback);
    if (this.MessageType !== null) box.messageType = this.MessageType;
    return box;
  }

  private useErrorAsMissingMessage(): void {
    if (this._message !== null) return;
    globals.tracer.log(
      "Erreur dans ResultBase.showMessage : Message vaut null (il n'a pas été retourné par le serveur)",
    );
    this.Message = this.Error;
  }

  private toErrorBox(callback: DialogResultCallback | null): MessageBoxInfo {
    return new MessageBoxInfo(this.Error, this.Title, MessageBoxButtons.Ok, MessageBoxIcon.ErrorWithGif, callback);
  }

  /** Shows the error, even if the server also sent a message. */
  showError(callback: DialogResultCallback | null = null): void {
    if (this.isMessage()) {
      this.showMessage(callback);
      return;
    }
    const box = this.toErrorBox(callback);
    box.reOpenWaitPopup = true;
    showAndCallback(box);
  }

  showMessage(callback: DialogResultCallback | null = null): void {
    const box = this.toMessageBoxInfo(callback ?? (() => {}));
    if (!box) {
      callback?.(DialogResult.Ok);
      return;
    }
    this.useErrorAsMissingMessage();
    showAndCallback(box);
  }

  showInterruption(callback: InterruptionCallback): void {
    showInterruption(this, callback);
  }
}

const toTextButton = (button: ServerTextButton): IDialogResultTextButton => ({
  buttonText: button.ButtonText,
  dialogResult: button.DialogResult,
  isImportant: button.ImportantButton,
  validatingButton: button.ValidatingButton,
});
