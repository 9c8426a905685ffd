/*
 * Checks the form that edits a health professional's record, run in a real browser page.
 * `openForm` puts its own replies and builders in place of the server and the widgets, shows a
 * small markup and starts the controller on it; the tests then act through the page and read the
 * outcome from its fields, its tooltips or the global `hp`. That global is set by `openForm`, so a
 * test has to call it before anything else.
 */
import { expect, test } from "vitest";
import type { Hp } from "../../src/records/people/professionals/Hp.js";
import type { SourceFiles } from "./SourceFiles.js";
import { type PageTools, useWidgetPage } from "./widgetPage.js";

declare const daxoModules: SourceFiles;
declare const tools: PageTools;
declare const hp: Hp;

const host = useWidgetPage();

const markup = `<form style="margin: 100px">
  <p><input id="kindTypeCmb" data-bind="value: model.KindType"></p>
  <p><input id="identificationTypeDdl" data-bind="value: model.NationalIdentificationType"></p>
  <p><input id="identificationNumberMask" data-bind="value: model.NationalIdentificationNumber">
    <i id="nationalIdentificationNumber-help-bt">?</i></p>
  <p><input id="invoicingNumberTxt" data-bind="value: model.InvoicingNumber"></p>
  <p><input id="firstName" class="cps-read-only"></p>
  <p><i id="Mss-help-bt">?</i></p></form>`;

/**
 * The type is chosen in a select that comes right after the bound input and isn't in the markup,
 * so the tests address that sibling and not the input.
 */
const [types, number] = ["#identificationTypeDdl + select", "#identificationNumberMask"];

/** Opens the form of a stored substitute with a CPS, who is known by their RPPS number. */
const openForm = (values: object = {}, isOwnRecord = false) =>
  host.page.evaluate(
    ([markup, values, isOwnRecord]) => {
      const { engine, globals } = daxoModules.importFile("shared");
      const userStatus = isOwnRecord ? engine.UserStatus.SubstituteWithCPS : null;
      Object.assign(globals.KelmConfig, { tsRuntimeMode: engine.TsRuntimeMode.FullHtml, userStatus });
      const getItemResult = ({ url }: { url: string }, callback: (result: object) => void) => {
        const Data = url === "Hp/GetKindTypes" ? [{ Id: 2, Label: "Madame" }] : [];
        // The reply comes from a timer, after the call has returned, as one from a server would.
        // The kinds have one entry, Id 2, which the first test finds selected as Madame; another
        // list is empty.
        setTimeout(() => callback({ isSuccess: () => true, Data }));
      };
      Object.assign(globals.KelmTools.Ajax, { getItemResult });

      const widget = () => ({ enable() {}, reload() {}, slide() {} });
      const combos = ["Locality", "Speciality", "RegionCode", "Zik", "Zid", "ConventionalCode"];
      const builders = Object.fromEntries(combos.map((name) => [`create${name}Combo`, widget]));
      const components = { ...builders, createColorPalette: widget, mssHelpUrl: "https://support.example/mss" };
      // The test's own `values` are spread last and so replace the defaults, or join them as
      // `SmartcardRead` does in the test of the locked fields.
      const model = new engine.HpEditionViewModel({
        ...{ Id: "hp-1", TimeStampDatas: "v1", ExecutePracticeMode: engine.eExecutePracticeMode.SubstituteWithCPS },
        ...{ KindType: 2, NationalIdentificationType: 8, NationalIdentificationNumber: "10001234565", ...values },
      });
      Object.assign(globalThis, { kelm: { ...globals.kelm, hp: components }, hp: model.model });
      const popup = Object.assign(new engine.PopupSavePageContext(), { page: tools.show(markup), model });
      globals.ThePopupManager.contexts.push(popup);
      new engine.EditHpPageController().initController();
    },
    [markup, values, isOwnRecord] as const,
  );

/**
 * Hovers the element and reads the tooltip that is drawn as its next sibling; `textContent` waits
 * until that one exists.
 */
async function tooltipOf(selector: string): Promise<string | null> {
  await host.page.hover(selector);
  return host.page.textContent(`${selector} + [role=tooltip]`);
}

test("another identification type clears the number, and sets its mask and its help", async () => {
  const { page } = host;
  await openForm();
  expect(await page.textContent("#kindTypeCmb + select option:checked")).toBe("Madame");
  expect([await page.inputValue(types), await page.inputValue(number)]).toEqual(["8", "10001234565"]);

  // Each row has the type, what is typed, what the model keeps and a part of the help. With type
  // 0, x2a61234567 loses its x, gets a capital A and is cut after nine characters: 2A6123456. With
  // type 2, the last of twelve characters goes.
  for (const [type, typed, kept, help] of [
    [0, "x2a61234567", "2A6123456", "le n° ADELI communiqué"],
    [2, "ab-456789012", "AB-45678901", "le n°  communiqué"],
    [3, "750123457/0000042", "750123457/0000042", "le n°  communiqué"],
  ] as const) {
    await page.selectOption(types, String(type));
    expect(await page.inputValue(number)).toBe("");
    await page.fill(number, typed);
    await page.locator(number).blur();
    const identification = await page.evaluate(() => [hp.NationalIdentificationType, hp.NationalIdentificationNumber]);
    expect(identification).toEqual([type, kept]);
    // The mouse stayed on the help icon in the turn before. It has to leave it, or the next hover
    // would be no new entry.
    await page.mouse.move(0, 0);
    expect(await tooltipOf("#nationalIdentificationNumber-help-bt")).toContain(help);
  }

  await page.selectOption(types, { label: "Sélectionner une valeur" });
  expect([await page.isDisabled(number), await page.isDisabled("#invoicingNumberTxt")]).toEqual([true, true]);
});

test("a locked field tells why, and the link of the messaging's help can be reached", async () => {
  const { page } = host;
  await openForm({ SmartcardRead: true });
  for (const field of ["#firstName", types]) expect(await tooltipOf(field)).toContain("données lues en carte");
  await page.hover("#Mss-help-bt");
  // The pointer leaves the icon for the link inside the tooltip, which must stay open meanwhile.
  await page.hover("[role=tooltip] a");
  expect(await page.getAttribute("[role=tooltip] a", "href")).toBe("https://support.example/mss");
  expect(await page.locator("[role=tooltip]").count()).toBe(1);
});

test("a logged substitute can't change an identification", async () => {
  await openForm({}, true);
  expect([await host.page.isDisabled(types), await host.page.isDisabled(number)]).toEqual([true, true]);
});
