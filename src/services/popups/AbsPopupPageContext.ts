import { type ClickHandler, type ClosePopup, closeThen } from "../../foundation/messages/clickHandlers.js";
import { type UiElement, UiElementManager } from "../../foundation/messages/UiElementManager.js";
import { endClick } from "../../platform/endClick.js";
import { bindSection, type PageSection } from "../widgets/DataBinding.js";

/** What a popup asks of the controller of its page. */
export interface PopupController {
  /** Whether the popup binds the page to its model. */
  _autoBind(): boolean;
  refreshBinding(): void;
  onBinded?(model: object | null): void;
  onPopupActivated(): void;
}

export type ValidateInputs = (
  model: object | null,
  page: PageSection | null,
  form: PageSection | null,
  callback: (isValid: boolean) => void,
) => void;

/**
 * Describes a popup to the service that shows it. A phone shows the title, the content and the buttons in an
 * alert of its host, which also receives the address.
 */
export abstract class AbsPopupPageContext {
  title?: string;
  /** Markup. */
  content?: string;
  /** Controller and action of the page to show, such as "Ged/Scan". */
  url?: string;
  urlParams?: unknown;

  /** Further buttons. Where there are some, a phone shows only them. */
  readonly uiElementManager = new UiElementManager();

  // Each standard button is shown where its callback is set.
  buttonTextOk = "Ok";
  buttonTextYes = "Oui";
  buttonTextNo = "Non";
  buttonTextCancel = "Annuler";
  onOk: ClickHandler | null = null;
  onYes: ClickHandler | null = null;
  onNo: ClickHandler | null = null;
  /** True shows a button that does nothing. */
  onCanceled: ClickHandler | boolean | null = null;

  addElement(element: UiElement): void {
    this.uiElementManager.add(element);
  }

  // The rest is for web pages. Their popup service isn't part of the engine, and calls all this by name.

  buttonTextSave = "Enregistrer";
  buttonTextDelete = "Supprimer";
  buttonTextSelected = "Sélectionner";
  onSave: ClickHandler | null = null;
  onDelete: ClickHandler | null = null;
  onSelected: ClickHandler | null = null;
  /** Adds a button that only closes the popup where `onCanceled` is missing. */
  isDefaultCancelVisible = false;

  /** The server's controller that the page belongs to. */
  controllerName = "";
  controller: PopupController | null = null;
  model: object | null = null;
  page: PageSection | null = null;
  validateInputs: ValidateInputs | null = null;
  /** The page binds the model itself. */
  lateBinding = false;
  helpMessage: string | null = null;
  autoriseMenu = true;
  width: number | null = null;
  /** 0 follows the content. */
  height: number | null = null;
  dynamicSize = false;
  scrollValue = 0;
  /** The handlers that close the popup share it through their `untilClosed`. */
  readonly showing = { isClosed: false };
  private endBinding: (() => void) | null = null;

  isOkButtonVisible = () => Boolean(this.onOk);
  isYesButtonVisible = () => Boolean(this.onYes);
  isNoButtonVisible = () => Boolean(this.onNo);
  isCancelButtonVisible = () => Boolean(this.onCanceled);
  isSaveButtonVisible = () => Boolean(this.onSave);
  isDeleteButtonVisible = () => Boolean(this.onDelete);
  isSelectButtonVisible = () => Boolean(this.onSelected);
  isHelpMessageVisible = () => Boolean(this.helpMessage);
  getOkButtonText = () => this.buttonTextOk;
  getYesButtonText = () => this.buttonTextYes;
  getNoButtonText = () => this.buttonTextNo;
  getCancelButtonText = () => this.buttonTextCancel;
  getSaveButtonText = () => this.buttonTextSave;
  getDeleteButtonText = () => this.buttonTextDelete;
  getSelectedButtonText = () => this.buttonTextSelected;

  init(controllerName: string): void {
    this.controllerName = controllerName;
  }

  size(width: number | null, height: number): void {
    this.width = width;
    this.height = height;
  }

  hideOnCanceled(): void {
    this.onCanceled = false;
  }

  /** What the selecting button does. */
  _onSelected(close: ClosePopup): void {
    this.onSelected?.(close);
  }

  /** Comes before the popup is shown. */
  ___init(): void {
    // The second click of a double click on « Copier » would store the copy unseen, where « Enregistrer » takes its place.
    endClick();
    this.showing.isClosed = false;
    if (this.isDefaultCancelVisible) this.onCanceled ??= closeThen(() => {});
  }

  /** Comes when the page is there, and again when the popup above it has closed (`isPoping`). */
  bind(_section: PageSection, _isPoping?: boolean, _refresh?: boolean): void {}

  /** Whether the page is bound again when the popup above it has closed. */
  mustRebindWhenPoping(): boolean {
    return true;
  }

  defaultBind(section: PageSection, _isPoping = false, refresh = false): void {
    const { controller, lateBinding, model } = this;
    const isAutomatic = !lateBinding && (controller?._autoBind() ?? true);
    if (!model || !(refresh || isAutomatic)) return;
    this.unbind();
    if (controller) controller.refreshBinding();
    else this.endBinding = bindSection(section, model);
  }

  unbind(): void {
    this.endBinding?.();
    this.endBinding = null;
  }

  onBinded(): void {
    this.controller?.onBinded?.(this.model);
  }

  onPopupActivated(): void {
    this.controller?.onPopupActivated();
  }
}
