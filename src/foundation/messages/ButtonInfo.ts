import { ObservableObject } from "../../platform/ObservableObject.js";
import { showError } from "../exceptions/showError.js";
import {
  answerWith,
  type ClickHandler,
  type ClosePopup,
  closeNothing,
  type DialogResultCallback,
  isConfirmation,
} from "./clickHandlers.js";
import { DialogResult } from "./DialogResult.js";
import { iconHtml } from "./iconHtml.js";
import { UiElementType } from "./UiElementType.js";

/** Describes a button of a message box by its caption and the answer that it gives. */
export interface IDialogResultTextButton {
  buttonText: string;
  dialogResult: DialogResult;
  /** Icon. */
  htmlImage?: string | null;
  /** By default, "Ok" and "Yes" are the important answers. */
  isImportant?: boolean;
  validatingButton?: boolean;
}

interface ButtonOptions {
  validate?: boolean;
  isImportant?: boolean;
  imageHtml?: string;
  enabled?: boolean;
  title?: string;
}

/** A button of a popup. */
export class ButtonInfo extends ObservableObject {
  text: string;
  visible = true;
  enabled: boolean;
  /** Tooltip. */
  title: string;
  /** Icon shown with the caption. */
  imageHtml: string;
  /** The button is part of the popup's content, not of the bar below it. */
  innerHtml = false;
  /** A click first validates the popup's inputs. */
  validate: boolean;
  /** Shown as the primary action. */
  isImportant: boolean;
  callback: ((close?: ClosePopup | null) => void) | null;

  constructor(text: string, onClick?: ClickHandler | null, options: ButtonOptions = {}) {
    super();
    this.text = text;
    this.callback = onClick ? showingErrors(onClick) : null;
    this.validate = options.validate ?? false;
    this.isImportant = options.isImportant ?? true;
    this.imageHtml = options.imageHtml ?? "";
    this.enabled = options.enabled ?? true;
    this.title = options.title ?? "";
  }

  /** A button that answers a message box. Its icon and its importance follow from the result. */
  static forResult(text: string, result: DialogResult, callback: DialogResultCallback | null): ButtonInfo {
    const isImportant = isConfirmation(result);
    const imageHtml = ButtonInfo.getIconHtml(result);
    return new ButtonInfo(text, answerWith(result, callback), { validate: isImportant, isImportant, imageHtml });
  }

  static forTextButton(button: IDialogResultTextButton, callback: DialogResultCallback | null): ButtonInfo {
    const { buttonText, dialogResult, htmlImage, isImportant = isConfirmation(dialogResult) } = button;
    return new ButtonInfo(buttonText, answerWith(dialogResult, callback), { isImportant, imageHtml: htmlImage ?? "" });
  }

  static getSelectIconHtml = () => iconHtml("check");
  static getSaveIconHtml = () => iconHtml("check");
  static getOkIconHtml = () => iconHtml("check");
  static getYesIconHtml = () => iconHtml("check");
  static getNoIconHtml = () => iconHtml("times");
  static getCancelIconHtml = () => iconHtml("times");
  static getDeleteIconHtml = () => iconHtml("delete");
  static getWarningIconHtml = () => iconHtml("danger");
  static getUndoIconHtml = () => iconHtml("undo");

  /** Only the usual answers have an icon. */
  static getIconHtml(result: DialogResult): string {
    const { No, Cancel } = DialogResult;
    if (isConfirmation(result)) return ButtonInfo.getOkIconHtml();
    return result === No || result === Cancel ? ButtonInfo.getNoIconHtml() : "";
  }

  static initDefaultHtmlImages(buttons: readonly IDialogResultTextButton[]): void {
    for (const button of buttons) button.htmlImage ||= ButtonInfo.getIconHtml(button.dialogResult);
  }

  setInnerHtml(): this {
    this.innerHtml = true;
    return this;
  }

  /** A button that looks and acts like this one, but whose clicks pass through `guard`. */
  guardedBy(guard: (onClick: ClickHandler) => ClickHandler): ButtonInfo {
    const button = new ButtonInfo("", null, { validate: this.validate });
    button.sync(this);
    const onClick = guard((close) => this.callback?.(close));
    // An element of the message that stands for the button answers nothing, and may be clicked again.
    button.callback = (close) => (close || !this.innerHtml ? onClick(close ?? closeNothing) : this.callback?.());
    return button;
  }

  type(): UiElementType {
    return UiElementType.ButtonInfo;
  }

  /** From now on this button looks and acts like another one. */
  sync(button: ButtonInfo): void {
    const copy = () => {
      this.set("text", button.text);
      this.set("visible", button.visible);
      this.set("enabled", button.enabled);
      this.set("title", button.title);
      this.imageHtml = button.imageHtml;
      this.innerHtml = button.innerHtml;
      this.isImportant = button.isImportant;
    };
    copy();
    button.bind("change", copy);
    this.callback = (close) => button.callback?.(close);
  }
}

const showingErrors =
  (onClick: ClickHandler) =>
  (close?: ClosePopup | null): void => {
    try {
      onClick(close ?? closeNothing);
    } catch (error) {
      showError(error, () => {});
    }
  };
