/*
 * Builds the markup of the news as strings: a card for the list, and the content of the details
 * for a popup or a mail. Plain texts are escaped and Markdown goes through `renderMarkdown` before
 * either is put between tags. The small helpers that write boxes, frames and mail sections take
 * their content as finished markup, so a new caller has to escape first. A flag chooses between
 * the frames of the popup and the headings of the mail.
 */
import { eNewsType, eNewsTypeHelper } from "../../codes/products/eNewsType.js";
import { UserType } from "../../codes/products/UserType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { globals } from "../../shared.js";
import type { TeamWorkItems, WorkItem } from "./DetailledNewsItem.js";
import { isWebAddress, type MarkdownRenderer, renderMarkdown } from "./markdown.js";
import type { NewsItem } from "./NewsItem.js";

/**
 * Neither argument is escaped here.
 */
const box = (className: string, content: string) => `<div class="${className}">${content}</div>`;

/** A version is dated by its month. */
export function buildInfosNews(date: Date | null, type: eNewsType): string {
  // `getMonth` counts from 0 and the month names from 1: for 3 August 2021 it gives 7, so 8 is
  // looked up. A version without a date takes the other branch, like an announcement.
  const dateText =
    date && type === eNewsType.Version
      ? `${Dates.getMonthNameByNumber(date.getMonth() + 1)} ${date.getFullYear()}`
      : Dates.getDefaultDateText(date);
  return `${dateText} - ${eNewsTypeHelper.toInfos(type)}`;
}

/** `row` leads from a click in the card back to its news. */
export function buildNewsCard(news: NewsItem, row: number, isShown: boolean): string {
  // Only internal users get the class that makes the title open the details; for the others it is
  // plain text.
  const hasDetails = globals.KelmConfig.logedUserType === UserType.Internal;
  const logo = `<span class="newsLogo">${eNewsTypeHelper.toIcon(news.Type)}</span>`;
  const title = `<span${hasDetails ? ' class="openNewsDetailsPopup"' : ""}>${escapeText(news.Title)}</span>`;
  const header = box("newsInfos", buildInfosNews(news.Date, news.Type)) + box("newsTitle", logo + title);
  const content =
    box("newsHeader", header) +
    box("newsMarkdown", renderMarkdown(news.Description)) +
    (news.IsPopupVisibleAtLogin ? box("openMorePopupNews", "<a>En savoir plus</a>") : "");
  // A hidden card is switched to "show" by the list right after its insertion. The row is the
  // news's index in the list's array, so that array must keep its order.
  return `<div class="newsContainer ${isShown ? "show" : "hide"}" data-row="${row}">${content}</div>`;
}

const frame = (title: string, content: string, className?: string) =>
  `<fieldset${className ? ` class="${className}"` : ""}><legend>${title}</legend>${content}</fieldset>`;

/** A mail has no style sheet, so headings and rules stand for the frames. */
const mailSection = (title: string, content: string, subtitle = "") =>
  `<h3>${title}</h3>${subtitle}<hr />${content}<br /><br />`;

/**
 * The description is present in any case, while the comment and the work items are empty strings
 * when they have nothing to say. The mail flag must reach each section, or frames and headings
 * would mix.
 */
export function getDetailPopupContent(
  title: string | null,
  description: string | null,
  internalComment: string | null,
  teamWorkItems: TeamWorkItems | null,
  date: Date | null,
  type: eNewsType,
  isForMail = false,
): string {
  const heading = `<h2>${escapeText(title)}</h2>${isForMail ? "<br /><br />" : ""}`;
  const sections =
    buildDescription(description, buildInfosNews(date, type), isForMail) +
    buildInternalCommentFieldSet(internalComment, globals.TheMarkdownRenderer, isForMail) +
    buildWorkItemsFieldSet(teamWorkItems, isForMail);
  return box("newsDetailPopup", heading + box("newsDetailsContainer", sections));
}

function buildDescription(description: string | null, infos: string, isForMail: boolean): string {
  const text = Strings.isNullOrWhiteSpace(description)
    ? "Aucune description disponible pour cette nouveauté"
    : renderMarkdown(description);
  const content = box("newsDescriptionContainer", text);
  if (isForMail) return mailSection("Description", content, `<i>${infos}</i>`);
  return frame("Description", box("newsInfos", infos) + content, "newsDescriptionFieldset newsMarkdown");
}

export function buildInternalCommentFieldSet(
  comment: string | null,
  renderer?: MarkdownRenderer,
  isForMail = false,
): string {
  if (Strings.isNullOrWhiteSpace(comment)) return "";
  // Without a renderer of its own, the call lets `renderMarkdown` take the global one.
  const [title, content] = ["Commentaire interne", renderMarkdown(comment, renderer)];
  return isForMail ? mailSection(title, content) : frame(title, content, "newsMarkdown");
}

export function buildWorkItemsFieldSet(teamWorkItems: TeamWorkItems | null, isForMail = false): string {
  if (!teamWorkItems) return "";
  // The message stands alone, without frame or heading, in a popup as in a mail.
  if (teamWorkItems.ApiError) return "Une erreur s'est produite lors de la récupération des Work Items";
  const teams = (teamWorkItems.TeamWorkItemLinks ?? []).map(({ TeamName, WorkItems }) => {
    const [name, lines] = [escapeText(TeamName), (WorkItems ?? []).map(buildWorkItemLine).join("")];
    return isForMail ? `<h4>${name}</h4>${lines}` : box("teamName", name) + box("workItemsContainer", lines);
  });
  // Both helpers take the title and the content first. Their third parameters differ in meaning,
  // so none is passed here.
  return (isForMail ? mailSection : frame)("Work Items", teams.join(""));
}

function buildWorkItemLine({ Url, WorkItemId, Title }: WorkItem): string {
  // Number and title are joined before the escape, which thus covers both: 7 and "Fix <b>" give "7
  // Fix &lt;b&gt;".
  const text = escapeText(`${WorkItemId} ${Title ?? ""}`);
  // An address such as "javascript:run()" leaves the text without a link, so the work item is
  // still listed.
  if (!Url || !isWebAddress(Url)) return `<div>${text}</div>`;
  // The address is encoded because a quote in it would otherwise end the attribute. With
  // "noopener" the opened page gets no handle on this one.
  return `<div><a class="workItemLink" href="${Strings.htmlEncode(Url)}" target="_blank" rel="noopener">${text}</a></div>`;
}
