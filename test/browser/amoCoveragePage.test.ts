/*
 * Drives the coverage selection page in a real browser, with its requests answered by the test.
 * Before each test, a form is shown, a controller is started on a stored support, and the recorded
 * requests get their funds and tables. The tests then act on the fields as a user would and read
 * the result from the lists, the controller's model or the support.
 */
import { beforeEach, expect, test } from "vitest";
import type { SelectAmoCoveragePageController } from "../../src/invoicing/amo/SelectAmoCoveragePageController.js";
import type { AmoSupport } from "../../src/records/amo/support/AmoSupport.js";
import { hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { type PageTools, useWidgetPage } from "./widgetPage.js";

/**
 * These names exist in the browser page, not in the test's own process, so only functions handed
 * to page.evaluate can read them. The setup below publishes `controller` and `support` there.
 */
declare const daxoModules: SourceFiles;
declare const tools: PageTools;
declare const controller: SelectAmoCoveragePageController;
/** The one that the page's copy is written back to. */
declare const support: AmoSupport;

const host = useWidgetPage();

const plain = "Non exonéré";
const ald = "100 % si soins liés à une ALD - sinon non exonéré";
const fund = { Id: "A1", TimeStampDatas: "1", Name: "CPAM", RegimeCode: "01", CaisseCode: "751", CentreCode: "0001" };
/**
 * The second fund is under regime 02, while the coverages below list regime 01 alone: choosing it
 * leaves no coverage to offer.
 */
const funds = [fund, { ...fund, Id: "A2", Name: "MSA", RegimeCode: "02" }];
/**
 * Both coverages have the same rate, exemption code and regime. They differ by their text, which
 * makes one the equivalent of the other when the ALD is ticked.
 */
const tables = {
  allowanceDiverses: [{ AllowanceCode: "AMI", IsCdcSv: true, AmoRate: 60 }],
  amoCoverages: [plain, ald].map((CoverageText) => ({ CoverageText, Rate: 60, ExemptionCode: "0", RegimeList: "01" })),
};

/**
 * Gives an empty array when the list has no chosen option, which is how an empty list is
 * recognised below.
 */
const chosenIn = (list: string) => host.page.locator(`${list} option:checked`).allTextContents();

beforeEach(async () => {
  const { page } = host;
  // The function runs in the page and can't see this module's constants, so the stored support is
  // passed as its argument.
  await page.evaluate(
    (stored) => {
      const { engine, show } = tools;
      const { globals } = daxoModules.importFile("shared");
      const { buildWithProperties } = daxoModules.importFile("foundation/model/Prototype");
      const body = show(`<form><select id="amoNameComboBox"></select><input id="selectAmoCoverageText">
        <select id="cmbPiece"></select>
        <input id="ald" type="checkbox" data-bind="checked: amoSupport.AldBeneficiary">
        <div id="aldPeriodPanel"><div id="aldPeriodPicker"></div></div></form>`);
      const support = buildWithProperties(stored, engine.AmoSupport);
      const model = new engine.SelectAmoCoverageModel(support, []);
      // The context goes on the popup stack, with its page and model, before the controller is
      // created and started.
      globals.ThePopupManager.contexts.push(Object.assign(new engine.PopupSavePageContext(), { page: body, model }));
      const controller = new engine.SelectAmoCoveragePageController();
      controller.initController();
      // Each evaluate call has its own scope: without these globals the tests couldn't reach the
      // two objects again.
      Object.assign(globalThis, { controller, support });
    },
    { Amo: fund, AmoId: fund.Id, AmoCoverageText: plain },
  );
  // Answers the posts recorded so far: the one naming GetAmoRateGettingContext gets the tables,
  // the others get the funds. The data is itself JSON text inside the reply, hence the stringify.
  for (const { name, json, callbackId } of await hostMessages(page)) {
    if (name !== "PerformPost") continue;
    const Data = json.includes("GetAmoRateGettingContext") ? tables : funds;
    await reply(page, callbackId ?? "", { status: "OK", data: JSON.stringify({ Data }) });
  }
  // Polls because the list fills after the replies. Its text combines Rate 60, the coverage text
  // and ExemptionCode 0; no test starts before the stored coverage is on show.
  await expect.poll(() => chosenIn("#selectAmoCoverageText + select")).toEqual(["60 % Non exonéré (exo 0)"]);
});

test("the equivalent coverage is kept when the ALD is ticked, and the picker's period is taken", async () => {
  const { page } = host;
  expect([await chosenIn("#amoNameComboBox"), await page.isHidden("#aldPeriodPanel")]).toEqual([
    [expect.stringMatching(/CPAM/i)],
    true,
  ]);
  await page.check("#ald");
  await page.selectOption("#aldPeriodPicker select", { label: "A partir du ..." });
  const begin = page.locator("#aldPeriodPicker input").first();
  await begin.fill("03/03/2024");
  // Leaving the field completes the entry, as it does for a user.
  await begin.blur();
  const outcome = await page.evaluate(async () => {
    // _validateInputs answers through a callback, so a promise makes evaluate wait for it. The
    // support is read after that, once the page's copy has been written back.
    const isValid = await new Promise((resolve) => controller._validateInputs(resolve));
    return [isValid, support.AmoCoverageText, support.AldBeneficiaryBegin?.toDateString()];
  });
  expect(outcome).toEqual([true, ald, "Sun Mar 03 2024"]);
});

test("a wrong date in the period of an ALD that is unticked again isn't reported, since nobody sees it", async () => {
  const { page } = host;
  const verify = () => page.evaluate(() => tools.engine.WidgetHelper.verifyUi(controller._page));
  await page.check("#ald");
  await page.selectOption("#aldPeriodPicker select", { label: "A partir du ..." });
  const begin = page.locator("#aldPeriodPicker input").first();
  // A day that doesn't exist: the check must fail while the period is visible, then pass once
  // unticking hides it, although the text was never corrected.
  await begin.fill("31/02/2024");
  await begin.blur();
  expect(await verify()).toBe(false);
  await page.uncheck("#ald");
  expect(await verify()).toBe(true);
});

test("the coverage is asked for again under a regime that doesn't have it, and comes back with the former one", async () => {
  await host.page.selectOption("#amoNameComboBox", { index: 1 });
  const entry = await host.page.evaluate(() => {
    const { AmoId, AmoCoverageText } = controller._model.amoSupport;
    return [AmoId, AmoCoverageText];
  });
  // Under regime 02 the chosen fund is A2, the coverage text is emptied and the list has nothing
  // chosen.
  expect([entry, await chosenIn("#selectAmoCoverageText + select")]).toEqual([["A2", ""], []]);
  // The wrong fund was only a slip.
  await host.page.selectOption("#amoNameComboBox", { index: 0 });
  // The user chose no coverage again, so the former text has to come back by itself with the first
  // fund.
  expect(await host.page.evaluate(() => controller._model.amoSupport.AmoCoverageText)).toBe(plain);
  expect(await chosenIn("#selectAmoCoverageText + select")).toEqual(["60 % Non exonéré (exo 0)"]);
});
