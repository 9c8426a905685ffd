/*
 * Checks the widget grids by driving a real page with mouse and keyboard, then comparing what the
 * page shows with what the grid's model holds. Helpers such as `openGrid` and `openList` build a
 * grid inside the page and leave its manager or list in a page global, so they must run before
 * anything that reads `manager` or `list`. Callbacks push what they receive to `tools.seen`, and
 * the tests read that log back to prove that something happened, happened once, or didn't happen.
 * Expected values often combine rows, selection and log in one array, so that a failure shows them
 * together.
 */
import { describe, expect, it, test } from "vitest";
import type { Checkable } from "../../src/foundation/model/CheckableItem.js";
import type { CheckableDataGrid } from "../../src/services/widgets/grids/CheckableDataGrid.js";
import type { WidgetGridManager } from "../../src/services/widgets/grids/WidgetGridManager.js";
import { closeBox, type PageTools, useWidgetPage } from "./widgetPage.js";

interface Act {
  LineNumber: number;
  Name: string;
  Fee: number;
}

/**
 * These three names exist in the page and not in the test process: they can be used only inside
 * functions handed to `evaluate`. `manager` and `list` are set by `openGrid` and `openList`.
 */
declare const tools: PageTools;
declare const manager: WidgetGridManager<Act>;
declare const list: CheckableDataGrid;

const host = useWidgetPage();
const seen = () => host.page.evaluate(() => tools.seen);

describe("an editable grid", () => {
  /** The second grid of its page. Only the name, the fee and the check box are stops of Tab. */
  const openGrid = (names: string[], isMale = true) =>
    host.page.evaluate(
      ([names, isMale]) => {
        // The function runs in the page and can't reach this module's scope. The engine's classes
        // therefore come from `tools.engine`, and `names` and `isMale` come in as arguments.
        const { WidgetGridManager, Observable } = tools.engine;
        class Manager extends WidgetGridManager<Act> {
          /**
           * The name and gender end up in the messages that tests compare word for word: "un acte
           * à enlever" for the male noun, "Aucune ligne" for the other.
           */
          getItemName() {
            return isMale ? "acte" : "ligne";
          }
          isMaleItem() {
            return isMale;
          }
        }
        tools.show(`<style>.svg-button { display: inline-block; width: 40px; height: 40px }</style>
          <form><div id="other"></div><input id="before"><div id="acts"></div></form>`);
        const form = tools.find("form");
        // This first grid has an add callback of its own that logs "other". The log must stay
        // empty when the second grid's add link is used, which shows that the two grids on the
        // page don't answer for each other.
        new Manager().buildEditableGrid(tools.find("#other"), form, [], true, () => tools.seen.push("other"));
        const acts = Observable.toObservable(names.map((Name, index) => ({ LineNumber: index + 1, Name, Fee: 0 })));
        const stop = { class: "grid-editable-cell", "data-width": 100, "data-editing-width": 250 };
        const box = { class: "grid-editable-cell grid-auto-focus" };
        // The position of a column is the second number in the stops that `press` returns. The
        // hidden column still has a cell and so counts: the name is 1, the check box 3 and the fee
        // 4.
        const columns = [
          { field: "LineNumber", editable: false },
          { field: "Name", attributes: stop },
          { field: "Name", attributes: stop, hidden: true },
          { template: () => "<input type=checkbox>", attributes: box },
          { field: "Fee", attributes: stop },
          { template: () => "fin" },
        ];
        const manager = new Manager();
        // Pushing to the observable array is enough to make the grid show the new row, since the
        // same array is the manager's data source.
        const add = () => acts.push({ LineNumber: acts.length + 1, Name: "", Fee: 0 });
        manager.buildEditableGrid(tools.find("#acts"), form, columns, true, add, 1, true);
        manager.setDataSource(acts);
        Object.assign(globalThis, { manager });
      },
      [names, isMale] as const,
    );

  const acts = () => host.page.evaluate(() => manager.items.map((act) => `${act.LineNumber} ${act.Name}`));
  const selected = () => host.page.locator("#acts tr.selected td:first-child").allTextContents();

  /** The row and column of the input that has the focus, or else the focused element's identifier. */
  async function press(key: string): Promise<string> {
    await host.page.keyboard.press(key);
    return host.page.evaluate(() => {
      const focused = tools.find(":focus");
      // `#before` is an input too, but has no cell around it, so it falls through to the line
      // below and is reported by its identifier.
      const cell = focused?.matches("input") && focused.closest("td");
      // An element inside the grid without an identifier gives "acts", as the trailing space is
      // trimmed. The add link gives "acts addInlineButton".
      if (!cell) return focused?.matches("#acts *") ? `acts ${focused.id}`.trim() : focused?.id;
      const row = cell.parentElement;
      // The row is named by the text of its first cell, the line number, and the column by its
      // index from zero: the fee of the first row is "1.4".
      return `${row?.firstElementChild?.textContent}.${[...(row?.children ?? [])].indexOf(cell)}`;
    });
  }

  it("is walked with Tab up to its own add link, which adds a row to edit and to move", async () => {
    const { page } = host;
    await openGrid(["AMI", "AIS", "IFD"]);
    await page.focus("#before");
    const stops = [];
    // Ten presses are three rows of three stops, plus the add link. Reaching the link must not add
    // a row, hence the count of 3 below.
    for (let count = 0; count < 10; count++) stops.push(await press("Tab"));
    expect(stops).toEqual(["1.1", "1.3", "1.4", "2.1", "2.3", "2.4", "3.1", "3.3", "3.4", "acts addInlineButton"]);
    expect([await selected(), (await acts()).length]).toEqual([[], 3]);

    await page.click("#acts #gridBottom > div", { position: { x: 20, y: 20 } });
    await page.click("#acts #addInlineButton");
    // The typing must wait until the new row's input has the focus, or the first letters would go
    // elsewhere.
    await page.waitForSelector("#acts tr:nth-child(4) .edit-cell input:focus");
    // An open cell widens its column from `data-width`, 100, to `data-editing-width`, 250.
    expect(await page.locator("#acts col:nth-child(2)").first().getAttribute("style")).toContain("250px");
    // The angle brackets show that a name is drawn as text: read as markup, it would be missing
    // from the cell's text content.
    await page.keyboard.type("<MAU>", { delay: 40 });
    // Without an argument the selected row moves, here the new one, from 4 to 3. What was typed
    // must be stored although no key closed the cell, and IFD is renumbered from 3 to 4.
    await page.evaluate(() => manager.onUpItem());
    expect([await acts(), await selected()]).toEqual([["1 AMI", "2 AIS", "3 <MAU>", "4 IFD"], ["3"]]);
    expect([await page.textContent("tr.selected td:nth-child(2)"), await seen()]).toEqual(["<MAU>", []]);
  });

  it("is left backwards, and keeps what was typed on the way", async () => {
    const { page } = host;
    await openGrid(["AMI", "AIS"]);
    await page.click("#acts >> text=AIS");
    // The click opens 2.1, so one step back is the last stop of the row above, 1.4. The fee typed
    // there with a decimal comma must reach the item as the number 2.5.
    const stops = [await press("Shift+Tab")];
    await page.fill(".edit-cell input", "2,5");
    for (let count = 0; count < 4; count++) stops.push(await press("Shift+Tab"));
    expect(stops).toEqual(["1.4", "1.3", "1.1", "acts", "before"]);
    expect([await selected(), await page.evaluate(() => manager.items[0]?.Fee)]).toEqual([[], 2.5]);
  });

  it("opens and closes a cell with Enter, and moves with the arrows", async () => {
    const { page } = host;
    await openGrid(["AMI", "AIS"]);
    await page.click("#acts >> text=AMI");
    await page.fill(".edit-cell input", "AMX");
    // The elements are evaluated from left to right, so the order of the keys is part of the test:
    // Enter closes the cell and leaves the focus on the grid, the arrow selects row 2, and Enter
    // opens its name.
    expect([await press("Enter"), await press("ArrowDown"), await press("Enter")]).toEqual(["acts", "acts", "2.1"]);
    expect([await acts(), await selected()]).toEqual([["1 AMX", "2 AIS"], ["2"]]);
  });

  it("still takes what is typed after a click beside the input of the open cell", async () => {
    const { page } = host;
    await openGrid(["AMI"]);
    // The padding leaves room around the input, so that the click at 3, 3 hits the cell and not
    // the input.
    await page.addStyleTag({ content: "td { padding: 10px }" });
    await page.click("#acts >> text=AMI");
    await page.click("#acts .edit-cell", { position: { x: 3, y: 3 } });
    await page.keyboard.type("AMX");
    expect([await press("Enter"), await acts()]).toEqual(["acts", ["1 AMX"]]);
  });

  it("removes only its own items, and selects what takes their place", async () => {
    const { page } = host;
    await openGrid(["A", "B", "C"]);
    const margin = () => page.evaluate(() => tools.find("#acts #gridBottom").style.marginTop);
    // This object has the values of the third item but isn't that item. Nothing may be removed,
    // which the later "2 C" confirms.
    await page.evaluate(() => manager.onRemoveItem({ LineNumber: 3, Name: "C", Fee: 0 }));
    await page.evaluate(() => manager.onRemoveItem());
    expect(await closeBox(host)).toBe("Acte non sélectionné: Veuillez sélectionner un acte à enlever.");
    await page.evaluate(() => manager.onRemoveItem(manager.items[1]));
    // After B is removed, C takes its place and its selection as row 2. It is then the last row,
    // so moving it down changes nothing.
    await page.evaluate(() => manager.onDownItem());
    expect([await acts(), await selected(), await margin()]).toEqual([["1 A", "2 C"], ["2"], "0px"]);
    await page.evaluate(() => manager.onRemoveItem());
    expect([await acts(), await selected(), await margin()]).toEqual([["1 A"], ["1"], "37px"]);
  });

  it("takes an only item without a selection, and says when there is none", async () => {
    await openGrid(["A"], false);
    // The first call removes the only item although none is selected; the second then finds an
    // empty grid and opens the message.
    await host.page.evaluate(() => [manager.onRemoveItem(), manager.onUpItem()]);
    expect(await closeBox(host)).toBe("Aucune ligne: Il n'y a aucune ligne à monter.");
  });

  it("takes what a fast typist enters before Tab is released, and no Shift of the next letter for that of Shift+Tab", async () => {
    const { keyboard } = host.page;
    await openGrid(["AMI", "AIS"]);
    await host.page.focus("#before");
    // The first round types a letter while Tab is still down. In the second, Shift is pressed
    // before Tab is released: Tab must go on from 1.4 to 2.1, where IFD replaces AIS, and not back
    // to 1.3.
    for (const [first, rest] of [
      ["B", "SA"],
      ["Shift", "IFD"],
    ] as const) {
      await keyboard.down("Tab");
      await keyboard.down(first);
      await keyboard.up("Tab");
      await keyboard.up(first);
      await keyboard.type(rest);
      // Opening the fee of the first row closes the cell just typed in, and is also the starting
      // point for the next round's Tab.
      await host.page.locator("#acts tr:first-child td").nth(4).click();
    }
    expect(await acts()).toEqual(["1 BSA", "2 IFD"]);
  });

  it("gives what moves beneath the mouse no click when a double click removes a row", async () => {
    const { page } = host;
    await openGrid(["AMI", "AIS", "IFD", "IFI"]);
    await page.evaluate(() => {
      // The buttons are stacked under the grid. When a row goes they move up, which brings the
      // tall cancel button under a mouse that hasn't moved, just in time for the second click.
      const button = (id: string, height: number) =>
        `<button type="button" id="${id}" style="display: block; height: ${height}px"></button>`;
      tools.find("form").insertAdjacentHTML("beforeend", button("remove", 10) + button("cancel", 200));
      tools.find("#remove").onclick = () => manager.onRemoveItem(manager.items[0]);
      tools.find("#cancel").onclick = () => tools.seen.push("canceled");
    });
    await page.dblclick("#remove");
    expect([await acts(), await seen()]).toEqual([["1 AIS", "2 IFD", "3 IFI"], []]);
    // A separate click afterwards must work again: only the rest of the double click is held back.
    await page.click("#cancel");
    expect(await seen()).toEqual(["canceled"]);
  });
});

test("a cell opens at the first click, also when the entry that is left changes its text", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const double = { field: "Name", template: ({ Fee }: Act) => `<b>${Fee * 2} €</b>` };
    const dataSource = [{ LineNumber: 1, Name: "AMI", Fee: 1 }];
    tools.show("<div></div>");
    tools.engine.ElementTools.buildGrid(tools.find("div"), {
      editable: true,
      columns: [{ field: "Fee" }, double],
      dataSource,
    });
  });
  await page.click("tbody td >> nth=0");
  await page.fill(".edit-cell input", "21");
  // Pressing the mouse here leaves the fee cell, whose new value 21 turns this text from "2 €"
  // into "42 €" in the middle of the click. The cell must still open.
  await page.click("text=2 €");
  await page.waitForSelector("td:has-text('21') + .edit-cell input:focus");
});

describe("a checkable grid", () => {
  // An identifier with a quote and a tag would break out of an attribute or become markup if it
  // were written into the page unescaped.
  const quoted = 'a"><b>';

  /** "c" is locked, "e" shows no box; "a" to "c" are group 3. */
  const openList = (flags: { grouped?: boolean; bound?: boolean; single?: boolean }) =>
    host.page.evaluate(
      ([{ grouped = false, bound = true, single = false }, quoted]) => {
        const { CheckableDataGrid, CheckableItem } = tools.engine;
        tools.show('<div id="list" style="height: 300px"></div>');
        const dataSource: Checkable[] = [quoted, "b", "c", "d", "e"].map((id, index) => {
          const state = { groupId: index < 3 ? 3 : 0, isLocked: id === "c", isCheckable: id !== "e" };
          return Object.assign(new CheckableItem(), { id, lockedMessage: "Déjà facturé", ...state });
        });
        const options = { dataSource, columns: [{ field: "id", title: "Nom" }] };
        // The callback uses `list`, which is declared below it. That works as long as it first
        // runs after the constructor has returned.
        const onChecked = () => {
          tools.seen.push("checked");
          list.updateMasterCheckboxCheckedState();
        };
        const list = new CheckableDataGrid(
          "list",
          options,
          true,
          grouped,
          false,
          onChecked,
          bound,
          null,
          false,
          single,
        );
        Object.assign(globalThis, { list });
      },
      [flags, quoted] as const,
    );

  const checked = () => host.page.evaluate(() => list.getSelectedItems().map(({ id }) => id));

  it("checks a group's unlocked rows in a grid that is sorted in reverse", async () => {
    const { page } = host;
    await openList({ grouped: true });
    // Two clicks on the title sort upwards, then downwards. The selection is still returned in the
    // order of the data source.
    await page.dblclick("text=Nom");
    expect(await page.locator("tbody td:last-child").allTextContents()).toEqual(["e", "d", "c", "b", quoted]);
    // The listener logs each box that reports a change. One click on "b" changes two boxes, but
    // the grid's own callback runs once, after both.
    await page.evaluate(() =>
      tools.find("tbody").addEventListener("change", ({ target }) => tools.seen.push(target.id)),
    );
    await page.click("#b");
    expect([await checked(), await seen()]).toEqual([
      [quoted, "b"],
      [quoted, "b", "checked"],
    ]);
    expect([await page.locator("tbody :checked").count(), await page.isChecked("#masterCheck")]).toEqual([2, false]);
    // The click lands in the cell beside the box and still checks it. The master box is then
    // checked although "c" and "e" aren't: a locked row and a row without a box don't hold it
    // back.
    await page.click("td:has(#d)", { position: { x: 2, y: 2 } });
    expect([await checked(), await page.isChecked("#masterCheck")]).toEqual([[quoted, "b", "d"], true]);
  });

  it("ignores a click beside a locked box, while the master box also reaches the rows without one", async () => {
    const { page } = host;
    await openList({});
    await page.click("td.disabled", { position: { x: 2, y: 2 } });
    await page.click("#masterCheck");
    // The single "checked" comes from the master box, so the click beside the locked box triggered
    // nothing. "e" is selected without having a box, while the locked "c" stays out.
    expect([await checked(), await seen()]).toEqual([[quoted, "b", "d", "e"], ["checked"]]);
    expect(
      await page.evaluate(() => tools.find(".grid-content").offsetHeight + tools.find(".grid-header").offsetHeight),
    ).toBe(300);
  });

  it("puts back the box of a row that was locked after it was drawn", async () => {
    const { page } = host;
    await openList({ bound: false });
    await page.evaluate(() => {
      // The replaced `alert` writes its text to the log, so its order relative to the callback can
      // be checked.
      Object.assign(globalThis, { alert: (text: string) => tools.seen.push(text) });
      for (const item of list.getWidgetGrid().items) item.isLocked = true;
    });
    await page.click("#b");
    expect([await page.isChecked("#b"), await seen()]).toEqual([false, ["Déjà facturé", "checked"]]);
  });

  it("keeps one row checked where there is a single choice", async () => {
    const { page } = host;
    await openList({ single: true, bound: false });
    for (const box of ["#b", "#d"]) await page.click(box);
    // The count of 1 covers two facts: one box is checked, and a single choice grid has no master
    // box.
    expect([await checked(), await page.locator(":checked, #masterCheck").count()]).toEqual([["d"], 1]);
  });
});

test("a header's menu exports the grid without sorting it, and only one column may have it", async () => {
  const { page } = host;
  const refusal = await page.evaluate(() => {
    const { buildGrid } = tools.engine.ElementTools;
    tools.show('<style>.svg-button { width: 20px; height: 20px }</style><form style="width: 300px"><div></div></form>');
    const menus = [{ textHtml: "Imprimer", action: () => {} }];
    buildGrid(tools.find("div"), {
      sortable: true,
      dataSource: [{ Name: "b" }, { Name: "a" }],
      columns: [{ field: "Name", title: "Nom", headerMenu: { excel: true, menus } }],
      excelExport: (rows, options) => tools.seen.push(rows, options?.fileName),
    });
    try {
      // A column with `headerMenu: false` counts as well, so these two columns are already one too
      // many. If nothing were thrown, the result would be "built" and the comparison below would
      // fail.
      return buildGrid(tools.find("div"), { columns: [{ headerMenu: false }, { headerMenu: {} }] }) && "built";
    } catch (error) {
      return (error as Error).message.trim();
    }
  });
  expect(refusal).toBe("Impossible d'ajouter le menu tools à plusieurs colonnne.");
  // Clicking the button twice must not add the entries a second time, nor sort the column: the
  // exported rows keep the order "b", "a", under a first row of titles.
  for (let count = 0; count < 2; count++) await page.click(".svgb-more");
  await page.click("text=Exporter pour Excel");
  expect(await page.locator("form > nav li").allTextContents()).toEqual(["Exporter pour Excel", "Imprimer"]);
  expect(await seen()).toEqual([[["Nom"], ["b"], ["a"]], "Export Excel"]);
});

test("rows are marked as groups, footers and rows without a menu", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { engine, show, find } = tools;
    show("<div></div>");
    const is = (kind: string) => (row: { Kind: string }) => row.Kind === kind;
    const groups = new engine.SimpleGroupableGridManager(is("main"), is("sub"), 1);
    const managers = [groups, new engine.LineAsFooterGridManager(is("total")), new engine.MenuDisableManager()];
    const menu = new engine.MenuGridColumn([{ isCallbackActive: is("main") }, { isCallbackActive: is("sub") }]);
    const columns = [{ field: "Kind", attributes: { class: "own" } }, menu];
    // The manager gets the column array before the grid is built from it. The cells must keep
    // their own class next to `sggHideable`, since the rows are looked up by both.
    groups.setup(find("div"), columns);
    engine.ElementTools.buildGrid(find("div"), {
      columns,
      dataSource: ["sub", "main", "sub", "sub", "total"].map((Kind) => ({ Kind })),
      dataBound: (event) => managers.map((manager) => manager.onDataBound(event)),
    });
  });
  await page.hover("td.own >> nth=0");
  // Hovering one sub row marks its whole group, the main row at index 1 and the two sub rows after
  // it. The sub row at index 0 has no main row before it and must not stay marked from the first
  // hover.
  await page.hover("td.own >> nth=2");
  const rows = await page.locator("tbody tr:has(.own.sggHideable)").all();
  expect(await Promise.all(rows.map((row) => row.getAttribute("class")))).toEqual([
    "sggElement sggSubRow sggLastSubRow",
    "sggElement sggMainRow sggHoverActive",
    "sggElement sggSubRow sggHoverActive",
    "sggElement sggSubRow sggLastSubRow sggHoverActive",
    "lafRow mdmDisabled",
  ]);
});

test("a grid fits its parent, lets its columns be resized, and shows one message in place of its rows", async () => {
  const { page } = host;
  await page.evaluate(() => {
    const { ElementTools, WidgetHelper } = tools.engine;
    tools.show('<main style="height: 202px"><div id="grid"></div></main>');
    const columns = [{ title: "A", width: 100 }, { title: "B" }];
    ElementTools.buildGrid(tools.find("#grid"), { columns, dataSource: [{}], resizable: true });
    WidgetHelper.resizeGridToFit(tools.find("#grid"));
  });
  await page.hover(".resize-handle >> nth=0");
  await page.mouse.down();
  // The handle is dropped 150 pixels right of the first header's left edge, so the column goes
  // from 100 to 150 wide.
  await page.mouse.move(((await page.locator("th >> nth=0").boundingBox())?.x ?? 0) + 150, 20);
  await page.mouse.up();
  expect((await page.locator("td >> nth=0").boundingBox())?.width).toBe(150);

  const height = await page.evaluate(() => {
    // The second message must replace the first. Message and header together then fill 200 pixels
    // of the 202 pixel parent, and the cells are hidden.
    for (const text of ["Un", "Deux"]) tools.engine.WidgetHelper.showMessageOnGrid(tools.find("#grid"), text);
    return tools.find(".messageInGrid").offsetHeight + tools.find(".grid-header").offsetHeight;
  });
  expect([height, await page.textContent(".messageInGrid"), await page.isVisible("td")]).toEqual([200, "Deux", false]);
});
