/*
 * Fills in the grid of a writing's lines by click and keyboard in a browser page, then checks the
 * validation message and the sides on which the amounts land. The test opens a fresh editor and
 * grid for each case, types a date and an amount per line, and reads the results from the editor,
 * which both page scripts share through a global.
 */
import { expect, test } from "vitest";
import type { EditVariousOperationViewModel } from "../../src/pages/accountancy/writings/EditVariousOperationViewModel.js";
import type { SourceFiles } from "./SourceFiles.js";
import { type PageTools, useWidgetPage } from "./widgetPage.js";

declare const daxoModules: SourceFiles;
declare const tools: PageTools;
declare const editor: EditVariousOperationViewModel;

const host = useWidgetPage();

/** A various operation from a guide, whose two lines have neither a date nor an amount. */
const openWriting = (amountType?: "number") =>
  host.page.evaluate((amountType) => {
    // This callback runs in the page, where the imports above don't exist. The amount type
    // therefore comes in as an argument, and the engine from the page's own modules.
    const { engine, globals } = daxoModules.importFile("shared");
    const fiscalYear = { beginDate: new Date(2021, 0, 1), endDate: new Date(2021, 11, 31) };
    Object.assign(globals.KelmConfig, { fiscalYear });
    const AccountancyWritingLines = [1, 2].map((LineNumber) => ({
      LineNumber,
      FiscalYearAccountId: `account ${LineNumber}`,
      Entitled: "Loyer",
    }));
    const guide = { GuideName: "Loyer", AccountancyWritingLines };
    const editor = new engine.EditVariousOperationViewModel(guide, engine.eEditableListAction.Edit);
    tools.show(`<style>td { height: 20px }</style><form><div id="lines"></div></form>`);
    const columns = [
      { field: "WritingDate", type: "date" as const },
      { field: "amount", type: amountType },
    ];
    new engine.Grid(tools.find("#lines"), { columns, editable: true, dataSource: editor.breakdowns });
    Object.assign(globalThis, { editor });
  }, amountType);

test.each([
  ["number", ["100", "50"], "L'écriture n'est pas équilibrée.", [0, 100, 0, 50]],
  ["number", ["100,5", "-100,50"], "valid", [0, 100.5, 100.5, 0]],
  [undefined, ["100", "50"], "Le montant de toutes les lignes de ventilation doit être renseigné.", [0, 0, 0, 0]],
] as const)("in an empty column of type %s, the amounts %j give: %s", async (type, amounts, ...expected) => {
  const { page } = host;
  await openWriting(type);
  // Two cells per line make indexes 0 to 3: date, amount, date, amount, in the order of the
  // columns.
  for (const [index, text] of amounts.flatMap((amount) => ["05/03/2021", amount]).entries()) {
    await page.locator("#lines tbody td").nth(index).click();
    await page.locator(".edit-cell input").first().fill(text);
    await page.keyboard.press("Tab");
  }
  const outcome = await page.evaluate(() => {
    // A positive amount becomes a credit and a negative one a debit without its sign: "-100,50"
    // gives 100.5 and 0.
    for (const line of editor.breakdowns) editor.setCreditAndDebitAmount(line);
    const results: unknown[] = [];
    editor.validateInputs((result) => results.push(result.invalidMsgBoxInfo?.message ?? "valid"));
    // Debit comes before credit for each line, so 100 and 50 read 0, 100, 0, 50. The validation
    // must have called back by now, and just once, to match the expected pair.
    return [...results, [...editor.breakdowns].flatMap((line) => [line.DebitAmount, line.CreditAmount])];
  });
  expect(outcome).toEqual(expected);
});
