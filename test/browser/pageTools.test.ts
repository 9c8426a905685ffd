import { expect, test } from "vitest";
import type { HtmlElement } from "../../src/platform/elements.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const document: {
  body: { innerHTML: string };
  querySelector(selector: string): HtmlElement;
};

const host = useHostPage();

test("the tools of the web pages show, disable, measure and empty its elements", async () => {
  await startEngine(host.page);
  const seen = await host.page.evaluate(() => {
    const ui = daxoModules.importFile("services/widgets/UI");
    document.body.innerHTML = `
      <div id="box" style="height: 20px; margin: 3px 0"><p style="margin: 7px 0 5px">a</p></div>
      <div><span><input id="shown" value="Aucun"></span><input id="origin"></div>`;
    const [box, input] = [document.querySelector("#box"), document.querySelector("#shown")];
    const height = ui.outerHeightWithMargins(box);
    ui.slideToggle(box);
    ui.enable(input, false);
    ui.unselectedCbo("origin", "Aucun");
    const created = ui.getContext(box) ?? ui.getCreateContext(box);
    return [height, box.hidden, input.disabled, input.value, ui.getCreateContext(box) === created];
  });
  expect(seen).toEqual([32, true, true, "", true]);
});

test("a cookie keeps its whole value, apart from those with a longer name, until it is deleted", async () => {
  await startEngine(host.page);
  const seen = await host.page.evaluate(() => {
    const { deleteCookie, getCookie, setCookie } = daxoModules.importFile("services/cardApi/CookieManager");
    const values = ["50 % = é", "a; path=/nowhere; b\r\nc"];
    const read = values.map((value) => {
      setCookie("lastUser", "other");
      setCookie("user", value);
      return getCookie("user") === value;
    });
    deleteCookie("user");
    return [...read, getCookie("user"), getCookie("lastUser"), getCookie("User")];
  });
  expect(seen).toEqual([true, true, null, "other", null]);
});
