/*
 * Tests the layout around a page: the news panel with its badge, cards and popups, and the header
 * with its menus and fiscal year link. openLayout puts small markup into the host page, starts the
 * layout controller on it and holds back the news reads, which a test then answers one by one
 * through nthRead. Requests that the layout sends to the host are looked up with lastSent. The
 * sizes in the markup decide when the panel counts as full, so they belong to the expected number
 * of reads.
 */
import type { Route } from "playwright-core";
import { expect, test } from "vitest";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { KelmConfigCls } from "../../src/shell/config/KelmConfigCls.js";
import { hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: { body: HtmlElement };
declare const seen: unknown[];

const host = useHostPage();

/** Ten cards leave room in the panel, and twenty don't. */
const layoutPage = `
  <style>#changelogPanel { position: relative } #changelogContainer { height: 450px } .newsContainer { height: 30px; overflow: hidden; font-size: 6px }</style>
  <div id="headerMenu"><a id="changelogAccessButton" data-bind="click: onOpenChangelog">Nouveautés</a><b id="badgeNewsUnread" hidden></b>
    <ul class="big-menu"><li class="big-menu"><a class="disabledLinkIfFiscalYearClosed">Saisie</a></li></ul>
    <a id="fiscalYearClosingLink" href="/close">Clôture</a></div>
  <div id="changelogPanel" hidden></div>`;

/** Gives the reads of the news, which wait for the test's answer. */
async function openLayout(configuration: Partial<KelmConfigCls>): Promise<Route[]> {
  const reads: Route[] = [];
  // The route is only stored, so the page's request stays pending until the test fulfills it. That
  // makes it possible to see that no second read starts meanwhile.
  await host.page.route("**/News/GetLastNews?*", (route) => void reads.push(route));
  await startEngine(host.page);
  await host.page.evaluate(
    ([markup, values]) => {
      const { engine, globals } = daxoModules.importFile("shared");
      Object.assign(globalThis, { seen: [] });
      Object.assign(globals.KelmConfig, values);
      // Stands in for the accounting helper and records that the layout called it.
      Object.assign(globals.KelmTools, { ComptaHelper: { openFiscalYearUnclosingPopup: () => seen.push("reopen") } });
      document.body.innerHTML = markup;
      // Comes last, since the controller works on the markup and the configuration set just above.
      new engine.LayoutController().initController();
    },
    [layoutPage, { rootUrl: host.address, ...configuration }] as const,
  );
  return reads;
}

/**
 * The ids count from n0, and the titles hold angle brackets, so a title inserted as markup would
 * vanish from the text. The values are spread last and can override the fields before them.
 */
const aPage = (length: number, values = {}) => ({
  json: {
    Data: Array.from({ length }, (_, i) => ({
      Id: `n${i}`,
      Date: "2021-08-03T00:00:00",
      Type: 1,
      Title: `<T${i}>`,
      ...values,
    })),
  },
});

async function nthRead(reads: Route[], index: number): Promise<Route> {
  // Waits for an exact count: a read too many makes it fail just as a missing one does.
  await expect.poll(() => reads.length).toBe(index + 1);
  return reads[index] as Route;
}

const lastSent = async (handler: string) => (await hostMessages(host.page)).findLast(({ name }) => name === handler);

test("the news fill their panel, then follow the scrolling: one read at a time, and a failed page again", async () => {
  const { page } = host;
  const reads = await openLayout({ unreadNewsNumber: 150 });
  const cards = page.locator(".newsContainer.show");
  const scrollToEnd = () =>
    page.locator(".newsListContent").evaluate((list) => {
      list.scrollTop = list.scrollHeight;
      // Two events in a row, as quick scrolling sends them; they must start a single read.
      list.dispatchEvent(new Event("scroll"));
      list.dispatchEvent(new Event("scroll"));
    });
  // 150 unread news are shown as 99, the most that the badge displays here.
  expect(await page.textContent("#badgeNewsUnread:visible")).toBe("99");
  await page.click("#changelogAccessButton");
  await (await nthRead(reads, 0)).fulfill(aPage(10));
  // Nobody has scrolled yet: ten cards of 30px don't fill the panel, so it asks for the second
  // page by itself. Twenty do, and the reads stop there.
  await (await nthRead(reads, 1)).fulfill(aPage(10));
  await expect.poll(() => cards.count()).toBe(20);
  expect(await page.isVisible("#badgeNewsUnread")).toBe(false);

  await scrollToEnd();
  await (await nthRead(reads, 2)).fulfill({ status: 500 });
  // Scrolls again at each try, because the page accepts a new read only after it has dealt with
  // the failure. The held fourth read then keeps the count at 4.
  await expect.poll(() => scrollToEnd().then(() => reads.length)).toBe(4);
  // Three cards instead of ten mean that the news end here, so the scroll that follows asks for
  // nothing more.
  await reads[3]?.fulfill(aPage(3));
  await expect.poll(() => cards.count()).toBe(23);
  await scrollToEnd();

  await page.dispatchEvent(".closeChangelog", "click");
  expect(await page.isVisible("#changelogPanel")).toBe(false);
  await page.click("#changelogAccessButton");
  // The list starts at its top when the panel reopens, with the cards it already had.
  expect(await page.locator(".newsListContent").evaluate((list) => list.scrollTop)).toBe(0);
  // Four reads in all. The page number sets the skip, (3 - 1) * 10 = 20, and the failed third page
  // is asked for again with the same numbers.
  expect(reads.map((read) => read.request().url().split("?")[1])).toEqual([
    "_saveLastReadDate=true&page=1&pageSize=10&skip=0&take=10",
    "_saveLastReadDate=true&page=2&pageSize=10&skip=10&take=10",
    "_saveLastReadDate=false&page=3&pageSize=10&skip=20&take=10",
    "_saveLastReadDate=false&page=3&pageSize=10&skip=20&take=10",
  ]);
  expect(await page.locator(".openNewsDetailsPopup, .openMorePopupNews").count()).toBe(0);
  expect(host.errors).toEqual([]);
});

test("a panel whose first read failed reads again when it reopens, and may have nothing to show", async () => {
  const { page } = host;
  const reads = await openLayout({});
  await page.click("#changelogAccessButton");
  // A reply of HTTP 200 whose Status is 2 counts as a failed read as well.
  await (await nthRead(reads, 0)).fulfill({ json: { Status: 2 } });
  // The button is clicked again until the second read starts, as the failure may not be dealt with
  // at the first click.
  await expect.poll(() => page.click("#changelogAccessButton").then(() => reads.length)).toBe(2);
  expect(reads[1]?.request().url()).toContain("_saveLastReadDate=false&page=1&");
  await reads[1]?.fulfill(aPage(0));
  expect(await page.textContent(".nothingToShow")).toBe("Aucune annonce ou nouveauté à afficher");
});

test("a card opens the popups of its own news, in place of the overlay", async () => {
  const { page } = host;
  const reads = await openLayout({ logedUserType: 2 });
  const isDarkened = async () => (await page.getAttribute(".news-overlay", "hidden")) === null;
  await page.click("#changelogAccessButton");
  await (await nthRead(reads, 0)).fulfill(aPage(2, { IsPopupVisibleAtLogin: true }));
  // Both cards have the link, so the last one proves that the popup gets its own card's id, n1,
  // and not the first one's.
  await page.locator(".openMorePopupNews a").last().click();
  const more = await lastSent("AlertOpen");
  expect([JSON.parse(more?.json ?? "").url, await isDarkened()]).toEqual(["Home/ShowNews?newsId=n1", false]);
  // Answering the host's popup closes it, and only then does the overlay come back over the page.
  await reply(page, more?.callbackId ?? "", { selectedIndex: 0 });
  expect(await isDarkened()).toBe(true);

  await page.click("text=<T1>");
  const request = await lastSent("PerformPost");
  expect(JSON.parse(request?.json ?? "")).toMatchObject({ params: { _newsId: "n1" } });
  await reply(page, request?.callbackId ?? "", {
    status: "OK",
    data: '{"Status":0,"Data":{"InternalComment":"Secret"}}',
  });
  // The title is escaped here, because the message is markup. The date 2021-08-03 reads
  // 03/08/2021, and type 1 reads "Annonce".
  expect(JSON.parse((await lastSent("AlertOpen"))?.json ?? "").message).toMatch(
    /&lt;T1&gt;.*03\/08\/2021 - Annonce.*Secret/,
  );
});

test("the header nests its menus, shows a closed fiscal year, and hides a trace behind a shortcut", async () => {
  const { page } = host;
  const accountancy = { accountancyId: "a", accountancyType: 0, taxReturnReportType: 1 };
  // Months count from 0, so the year was closed on 1 January 2022. The Date survives the trip into
  // the page as a Date.
  await openLayout({ fiscalYear: { ...accountancy, fiscalYearId: "y", closingDate: new Date(2022, 0, 1) } });
  // The inner item has lost the class of the top menu and become a submenu, and its link is
  // disabled because the year is closed.
  expect(await page.textContent("ul.big-menu > li.submenu:not(.big-menu) > .disabled")).toBe("Saisie");
  // The link said "Clôture" in the markup; for a closed year it changes its text, and its click
  // goes to the helper instead of the address.
  await page.click("text=Déclôture de l'exercice");
  expect(await page.evaluate(() => seen)).toEqual(["reopen"]);
  // The same keys without Alt must do nothing, which is why no popup has been asked for yet.
  await page.keyboard.press("Control+Shift+KeyL");
  expect(await lastSent("AlertOpen")).toBeUndefined();
  await page.keyboard.press("Control+Alt+Shift+KeyL");
  expect((await lastSent("AlertOpen"))?.json).toContain("=> Page chargée par olva-dev");
});
