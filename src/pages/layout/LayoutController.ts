/*
 * Runs the header of a web page and the panel of news that slides over it. `init` binds the header
 * and, where the page has a panel, fills it and attaches its listeners; no news is read until the
 * panel first opens. From then on one NewsList is kept and only reopened. A click in a card is led
 * back to its news, whose popup takes the place of the overlay until it is cancelled. The two
 * account actions ask the server first and leave the page only when it agrees.
 */
import type { eNewsType } from "../../codes/products/eNewsType.js";
import { closeThen } from "../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { toInteger } from "../../foundation/texts/conversions.js";
import {
  createElement,
  emptySection,
  type HtmlElement,
  onClickWithin,
  query,
  queryAll,
  stackingOrderOf,
} from "../../platform/elements.js";
import { goToAddress, pageDocument, replaceAddress } from "../../platform/page.js";
import { failureBox } from "../../services/pageControllers/failureBox.js";
import { PageController } from "../../services/pageControllers/PageController.js";
import { OpenPageContext } from "../../services/popups/OpenPageContext.js";
import { bindSection } from "../../services/widgets/DataBinding.js";
import { globals } from "../../shared.js";
import { DetailledNewsItem } from "./DetailledNewsItem.js";
import { wireHeaderMenu } from "./headerMenu.js";
import { NewsFeed } from "./NewsFeed.js";
import type { NewsItem } from "./NewsItem.js";
import { NewsList } from "./NewsList.js";
import {
  buildInfosNews,
  buildInternalCommentFieldSet,
  buildWorkItemsFieldSet,
  getDetailPopupContent,
} from "./newsMarkup.js";

/**
 * `initNews` looks up `changelogContainer` in this markup and listens for clicks on
 * `closeChangelog`, so these names must stay in step with it.
 */
const panelMarkup =
  '<div class="changelogHeader"><i class="qfx qfx-bell"></i><span>Annonces et nouveautés</span>' +
  '<i class="qfx qfx-times closeChangelog"></i></div><div id="changelogContainer"></div>';

/**
 * A count of 150 is shown as 99.
 */
const largestBadgeNumber = 99;

/** The header of the web pages: its menus, and the panel of the news. The page's styles slide and fade the panel. */
export class LayoutController extends PageController {
  /**
   * These functions don't use `this`, so they can be taken off the class and called on their own.
   */
  static readonly buildInfosNews = buildInfosNews;
  static readonly getDetailPopupContent = getDetailPopupContent;
  static readonly buildWorkItemsFieldSet = buildWorkItemsFieldSet;
  static readonly buildInternalCommentFieldSet = buildInternalCommentFieldSet;

  readonly newsCardsNumber = 10;
  // The administration pages have no news.
  changelogPanel: HtmlElement | null = null;
  changelogContainer: HtmlElement | null = null;
  newsOverlay: HtmlElement | null = null;
  badgeNewsUnread: HtmlElement | null = null;
  /** Built when the panel first opens. */
  newsList: NewsList | null = null;

  /** The content of the page has a controller of its own. */
  override init(): void {
    // A page without a header menu binds the empty section instead of failing.
    bindSection(query("#headerMenu") ?? emptySection, this);
    wireHeaderMenu();
    const panel = query("#changelogPanel");
    // Both elements are needed. Otherwise the fields below stay null, which is why the methods
    // test them before use.
    if (panel && query("#changelogAccessButton")) this.initNews(panel);
  }

  changeCabinet(): void {
    askServer("Login/ChangeCabinet", "Déconnexion...", () => replaceAddress(siteAddress("")));
  }

  /**
   * The server answers the id of the linked account. It is encoded into the address, and a missing
   * one leaves the parameter empty.
   */
  openClientArea(): void {
    askServer("ClientArea/GetCustomerAccountIdLinked", "Chargement de l'espace client...", (accountId) =>
      goToAddress(siteAddress(`espace-client?_accountid=${encodeURIComponent(String(accountId ?? ""))}`)),
    );
  }

  private initNews(panel: HtmlElement): void {
    // Must come before the lookup of the container, which only exists once this markup is in
    // place.
    panel.innerHTML = panelMarkup;
    this.changelogPanel = panel;
    this.changelogContainer = query("#changelogContainer", panel);
    // An overlay that the page already has is used again, so that no second one is added.
    this.newsOverlay = query(".news-overlay") ?? addOverlay();
    this.badgeNewsUnread = query("#badgeNewsUnread");
    this.setZIndex();
    this.newsOverlay.addEventListener("click", () => this.closeChangelog());
    onClickWithin(panel, ".closeChangelog", () => this.closeChangelog());
    // The listeners sit on the panel because the cards come later, page by page. A click that
    // leads to no news does nothing.
    const onCardClick = (selector: string, open: (news: NewsItem) => void) =>
      onClickWithin(panel, selector, (element) => {
        const news = this.newsList?.findNews(element);
        if (news) open(news);
      });
    onCardClick(".openNewsDetailsPopup", (news) =>
      this.openNewsDetailsPopup(news.Id, news.Title, news.Description, news.Date, news.Type),
    );
    onCardClick(".openMorePopupNews", (news) => this.openMorePopupNews(news.Id));
    this.setUnreadNewsNumber();
  }

  /** Above the windows that are open in the page. */
  setZIndex(): void {
    // With dialogs at 10 and 40 the overlay gets 40 and the panel 41. Without a dialog they get 0
    // and 1, thanks to the leading 0.
    const highest = Math.max(0, ...queryAll("dialog, [role=dialog]").map(stackingOrderOf));
    if (this.changelogPanel) this.changelogPanel.style.zIndex = String(highest + 1);
    if (this.newsOverlay) this.newsOverlay.style.zIndex = String(highest);
  }

  onOpenChangelog(): void {
    // The panel must be shown before the list opens: the list compares the height of its cards
    // with its own, and both measure 0 while it isn't displayed. It would then take itself for
    // full and stop reading.
    this.showPanel(true);
    if (!this.newsList) this.buildNewsCards();
    else this.newsList.open();
  }

  closeChangelog(): void {
    this.showPanel(false);
  }

  private showPanel(isShown: boolean): void {
    const panel = this.changelogPanel;
    if (!panel) return;
    panel.classList.toggle("showChangelog", isShown);
    panel.classList.toggle("hideChangelog", !isShown);
    panel.hidden = !isShown;
    this.showOverlay(isShown);
  }

  private showOverlay(isShown: boolean): void {
    if (this.newsOverlay) this.newsOverlay.hidden = !isShown;
  }

  buildNewsCards(): void {
    if (!this.changelogContainer) return;
    // Whether there is unread news is read from the badge's text, so `setUnreadNewsNumber` must
    // have run before. The feed uses it to tell the server that the news has been seen.
    const feed = new NewsFeed(this.newsCardsNumber, toInteger(this.badgeNewsUnread?.textContent) > 0);
    // The badge goes away only when the first page has arrived; after a failed read it stays.
    this.newsList = new NewsList(this.changelogContainer, feed, () => this.hideUnreadNewsBadge());
    this.newsList.open();
  }

  openNewsDetailsPopup(
    newsId: string,
    title: string | null,
    description: string | null,
    date: Date | null,
    type: eNewsType,
  ): void {
    const request = {
      url: "News/GetNewsDetails",
      params: { _newsId: newsId },
      dataClass: DetailledNewsItem,
      waitPopupMessage: "Chargement...",
    };
    // The title, description, date and type come from the card. The server only adds the internal
    // comment and the work items.
    globals.KelmTools.Ajax.getItemResult(request, (result) => {
      if (!result.isSuccess()) return showAndCallback(failureBox(result));
      // A success without data still opens the popup, just without the two internal sections.
      const { InternalComment, TeamWorkItems } = result.Data ?? new DetailledNewsItem();
      const context = new OpenPageContext();
      context.content = getDetailPopupContent(title, description, InternalComment, TeamWorkItems, date, type);
      context.autoriseMenu = false;
      context.size(900, 0);
      this.openOverPanel(context);
    });
  }

  openMorePopupNews(newsId: string): void {
    this.openOverPanel(this.buildShowNewsContext(newsId));
  }

  /** A popup darkens the page itself. */
  private openOverPanel(context: OpenPageContext): void {
    // The panel stays open beneath the popup, so its overlay has to come back once the popup is
    // cancelled.
    context.onCanceled = closeThen(() => this.showOverlay(true));
    this.showOverlay(false);
    globals.ThePopupManager.openPopup(context);
  }

  setUnreadNewsNumber(): void {
    const count = globals.KelmConfig.unreadNewsNumber ?? 0;
    // A count that is missing, zero or negative leaves the badge as the page brought it.
    if (count <= 0 || !this.badgeNewsUnread) return;
    this.setNumberOnUnreadNewsBadge(count);
    this.badgeNewsUnread.hidden = false;
  }

  setNumberOnUnreadNewsBadge(count: number): void {
    if (this.badgeNewsUnread) this.badgeNewsUnread.textContent = String(Math.min(count, largestBadgeNumber));
  }

  hideUnreadNewsBadge(): void {
    // Only hides the badge. Its text stays, so it can't serve to tell whether the badge is
    // visible.
    if (this.badgeNewsUnread) this.badgeNewsUnread.hidden = true;
  }
}

/**
 * An empty path leads to the root of the site.
 */
const siteAddress = (path: string) => globals.KelmConfig.buildUrlFromController(path);

/** These actions refuse through the reply's own flag, whatever its status. */
function askServer(url: string, waitPopupMessage: string, onSuccess: (data: unknown) => void): void {
  globals.KelmTools.Ajax.getItemResult({ url, waitPopupMessage }, (result) => {
    if (result.IsSuccess) onSuccess(result.Data);
    else showAndCallback(failureBox(result));
  });
}

function addOverlay(): HtmlElement {
  // Starts hidden, as the panel is closed until the user opens it.
  const overlay = createElement("div", { className: "news-overlay", hidden: true });
  pageDocument().body.appendChild(overlay);
  return overlay;
}
