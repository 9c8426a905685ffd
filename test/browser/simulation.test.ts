/*
 * Runs the engine with its simulation in place of a native host and invoices on paper through a
 * scripted scenario. `startAt` sets the mocking level before it starts the engine, and
 * `invoiceOnPaper` starts the scenario, waits for a view and returns the steps and results as
 * plain data. The second test keeps the host and has it decline a request, to see who answers
 * then.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { startScenario } from "../../src/simulation/bridge/scenario.fixture.js";
import { hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const run: ReturnType<typeof startScenario>;
declare const actNames: string[];

const host = useHostPage();

async function startAt(page: Page, level: string): Promise<void> {
  await page.evaluate(`MOCKING_MOBILE_LEVEL = "${level}"`);
  await startEngine(page);
}

async function invoiceOnPaper(page: Page) {
  // The function travels as its source text, so it can't use anything from the scope of its own
  // module. `void` keeps its result, which is read later, from being sent back.
  await page.evaluate(`void (globalThis.run = (${startScenario})(daxoModules.importFile("shared")))`);
  // An error of the page ends the wait too; the test then fails on `host.errors` at once and not
  // on a timeout.
  await expect.poll(() => host.errors.length || page.evaluate(() => run.views.length)).toBeTruthy();
  return page.evaluate(() => ({
    steps: run.steps,
    views: run.views,
    saved: run.saved.map((invoice) => ({
      number: invoice.InvoiceNumber,
      lines: invoice.InvoiceItems.length,
      totals: [invoice.TotalAmount, invoice.TotalAmo, invoice.TotalPatient],
    })),
  }));
}

test("a page without a host enters and saves two invoices, numbered from 1", async () => {
  const { page } = host;
  await page.evaluate("delete globalThis.NativeHost");
  await startAt(page, "ON");
  await page.evaluate(() => {
    const { engine, globals } = daxoModules.importFile("shared");
    globals.KelmConfig.tsRuntimeMode = engine.TsRuntimeMode.HtmlSimulationBridge;
    engine.MobileUiProvider.singleton.ui2engine.initParams({
      dateNow: "2021-03-15",
      prescription: { AutomaticMauAddingAllowed: true },
      invoicing: { AllowancePriceLocation: engine.AllowancePriceLocation.Metropolitan },
    });
  });
  for (const number of [1, 2]) {
    const outcome = await invoiceOnPaper(page);
    expect(host.errors).toEqual([]);
    // The run starts afresh, so it holds a single invoice, but the number goes on to 2. Of 21.00
    // the AMO pays 60 %, 12.60, and the patient 8.40.
    expect(outcome).toEqual({
      steps: [10, 20, 40, 42, 51, 85, 170, 240, 400],
      saved: [{ number, lines: 9, totals: [21, 12.6, 8.4] }],
      views: ["PW_PrescriptionSaved"],
    });
  }
});

test.each([
  ["MOCK", "function", expect.arrayContaining(["IM", "PLU"])],
  ["OFF", "undefined", []],
])(
  "a request that the host declines only gets the stored acts where the simulation is loaded (%s)",
  async (level, type, names) => {
    const { page } = host;
    await startAt(page, level);
    const bridgeType = await page.evaluate(() => {
      const { engine, globals } = daxoModules.importFile("shared");
      const request = { url: "Ngap/ReadDatas", params: { Type: engine.eNgapType.Standard } };
      globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [engine.Ngap] }, ({ Data }) =>
        Object.assign(globalThis, { actNames: (Data ?? []).map(({ NgapName }) => NgapName) }),
      );
      return typeof engine.MobileMockBridge;
    });
    const post = (await hostMessages(page)).find(({ name }) => name === "PerformPost");
    await reply(page, post?.callbackId ?? "", { status: "MOCK" });
    // An empty list is truthy as well, so the wait also ends where nothing is found.
    await page.waitForFunction("globalThis.actNames");
    expect([bridgeType, await page.evaluate(() => actNames), host.errors]).toEqual([type, names, []]);
  },
);
