import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { getJson } from "../../platform/getJson.js";
import { globals } from "../../shared.js";
import { NewsItem } from "./NewsItem.js";

/** A read that never ended would hold back all the following ones. */
const readTimeout = 30_000;

/** Reads the news from the server, page by page and one page at a time. */
export class NewsFeed {
  newsPageLoaded = 0;
  /** False once a page wasn't full. */
  shouldLoadMoreNews = true;
  /** Until the panel is filled, a read tells the server that the user has seen what was unread. */
  newsFirstLoad = true;
  private isReading = false;

  constructor(
    private readonly pageSize: number,
    private readonly hasUnreadNews: boolean,
  ) {}

  /** Answers whether a read began. One that fails calls nothing back, and the next asks for the same page. */
  loadMoreNews(callback: (news: NewsItem[]) => void): boolean {
    if (this.isReading || !this.shouldLoadMoreNews) return false;
    this.isReading = true;
    const url = globals.KelmConfig.buildUrlFromController("News/GetLastNews");
    getJson(url, this.getNextQuery(), readTimeout, (outcome) => {
      this.isReading = false;
      const received = "data" in outcome ? (outcome.data as { Data?: unknown } | null)?.Data : null;
      if (!Array.isArray(received)) return;
      this.newsPageLoaded++;
      this.shouldLoadMoreNews = received.length >= this.pageSize;
      callback(received.map((news) => buildWithProperties(news, NewsItem)));
    });
    return true;
  }

  private getNextQuery() {
    const { pageSize, newsPageLoaded } = this;
    const _saveLastReadDate = this.hasUnreadNews && this.newsFirstLoad;
    return { _saveLastReadDate, page: newsPageLoaded + 1, pageSize, skip: newsPageLoaded * pageSize, take: pageSize };
  }
}
