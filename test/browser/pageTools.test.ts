/*
 * Runs the web pages' helper modules in a real browser page and checks what the page holds
 * afterwards. Each test starts the engine on the shared host page, then loads a module there
 * through daxoModules and lets it work on markup or cookies that the test has just written. The
 * callbacks given to evaluate run inside the browser and can't see the test's own variables, so
 * the page's globals are merely declared here. The expectations run outside the browser, on the
 * plain values that come back.
 */
import { expect, test } from "vitest";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: {
  body: { innerHTML: string };
  querySelector(selector: string): HtmlElement;
  getAnimations(): { finished: Promise<unknown> }[];
};
/**
 * Exists once the binding test has put it on globalThis, so that its later evaluate calls can
 * reach the same model.
 */
declare const model: { set(path: string, value: unknown): void };

const host = useHostPage();

test("the tools of the web pages show, disable, measure and empty its elements", async () => {
  await startEngine(host.page);
  const seen = await host.page.evaluate(() => {
    const ui = daxoModules.importFile("services/widgets/UI");
    document.body.innerHTML = `
      <div id="box" style="height: 20px; margin: 3px 0"><p style="margin: 7px 0 5px">a</p></div>
      <div><span><input id="shown" value="Aucun"></span><input id="origin"></div>`;
    const [box, input] = [document.querySelector("#box"), document.querySelector("#shown")];
    // The expected 32 is 20 of height plus 7 and 5, the paragraph's margins, which exceed the
    // box's own 3 and 3.
    const height = ui.outerHeightWithMargins(box);
    ui.slideToggle(box);
    ui.enable(input, false);
    // The call names #origin, but the field that must end up empty is #shown, in the span before
    // it, whose value equals the second argument.
    ui.unselectedCbo("origin", "Aucun");
    const created = ui.getContext(box) ?? ui.getCreateContext(box);
    return [height, box.hidden, input.disabled, input.value, ui.getCreateContext(box) === created];
  });
  expect(seen).toEqual([32, true, true, "", true]);
});

test.each([
  ["no-preference", [true, 0]],
  ["reduce", [false, 0]],
] as const)("a panel slides away and back, unless the user wants no motion (%s)", async (reducedMotion, expected) => {
  const { page } = host;
  await page.emulateMedia({ reducedMotion });
  await startEngine(page);
  const seen = await page.evaluate(async () => {
    const ui = daxoModules.importFile("services/widgets/UI");
    document.body.innerHTML = `<div id="box"><p>a</p></div>`;
    const box = document.querySelector("#box");
    const height = box.offsetHeight;
    ui.slideToggle(box, false);
    // With motion, the box is marked hidden at once but keeps some height while it slides. With
    // reduced motion the height is gone at once, hence false in the table.
    const isSeenAfterwards = box.hidden && box.offsetHeight > 0;
    await Promise.all(document.getAnimations().map(({ finished }) => finished));
    const left = box.offsetHeight;
    // Three toggles of a hidden box, begun before the slides can end, must leave it shown at its
    // full first height.
    ui.slideToggle(box);
    ui.slideToggle(box);
    ui.slideToggle(box);
    await Promise.all(document.getAnimations().map(({ finished }) => finished));
    return [isSeenAfterwards, left, !box.hidden && box.offsetHeight === height];
  });
  expect(seen).toEqual([...expected, true]);
});

test("what a binding shows with an effect is scrolled to, unless the markup says otherwise", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    document.body.innerHTML = `<div id="pane" style="height: 50px; overflow: auto"><p style="height: 300px"></p>
      <p id="still" data-bind="visible: isOpen" data-visible-effect="fade" data-visible-autoscroll="false">a</p>
      <p id="shown" data-bind="invisible: isClosed" data-visible-effect="slide">b</p>
      <p id="plain" data-bind="visible: isOpen" data-visible-effect="spin">c</p></div>`;
    const model = daxoModules.importFile("foundation/model/Observable").toObservable({ isOpen: false, isClosed: true });
    daxoModules.importFile("services/widgets/DataBinding").bindSection(document.querySelector("#pane"), model);
    Object.assign(globalThis, { model });
  });
  const scrolled = () => page.evaluate(() => document.querySelector("#pane").scrollTop > 0);
  await expect.poll(() => page.locator("#pane p:visible").count()).toBe(1);
  await page.evaluate(() => model.set("isOpen", true));
  // The empty then keeps the Animation objects from being sent back out of the page.
  await page.evaluate(() => Promise.all(document.getAnimations().map(({ finished }) => finished.then(() => {}))));
  // Visible are the unbound paragraph, #still, which opts out of scrolling, and #plain, whose
  // "spin" effect doesn't scroll.
  expect([await page.locator("#pane p:visible").count(), await scrolled()]).toEqual([3, false]);
  await page.evaluate(() => model.set("isClosed", false));
  await expect.poll(scrolled).toBe(true);
});

test("a cookie keeps its whole value, apart from those with a longer name, until it is deleted", async () => {
  await startEngine(host.page);
  const seen = await host.page.evaluate(() => {
    const { deleteCookie, getCookie, setCookie } = daxoModules.importFile("services/cardApi/CookieManager");
    // Written raw, the second value would be cut at its first semicolon and would set a path.
    const values = ["50 % = é", "a; path=/nowhere; b\r\nc"];
    const read = values.map((value) => {
      setCookie("lastUser", "other");
      setCookie("user", value);
      return getCookie("user") === value;
    });
    deleteCookie("user");
    // "User" is the tail of "lastUser", so a search for "User=" anywhere in the cookies would
    // wrongly return "other".
    return [...read, getCookie("user"), getCookie("lastUser"), getCookie("User")];
  });
  expect(seen).toEqual([true, true, null, "other", null]);
});
