import { expect, test } from "vitest";
import type * as UI from "../../src/foundation/widgets/UI.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: { importFile(path: "foundation/widgets/UI"): typeof UI };
declare const document: {
  body: { innerHTML: string };
  querySelector(selector: string): UI.UiElement & { value: string };
};

const host = useHostPage();

test("the tools of the web pages show, disable, measure and empty its elements", async () => {
  await startEngine(host.page);
  const seen = await host.page.evaluate(() => {
    const ui = daxoModules.importFile("foundation/widgets/UI");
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
