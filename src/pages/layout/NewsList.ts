import { createElement, type HtmlElement, queryAll } from "../../platform/elements.js";
import type { NewsFeed } from "./NewsFeed.js";
import type { NewsItem } from "./NewsItem.js";
import { buildNewsCard } from "./newsMarkup.js";

const cardMargin = 10;

/** The cards of the news. It reads pages until they fill it, and then whenever the user scrolls to its end. */
export class NewsList {
  readonly alreadyVisibleNews: NewsItem[] = [];
  private readonly content = createElement("div", { className: "newsListContent" });
  private readonly loadingBox = createElement("div", { id: "newsLoadingContainer", className: "newsLoadingContainer" });

  constructor(
    private readonly container: HtmlElement,
    private readonly feed: NewsFeed,
    private readonly onFirstPage: () => void,
  ) {
    Object.assign(this.content.style, { height: "100%", overflowY: "auto" });
    container.appendChild(this.content);
    container.appendChild(this.loadingBox);
    this.content.addEventListener("scroll", () => this.onScroll());
  }

  /** Shows the list from its top. Nothing is read again, but a filling that failed or was cut short goes on. */
  open(): void {
    this.content.scrollTop = 0;
    if (this.feed.newsPageLoaded === 0) this.loadMoreNews();
    else this.loadMoreNewsOnFirstLoad();
  }

  /** The news of the card that holds an element. */
  findNews(element: HtmlElement): NewsItem | undefined {
    return this.alreadyVisibleNews[Number(element.closest(".newsContainer")?.dataset.row)];
  }

  /** A news that is new to the list comes hidden, so that it plays its appearance. */
  buildNewsTemplate(news: NewsItem): string {
    const isKnown = this.alreadyVisibleNews.includes(news);
    if (!isKnown) this.alreadyVisibleNews.push(news);
    return buildNewsCard(news, this.alreadyVisibleNews.indexOf(news), isKnown);
  }

  /** The height that the cards fill. */
  getNewsContainerHeight(): number {
    const card = this.content.lastElementChild?.getBoundingClientRect();
    if (!card) return 0;
    const top = card.top - this.content.getBoundingClientRect().top + this.content.scrollTop;
    return top > 0 ? top + card.height + cardMargin : 0;
  }

  /** A list that its cards don't fill can't be scrolled. */
  private loadMoreNewsOnFirstLoad(): void {
    const hasRoom = this.getNewsContainerHeight() < this.content.clientHeight;
    if (this.feed.shouldLoadMoreNews && hasRoom) this.loadMoreNews();
    else this.feed.newsFirstLoad = false;
  }

  private onScroll(): void {
    const { scrollTop, clientHeight, scrollHeight } = this.content;
    if (Math.round(scrollTop) + clientHeight < scrollHeight || !this.loadMoreNews()) return;
    this.container.classList.add("changelogContainerLoading");
    this.loadingBox.hidden = false;
  }

  private loadMoreNews(): boolean {
    return this.feed.loadMoreNews((news) => this.append(news));
  }

  private append(page: readonly NewsItem[]): void {
    this.content.insertAdjacentHTML("beforeend", page.map((news) => this.buildNewsTemplate(news)).join(""));
    this.loadingBox.hidden = true;
    this.container.classList.remove("changelogContainerLoading");
    for (const card of queryAll(".newsContainer.hide", this.content)) {
      card.classList.remove("hide");
      card.classList.add("show");
    }
    if (this.feed.newsPageLoaded === 1) {
      this.onFirstPage();
      this.loadingBox.classList.add("showLoadingInBottom");
    }
    if (!this.alreadyVisibleNews.length) {
      this.container.innerHTML = '<div class="nothingToShow">Aucune annonce ou nouveauté à afficher</div>';
    }
    this.loadMoreNewsOnFirstLoad();
  }
}
