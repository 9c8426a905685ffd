/*
 * Checks what the engine and its native host say to each other, in a real browser. Each test makes
 * the engine act, reads the messages it sent, replies where an answer is due and looks at what the
 * engine made of it. Saving a record, message boxes, nested waits and calls to the card service
 * are covered. Values kept for a later step are put on the page's global object, since separate
 * evaluate calls share no variables.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { ResultStatus } from "../../src/foundation/requests/ResultStatus.js";
import type { Globals } from "../../src/shared.js";
import { type HostMessage, hostMessages, reply } from "./HostDouble.js";
import type { SourceFiles } from "./SourceFiles.js";
import { startEngine, useHostPage } from "./useHostPage.js";

declare const daxoModules: SourceFiles;
declare const TheWaitPopupManager: Globals["TheWaitPopupManager"];
/**
 * Created anew inside the page by the tests that use it, and read back by a later evaluate call.
 */
declare const outcomes: unknown[];

const host = useHostPage();

/**
 * Keeps the order of sending, so the first entry is the oldest message and at(-1) the latest.
 */
const sentBy = async (page: Page, name: string): Promise<HostMessage[]> =>
  (await hostMessages(page)).filter((message) => message.name === name);

/**
 * Two layers: the status is the host's own, and the data is the server's answer as JSON text. With
 * null, the text is "null", which parses but holds no result.
 */
const server = (data: object | null) => ({ status: "OK", data: JSON.stringify(data) });
/**
 * Its stamp is "new" while the patient starts with "old", so the stamp tells whether the answer
 * was taken over.
 */
const saved = { Id: "7", LastName: "Durand", TimeStampDatas: "new" };

test("a record is saved through the host, and only a success is reported as one", async () => {
  const { page } = host;
  await startEngine(page);
  // Each call starts from a fresh patient and an empty list, saves, answers the latest post and
  // returns what the callback noted. A single entry in the result therefore also proves that the
  // callback ran once.
  const outcomeOf = async (hostReply: unknown) => {
    await page.evaluate(() => {
      // Declared inside the page because its base class exists only there. The address expected
      // below, Patient/SaveItem, starts with the same name.
      class Patient extends daxoModules.importFile("records/core/SavableMedicalObject").SavableMedicalObject {
        LastName = "Durand";
      }
      const patient = Object.assign(new Patient(), { Id: "7", TimeStampDatas: "old" });
      const outcomes: unknown[] = [];
      Object.assign(globalThis, { outcomes });
      patient.saveMedicalObjectToServer(false, (result) =>
        outcomes.push([result.Status, result.Item instanceof Patient, patient.TimeStampDatas]),
      );
    });
    const message = (await sentBy(page, "PerformPost")).at(-1);
    await reply(page, message?.callbackId ?? "", hostReply);
    return page.evaluate(() => outcomes);
  };

  expect(await outcomeOf(server({ Status: ResultStatus.Success, Item: saved }))).toEqual([
    [ResultStatus.Success, true, "new"],
  ]);
  // A conflict also carries a server record with the "new" stamp, but the patient must keep "old"
  // and no Patient may be handed over as if it were saved.
  const conflict = {
    Status: ResultStatus.ConcurrencyAccessUpdated,
    Item: { EntityName: "Patient", ServerItem: saved },
  };
  expect(await outcomeOf(server(conflict))).toEqual([[ResultStatus.ConcurrencyAccessUpdated, false, "old"]]);
  // Four ways to fail: the host reports KO, the body isn't JSON, the body is JSON null, and the
  // reply itself is null. Each must still reach the callback, as an Error.
  for (const failure of [{ status: "KO" }, { status: "OK", data: "<html>" }, server(null), null]) {
    expect(await outcomeOf(failure)).toEqual([[ResultStatus.Error, false, "old"]]);
  }

  // The default stands for an empty list of messages, so that the comparison below fails clearly
  // rather than the destructuring.
  const [{ json } = { json: "" }] = await sentBy(page, "PerformPost");
  // Compared as text, so the order of the keys and the explicit null stamp count too.
  expect(json).toBe(
    '{"url":"Patient/SaveItem","params":{"_toSave":{"Id":"7","TimeStamp":null,"TimeStampDatas":"old","LastName":"Durand"}}}',
  );
  expect(host.errors).toEqual([]);
});

test("a message box is an alert of the host, whose button comes back as the answer", async () => {
  const { page } = host;
  const log: string[] = [];
  // Listening starts before the click, so that no console line is lost.
  page.on("console", (line) => log.push(line.text()));
  await page.getByText("OpenTestPopup").click();
  // The button loads the engine first.
  await expect.poll(() => sentBy(page, "AlertOpen"), { timeout: 20_000 }).toHaveLength(1);

  const [alert] = await sentBy(page, "AlertOpen");
  expect(alert?.json).toBe(
    '{"message":"<p>Voulez-vous bien cliquer sur OK ?</p>","title":"Test de popup","buttonsText":["Oui","Non"]}',
  );
  // Index 1 is the second of the buttons sent, "Non", which the page logs as 'No'.
  await reply(page, alert?.callbackId ?? "", { selectedIndex: 1 });
  expect(log.at(-1)).toBe("Callback received: button 'No' pressed.");
  expect(host.errors).toEqual([]);
});

test("the wait popup stays open until the operation that opened it ends", async () => {
  const { page } = host;
  await startEngine(page);
  const states = await page.evaluate(() => {
    const { pushAndOpenWaitPopup } = daxoModules.importFile("services/popups/WaitPopupMessageStackManager");
    const states: [string, boolean][] = [];
    // Notes whether the popup is open at the very moment when an operation's callback runs.
    const note = (step: string) => states.push([step, TheWaitPopupManager.isOpen()]);
    // The inner operation ends first and notes "numbered" with the popup still open, because the
    // invoice hasn't ended. Ending the invoice then closes it, so "saved" is noted with the popup
    // closed.
    pushAndOpenWaitPopup("Facture...", note, (endInvoice) => {
      pushAndOpenWaitPopup("Numéro...", note, (endNumber) => endNumber("numbered"));
      endInvoice("saved");
    });
    return states;
  });
  expect(states).toEqual([
    ["numbered", true],
    ["saved", false],
  ]);
});

test("an invoice's groups go to the host in their order, and a refusal of the card service is shown in French", async () => {
  const { page } = host;
  await startEngine(page);
  await page.evaluate(() => {
    const { FSVGroup } = daxoModules.importFile("records/groups/core/FSVGroup");
    const { FSVInvoiceContent } = daxoModules.importFile("records/groups/core/FSVInvoiceContent");
    const { SanteApiManagerNVR } = daxoModules.importFile("shell/connection/SanteApiManagerNVR");
    const { engine } = daxoModules.importFile("shared");
    class Group1110 extends FSVGroup {
      getInvoiceNumber = () => Number(Reflect.get(this, "P01"));
    }
    // Registered on the engine before the groups are built, so that the G1110 group can be made
    // from this class and give its number.
    Object.assign(engine, { Group1110 });
    // Deliberately out of order, for groups and fields alike. The expected text has G1110, G1910,
    // G2, which is the order of the names as text: by number, 2 would come first.
    const received = { G2: { P01: "ps" }, G1910: { P01: "total" }, G1110: { P03: "date", P01: "000000012" } };
    const groups = engine.Prototype.buildWithProperties(received, FSVInvoiceContent);
    const [ssvFormatMode, ssvSecureMode] = [engine.SsvInvoiceFormatMode.FseOnly, engine.SsvInvoiceSecureMode.SV_Vitale];
    const inputs = { cpsResourceName: "CPS", readerResourceName: "Lecteur", cp: "1234", ssvFormatMode, ssvSecureMode };
    // The first outcome is the invoice number: P01 "000000012" read as the number 12.
    const outcomes: unknown[] = [groups.getInvoiceNumber()];
    Object.assign(globalThis, { outcomes });
    new SanteApiManagerNVR().SSV_FormaterFactures({ ...inputs, zDonneesEntree: groups }, (result) =>
      result.displayError(() => outcomes.push("read")),
    );
  });

  const [call] = await sentBy(page, "SV-Api");
  // inputData is a string within the JSON, so its order is really compared; toMatchObject would
  // ignore the order of keys in a parsed object.
  expect(JSON.parse(call?.json ?? "")).toMatchObject({
    library: "SSV",
    action: "SSV_FormaterFactures",
    inputData: '{"G1110":{"P01":"000000012","P03":"date"},"G1910":{"P01":"total"},"G2":{"P01":"ps"}}',
  });
  // 61441 is f001 in hexadecimal (15 × 4096 + 1), and the title of the alert must show both forms.
  await reply(page, call?.callbackId ?? "", { Result: 0, ApiResult: 61441, Message: "Carte absente", Solution: "" });
  const [alert] = await sentBy(page, "AlertOpen");
  expect(JSON.parse(alert?.json ?? "")).toEqual({
    title: "Erreur SESAM-Vitale n° f001 (61441)",
    message: "<p>Carte absente</p>",
    buttonsText: ["Ok"],
  });
  await reply(page, alert?.callbackId ?? "", { selectedIndex: 0 });
  // "read" is added by displayError's callback, once the alert has been answered.
  expect(await page.evaluate(() => outcomes)).toEqual([12, "read"]);
  expect(host.errors).toEqual([]);
});
