/*
 * Checks menus, a tree view, a tooltip, scrolling, a growing text area and cookies in a real
 * browser page. Elements get fixed places and sizes through inline styles, so that the expected
 * coordinates can be worked out by hand. The menu tests share buildMenu, which leaves a menu in
 * the page as a global that has to be opened afterwards. What happens in the page is noted in
 * tools.seen, and the tests read that list to learn which actions or events came, and how often.
 */
import { expect, test } from "vitest";
import type { ClickContextMenu } from "../../src/services/widgets/menus/ClickContextMenu.js";
import type { SourceFiles } from "./SourceFiles.js";
import { type PageTools, useWidgetPage } from "./widgetPage.js";

declare const daxoModules: SourceFiles;
declare const tools: PageTools;
declare const menu: ClickContextMenu;

const host = useWidgetPage();

const buildMenu = () =>
  host.page.evaluate(() => {
    // The button spans 100 to 130 across and 200 to 220 down. Removing the list's own margins
    // keeps browser defaults out of the measured positions.
    tools.show(`<style>ul { margin: 0; padding: 0; list-style: none } .menu-arrow { width: 5px; height: 5px }</style>
      <i style="position: absolute; left: 100px; top: 200px; width: 30px; height: 20px"></i><main></main>`);
    const entry = (textHtml: string) => ({ textHtml, action: () => tools.seen.push(textHtml) });
    // The width of 149.6 is there to be rounded up to 150. The sub-menu entry under Envoyer
    // depends on canMail, so that menu can end up with nothing to offer.
    const entries = [
      { ...entry("Imprimer"), width: 149.6, subMenuItems: [entry("Facture")] },
      { textHtml: "Envoyer", subMenuItems: [entry('<span data-bind="visible: canMail">Courriel</span>')] },
    ];
    Object.assign(globalThis, {
      menu: new tools.engine.ClickContextMenu(entries, tools.find("i"), tools.find("main")),
    });
  });

// Beside the button, the menu starts at its right edge, 100 + 30 = 130. Under it, the top is 200 +
// 20 plus a gap of 5. To the left, the menu's right edge meets the button's, 130 - 150 = -20, in
// both rows.
test.each([
  [false, false, 130, 200],
  [true, false, 100, 225],
  [false, true, -20, 200],
  [true, true, -20, 225],
])("a menu under (%s) or left of (%s) its button opens at %i, %i", async (isUnder, isLeft, x, y) => {
  await buildMenu();
  await host.page.evaluate(([under, left]) => menu.open(tools.find("i"), null, under, left), [isUnder, isLeft]);
  const list = await host.page.waitForSelector(".k-context-menu-ontop > .grid-menu");
  expect(await list.boundingBox()).toMatchObject({ x, y, width: 150 });
});

test("a menu leads to its sub-menus that offer something, and closes on a choice or a click elsewhere", async () => {
  const { page } = host;
  await buildMenu();
  const open = async () => {
    // With canMail false, the only entry under Envoyer is hidden, so its arrow must disappear and
    // just Imprimer keeps one.
    await page.evaluate(() => menu.open(tools.find("i"), { canMail: false }));
    await page.waitForSelector(".grid-menu");
  };
  await open();
  expect(await page.locator(".menu-label:has(.menu-arrow:visible)").allTextContents()).toEqual(["Imprimer"]);
  await page.click("text=Imprimer");
  await page.click("text=Facture");
  expect([await page.evaluate(() => tools.seen), await page.isVisible(".grid-menu")]).toEqual([["Facture"], false]);
  await open();
  await page.mouse.click(600, 20);
  expect(await page.isVisible(".grid-menu")).toBe(false);

  // The function runs in the page, so it may use only the page's globals and nothing from this
  // test. Its entry has neither an action nor a sub-menu, which is refused when the menu is built.
  const build = () => void tools.engine.ClickContextMenu.buildContextMenu([{ textHtml: "Rien" }], tools.find("main"));
  await expect(page.evaluate(build)).rejects.toThrow("L'action ou un sous-menu doit être défini");
});

test("a data group is shown as a tree of plain texts", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const body = tools.show('<template id="ssvDisplayTreeTemplate"><form><h1>Carte</h1><div></div></form></template>');
    // The popup opener is replaced by one that puts the content straight into the page and binds
    // it there, so the tree can be clicked without a popup.
    daxoModules.importFile("shared").globals.ThePopupManager.openPopup = (context) =>
      context.bind(tools.show(context.content ?? "") && body);
    const nodes = [{ text: "Groupe 104", items: [{ text: "P02 : <DUPONT>" }] }];
    tools.engine.UiHelper.showAsTreeView("Vitale", { toHierarchicalDataSource: () => nodes });
  });
  await page.click("h1 + div >> text=Groupe 104");
  // The angle brackets must come back as typed; read as markup, they would vanish from the text.
  expect(await page.innerText("details li")).toBe("P02 : <DUPONT>");
});

test("a tooltip stands above its element while the mouse is there", async () => {
  const { page } = host;
  await page.evaluate(() => {
    tools.show('<i style="position: absolute; left: 200px; top: 200px; width: 20px; height: 20px"></i>');
    new tools.engine.Tooltip(tools.find("i"), { content: "<div style='height: 30px'>Aide</div>", width: 100 });
  });
  await page.hover("i");
  // The tooltip is centred on the element, 200 + 10 - 50 = 160, and its 30 pixels of height end at
  // the element's top, 200 - 30 = 170.
  expect(await page.locator("[role=tooltip]").boundingBox()).toMatchObject({ x: 160, y: 170 });
  await page.mouse.move(0, 0);
  expect(await page.locator("[role=tooltip]").count()).toBe(0);
});

test("a pane tells what it shows, glides to a position, and announces only its sideways scrolling", async () => {
  const { page } = host;
  const results = await page.evaluate(async () => {
    const { UI, ElementTools } = tools.engine;
    tools.show(`<main style="height: 100px; width: 100px; overflow: auto"><div id="a" style="height: 50px"></div>
      <div hidden style="height: 9px"></div><div style="position: absolute; height: 9px"></div>
      <div style="height: 500px; width: 500px; margin: 0 0 7px"></div></main>`);
    const [pane, first] = [tools.find("main"), tools.find("#a")];
    // Enabling it twice must not announce a scroll twice: the list at the end holds a single 30.
    // The vertical glides before it must add nothing.
    for (let count = 0; count < 2; count++) ElementTools.enableHScroll(pane);
    pane.addEventListener("scrollh", () => tools.seen.push(pane.scrollLeft));
    const shown = [];
    // The first block is 50 pixels high. At 1 it is no longer wholly visible, at 50 its edge still
    // counts as on screen, and at 51 it is gone.
    for (const top of [0, 1, 50, 51]) {
      await new Promise((done) => ElementTools.scrollTo(pane, top, { duration: 40 }, done));
      shown.push([UI.isOnScreen(first), UI.isOnScreen(first, true)].join());
    }
    pane.scrollLeft = 30;
    return [UI.getSiblingsHeight(first), ...shown];
  });
  // The 507 is the last block's 500 plus its margin of 7; hidden and absolutely placed siblings
  // add no height.
  expect(results).toEqual([507, "true,true", "true,false", "true,false", "false,false"]);
  await expect.poll(() => page.evaluate(() => tools.seen)).toEqual([30]);
});

test("a text area grows with its text", async () => {
  const { page } = host;
  await page.evaluate(() =>
    tools.engine.Buttons.adjutTextAreaField(tools.show("<textarea></textarea>") && tools.find("textarea")),
  );
  await page.fill("textarea", "ligne\n".repeat(10));
  // No difference between the two heights means that none of the ten lines has to be scrolled to.
  expect(await page.evaluate(() => tools.find("textarea").scrollHeight - tools.find("textarea").clientHeight)).toBe(0);
});

test("a cookie keeps a value with a semicolon, for as long as it is told", async () => {
  const values = await host.page.evaluate(() => {
    const { setCookie, getCookie } = tools.engine.CookieHelper;
    // Written as it is, the semicolon would end the value and max-age=0 would expire the cookie,
    // so the value has to be encoded.
    setCookie("kept", "a;max-age=0", 60);
    setCookie("gone", "b", 0);
    // The key "ept" is the tail of "kept" and must not match it: names are compared as a whole.
    return ["kept", "gone", "ept"].map((key) => getCookie(key, "none"));
  });
  expect(values).toEqual(["a;max-age=0", "none", "none"]);
});
