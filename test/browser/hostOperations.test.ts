/*
 * Drives the host's test page through its own buttons and answers the engine's requests in the
 * host's place. A request is found by words in its JSON, and its callback id is what the answer
 * must carry, so the steps follow the order in which the engine asks. The last test loads the
 * engine twice to see which copy the global names reach.
 */
import { expect, test } from "vitest";
import { hostMessages, reply } from "./HostDouble.js";
import { startEngine, useHostPage } from "./useHostPage.js";

const host = useHostPage();

/** The newest message of a kind, once its text holds the words. */
async function waitFor(words: string) {
  const find = async () => (await hostMessages(host.page)).findLast(({ json }) => json.includes(words));
  // The engine asks in its own time, so the messages are read again until one matches.
  await expect.poll(find).toBeDefined();
  return (await find())?.callbackId ?? "";
}

test("the test page's first button loads the engine and leads to the summary of a blank prescription", async () => {
  await host.page.getByText("Lancer le test mobile").click();
  // Without this answer the engine has no treatment to show; the empty data stand for a blank one.
  await reply(host.page, await waitFor("GetTreatmentEditingContext"), { status: "OK", data: '{"Data":{}}' });
  await reply(host.page, await waitFor("GetUnsettedSpecificPublicHolidayTypes"), { status: "OK", data: '{"Data":[]}' });
  await waitFor("PW_PrescriptionSummary");
  expect(await host.page.evaluate("InvoiceStepWizard instanceof kelm.mobile.InvoiceStepAdmWizard")).toBe(true);
  expect(await host.page.evaluate("DaxoWrapper.daxoIsAgreementRequired()")).toBe(false);
  expect(host.errors).toEqual([]);
});

test("the test page converts its card", async () => {
  await host.page.getByText("Convertir les données vitales", { exact: true }).click();
  await expect.poll(() => host.page.textContent("#log")).toContain("N° SS : 170017500100109");
  expect(host.errors).toEqual([]);
});

test("the host's names lead to the engine that was loaded last", async () => {
  const { page } = host;
  await startEngine(page);
  // The closing null is what the evaluation returns, so the factory itself needn't be carried out
  // of the page.
  await page.evaluate("former = kelm.Factory.build(); null");
  await startEngine(page);
  const facts = `[
    former instanceof kelm.Factory,
    MobileUiProvider.singleton === UiProvider.singleton,
    new kelm.mobile.interop.GetMajorationsforRdvsInput().rdvs.length,
  ]`;
  // The first value is false because the second load defined a new Factory class, of which the
  // older object is no instance.
  expect(await page.evaluate(facts)).toEqual([false, true, 0]);
});
