import { AbstractMethodException } from "../../foundation/exceptions/AbstractMethodException.js";
import { last, single } from "../../foundation/lists/elements.js";
import { ButtonInfo } from "../../foundation/messages/ButtonInfo.js";
import { closeThen, closeTopPage, untilClosed } from "../../foundation/messages/clickHandlers.js";
import type { ItemResult } from "../../foundation/requests/ItemResult.js";
import {
  createElement,
  emptySection,
  type HtmlElement,
  type PageEvent,
  query,
  type Searchable,
} from "../../platform/elements.js";
import { openInNewTab } from "../../platform/page.js";
import { globals } from "../../shared.js";
import { OpenPageContext } from "../popups/OpenPageContext.js";
import { pushAndOpenWaitPopup } from "../popups/WaitPopupMessageStackManager.js";
import { bindSection } from "../widgets/DataBinding.js";
import { initFieldsComportment } from "../widgets/fieldBehaviours.js";

/** Base of the controllers of web pages. The apps show no page of the engine. */
export class PageController {
  inPopup(): boolean {
    return false;
  }

  /** Whether `init` binds the page to the controller itself. */
  _autoBind(): boolean {
    return true;
  }

  /** A popup calls it once it has bound its page. */
  onBinded(_model: object | null): void {}

  isWidgetValidationActive(): boolean {
    return true;
  }

  /** Such a controller overrides `initAsynch`, and is started with a callback. */
  isAsync(): boolean {
    return false;
  }

  initController(callback?: (() => void) | null): void {
    if (callback) {
      this.initControllerAsynch(callback);
      return;
    }
    this.init();
    this.terminateInit(globals.KelmConfig.isModeReadOnly());
  }

  initControllerAsynch(callback?: (() => void) | null): void {
    this.initAsynch(() => {
      this.terminateInit(globals.KelmConfig.isModeReadOnly());
      callback?.();
    });
  }

  init(): void {
    if (!this.inPopup() && this._autoBind()) bindSection(query("#pageContent") ?? emptySection, this);
  }

  initAsynch(_done: () => void): void {
    throw new AbstractMethodException(this, "initAsynch");
  }

  terminateInit(isReadOnly: boolean): void {
    initFieldsComportment(isReadOnly);
  }

  /** For a part of the page that was loaded later. */
  initFieldsComportment(section: Searchable): void {
    initFieldsComportment(globals.KelmConfig.isModeReadOnly(), section);
  }

  _getActionButtonsContainer(inPopup = false): HtmlElement | null {
    if (!inPopup && !this.inPopup()) return query("#actionButtons");
    return query("#actionButtons", last(globals.ThePopupManager.contexts).page ?? emptySection);
  }

  /** A text makes a new button. The result of a search must be one element, and isn't given back. */
  _addActionButton(
    button: string | HtmlElement | HtmlElement[],
    inPopup: boolean,
    onClick: (event: PageEvent) => void,
  ): HtmlElement | null {
    const given = Array.isArray(button) ? single(button) : button;
    const element = typeof given === "string" ? createElement("input", { type: "button", value: given }) : given;
    element.style.marginRight = "3px";
    element.addEventListener("click", onClick);
    this._getActionButtonsContainer(inPopup)?.appendChild(element);
    return Array.isArray(button) ? null : element;
  }

  onSupport(): void {
    globals.ThePopupHelper?.openSupportPopup?.();
  }

  myWebSiteFeatureClicked(): void {
    const open = (result: ItemResult) => {
      if (result.isSuccess() && typeof result.Data === "string") openInNewTab(result.Data);
      else result.showError();
    };
    pushAndOpenWaitPopup("Ouverture du site...<br />Veuillez patienter...", open, (close) =>
      globals.KelmTools.Ajax.getItemResult({ url: "Login/GetOpenWebSiteUrl" }, close),
    );
  }

  displayYrselIntroductionPopup(): void {
    globals.ThePopupManager.openPopup(pageContext("Home/YrselIntroduction", 800, "Ne plus afficher"));
  }

  displayMigrationFromKmvToKmvaPopup(): void {
    globals.ThePopupManager.openPopup(pageContext("Home/MigrationFromKmvToKmva", 600));
  }

  /** Shows the news one by one from the end of the list, which it empties. One that is only closed stays unread. */
  displayAllUnreadLatestNews(newsIds: string[] | null, callback: () => void): void {
    const newsId = newsIds?.pop();
    if (newsId === undefined) {
      callback();
      return;
    }
    const showNext = () => this.displayAllUnreadLatestNews(newsIds, callback);
    const context = this.buildShowNewsContext(newsId);
    // The server's reply may come when this one is closed, and the user at work in another popup.
    const goOn = untilClosed(closeThen(showNext));
    context.onCanceled = goOn;
    const onMarked = () => goOn(closeTopPage);
    const imageHtml = ButtonInfo.getOkIconHtml();
    context.addElement(new ButtonInfo("Ne plus afficher", () => markAsRead(newsId, onMarked), { imageHtml }));
    globals.ThePopupManager.openPopup(context);
  }

  buildShowNewsContext(newsId: string): OpenPageContext {
    const context = pageContext(`Home/ShowNews?newsId=${encodeURIComponent(newsId)}`, 770);
    context.autoriseMenu = false;
    return context;
  }
}

function pageContext(url: string, width: number, buttonText?: string): OpenPageContext {
  const context = new OpenPageContext(buttonText);
  context.url = url;
  context.model = {};
  context.size(width, 0);
  return context;
}

function markAsRead(newsId: string, onMarked: () => void): void {
  globals.KelmTools.Ajax.saveItem({ url: "News/SaveUserNewsPopupRead", params: { _newsId: newsId } }, (result) => {
    if (result.isSuccess()) onMarked();
    else result.showError();
  });
}
