import type { ClickHandler } from "../../foundation/classes/clickHandlers.js";
import { type UiElement, UiElementManager } from "../../foundation/classes/UiElementManager.js";
import type { PopupPageController } from "../pageController/PopupPageController.js";

/**
 * Describes a popup to the service that shows it. A phone shows the title, the content and the buttons in an
 * alert of its host, which also receives the address; the rest is for web pages.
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
  buttonTextSave = "Enregistrer";
  buttonTextDelete = "Supprimer";
  buttonTextSelected = "Sélectionner";
  onOk: ClickHandler | null = null;
  onYes: ClickHandler | null = null;
  onNo: ClickHandler | null = null;
  /** True shows a button that does nothing. */
  onCanceled: ClickHandler | boolean | null = null;
  onSave: ClickHandler | null = null;
  onDelete: ClickHandler | null = null;
  onSelected: ClickHandler | null = null;
  /** Web pages add a button that only closes the popup where `onCanceled` is missing. */
  isDefaultCancelVisible = false;

  /** The server's controller that the page belongs to. */
  controllerName = "";
  controller: PopupPageController | null = null;
  model: object | null = null;
  /** The page binds the model itself. */
  lateBinding = false;
  helpMessage: string | null = null;
  autoriseMenu = true;
  width: number | null = null;
  /** 0 follows the content. */
  height: number | null = null;
  dynamicSize = false;

  init(controllerName: string): void {
    this.controllerName = controllerName;
  }

  size(width: number | null, height: number): void {
    this.width = width;
    this.height = height;
  }

  addElement(element: UiElement): void {
    this.uiElementManager.add(element);
  }
}
