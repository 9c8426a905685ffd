/*
 * Checks the header's news markup, its Markdown filter and its two ways of leaving the page. The
 * markup tests call plain functions and compare strings, first without a Markdown renderer and
 * then with small ones made on the spot. The last test installs doubles for the host and the
 * server, replaces the global location, and answers the requests one after the other in the order
 * they were sent.
 */
import { expect, test, vi } from "vitest";
import { eNewsType } from "../../codes/products/eNewsType.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { LayoutController } from "./LayoutController.js";
import { renderMarkdown } from "./markdown.js";

const { Version, Announcement } = eNewsType;
/**
 * Months count from 0 here, so 7 is August, which the expected texts show as "Aout" and "08".
 */
const day = new Date(2021, 7, 3);
const { buildInfosNews, getDetailPopupContent } = LayoutController;

test("a version is dated by its month, an announcement by its day", () => {
  expect(buildInfosNews(day, Version)).toBe("Aout 2021 - Amélioration");
  expect(buildInfosNews(day, Announcement)).toBe("03/08/2021 - Annonce");
});

test.each([false, true])("no text of the details brings markup or a script (for a mail: %s)", (isForMail) => {
  const text = "<img src=x>";
  const WorkItems = ['https://w.example/"><img', "javascript:run()"].map((Url) => ({
    Url,
    WorkItemId: 7,
    Title: text,
  }));
  const teams = { TeamWorkItemLinks: [{ TeamName: text, WorkItems }] };
  const content = getDetailPopupContent(text, `${text}\nsuite`, text, teams, day, Version, isForMail);
  expect(content).not.toMatch(/<img|javascript:/);
  // Seven pieces mean six escaped copies: the title, the description, the comment, the team name
  // and the titles of the two work items.
  expect(content.split("&lt;img src=x&gt;")).toHaveLength(7);
  // The quote in the address is encoded too, so it can't end the href early.
  expect(content).toContain('href="https://w.example/&quot;&gt;&lt;img"');
  expect(content).toContain("&gt;<br />suite");
  expect([content.includes("<fieldset"), content.includes("<h4>")]).toEqual([!isForMail, isForMail]);
});

test("details leave out the sections that have nothing to say", () => {
  // Blank texts count as empty: the description gets its fallback sentence, while the comment and
  // the work items vanish.
  const content = getDetailPopupContent("T", " ", " ", null, day, Version);
  expect(content).toContain("Aucune description disponible pour cette nouveauté");
  expect(content).not.toMatch(/Commentaire interne|Work Items/);
  expect(LayoutController.buildWorkItemsFieldSet({ ApiError: true })).toMatch(/^Une erreur s'est produite/);
});

test("a page's renderer gets no tags, and its links only lead to the web", () => {
  // This renderer only knows links and copies the rest, so what happens to the tags is the work of
  // renderMarkdown alone.
  const render = (markdown: string) => markdown.replace(/\[(\w+)\]\((\S+)\)/g, '<a href="$2">$1</a>');
  expect(renderMarkdown("> <script> [a](https://a.example) [b](JavaScript:run) [c](data:x)", { render })).toBe(
    '> &lt;script> <a href="https://a.example">a</a> <a>b</a> <a>c</a>',
  );
});

test.each([
  [
    "an address that stands in a title",
    `<a href="https://x" title=" href='">a</a>' <a href="javascript:run()" title="'">b</a>`,
    `<a href="https://x" title=" href='">a</a>' <a title="'">b</a>`,
  ],
  [
    "an address that ends its own quotes",
    '<img src="https://x/"onerror="run()" alt="b" />',
    '<img src="https://x/" alt="b" />',
  ],
  [
    "other quotes, or none",
    `<a title='"' HREF=javascript:run()>a</a><a href=https://x>b</a>`,
    '<a title="&quot;">a</a><a href="https://x">b</a>',
  ],
  ["a tag that never ends", 'a <a title="b onclick=run()', 'a &lt;a title="b onclick=run()'],
  [
    "an encoded or broken scheme",
    '<a href="&#106;avascript:run()">a</a><a href="java\tscript:run()">b</a>',
    "<a>a</a><a>b</a>",
  ],
])("a news text runs no script through %s", (_case, rendered, expected) => {
  // The renderer ignores its input and answers the prepared markup, so only the filter behind it
  // is tested.
  expect(renderMarkdown("", { render: () => rendered })).toBe(expected);
});

test("the page is only left when the server's flag says so", () => {
  const [host, server, location] = [HostDouble.install(), ServerDouble.install(), { href: "", replace: vi.fn() }];
  vi.stubGlobal("location", location);
  const layout = new LayoutController();
  layout.changeCabinet();
  server.sent[0]?.reply({ Status: 0, IsSuccess: false });
  host.press("Ok");
  expect(location.replace).not.toHaveBeenCalled();
  layout.changeCabinet();
  server.sent[1]?.reply({ IsSuccess: true });
  // Exactly once also proves that the refused first request didn't leave the page later.
  expect(location.replace).toHaveBeenCalledExactlyOnceWith("https://olva.example/v1/");
  layout.openClientArea();
  server.sent[2]?.reply({ IsSuccess: true, Data: "a&b" });
  // The "&" of the account must arrive as %26, or it would begin another parameter.
  expect(location.href).toBe("https://olva.example/v1/espace-client?_accountid=a%26b");
});
