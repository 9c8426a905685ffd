/*
 * Drives the reader's operations through a simulated practice. A test starts one operation, then
 * answers its port listing, card calls and message boxes in turn, and finally checks what reached
 * `done`. The order of the answers matters, because each one lets the operation go on to its next
 * request. The practice, the reader and the mock are renewed before each test.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { globals } from "../../../shared.js";
import { newPractice, type Practice } from "../../settings/settings.fixture.js";
import { Tla } from "./Tla.js";

let practice: Practice;
let tla: Tla;
const done = vi.fn();

beforeEach(() => {
  practice = newPractice();
  done.mockReset();
  // These values agree with the defaults in `connect`: "0042" and " 00042 " both format to "42",
  // and header, version and type are equal. A test therefore only names the fields that differ.
  const declared = { Name: "A&B", SerialNumber: "0042", FseHeader: 7, SvCdcVersion: "31", FunctionalityType: 1 };
  tla = buildWithProperties({ Id: "T", TimeStampDatas: "v1", ...declared }, Tla);
});

const withPorts = (...names: string[]) =>
  practice.answerGalssLoad({ Data: names.map((ReaderResource) => ({ ReaderResource })) });

/**
 * Answers a card call with one reader. The given fields come last, so they replace the defaults.
 */
const connect = (fields: object = {}) =>
  practice.answerCardCall({ Data: { G65: [{ P01: "31", P03: " 00042 ", P04: "01", P05: "7", G66: [], ...fields }] } });

const failPort = (error = "Pas de lecteur") => practice.answerCardCall({ Result: 1, Error: error });

/**
 * Splits an invoicing number as the reader holds it: "756123451" becomes "75612345" and "1". The
 * last field is the number of FSE kept for that professional.
 */
const situation = (number: string, fseCount = "00") => ({ P01: number.slice(0, 8), P02: number[8], P04: fseCount });

/**
 * The ports on which a reader was looked for, in order. Other card calls add nothing to the list.
 */
const identifiedPorts = () =>
  practice.cardCalls().flatMap(({ action, data }) => (action === "SSV_IdentifierTLA" ? data : []));

function expectOutcome(...outcome: unknown[]): void {
  // The outer array has one element, so `done` must have been called exactly once. Objects in the
  // outcome may have more properties than those listed.
  expect(done.mock.calls).toMatchObject([outcome]);
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
}

describe("the presence check", () => {
  test("stops at the first port that holds the reader", () => {
    tla.checkPresence(true, done);
    withPorts("a", "b", "c");
    failPort();
    connect();
    expectOutcome(null, { P05: "7" });
    // Port "c" is missing because the search ended at "b".
    expect(identifiedPorts()).toEqual(["a", "b"]);
    expect(tla.resource?.readerResourceName).toBe("b");
    expect(practice.server.sent).toHaveLength(1);
  });

  // In the first row the header is wrong too, but the serial number is compared before it. Type 3
  // is known yet unsupported and shows its description, while the unknown 9 is shown as received.
  test.each([
    [{ P03: " ", P05: "8" }, "N° de série du TLA absent", "manquant"],
    [{ P03: "043" }, "Mauvais TLA connecté", "celui du TLA « A&amp;B » est <strong>42</strong>"],
    [{ P05: "8" }, "Entête FSE modifiée", "<strong>008</strong>"],
    [{ P04: "3" }, "Type fonctionnel non supporté", "(TLA Pharmaciens) est incompatible avec la spécialité infirmier."],
    [{ P04: "9" }, "Type fonctionnel non supporté", "(9)"],
  ])("reports the one problem of a reader with %j", (fields, title, text) => {
    tla.checkPresence(true, done);
    withPorts("a", "b");
    connect(fields);
    // The same reader answers on both ports, and still a single box comes out.
    connect(fields);
    expectOutcome({ title, message: expect.stringContaining(text) }, null);
    expect(tla.resource).toBeNull();
  });

  test("takes a reply without a reader for a failure of its port", () => {
    tla.checkPresence(true, done);
    withPorts("a");
    practice.answerCardCall({ Data: {} });
    expectOutcome({ message: expect.stringContaining("utilisé : <strong>a</strong>)") }, null);
  });

  test("saves a confirmed version and a supported type, and goes on when a save fails", () => {
    // With false the header isn't compared, so the differing "8" is no problem here. The version
    // and then the type remain to be updated, each with its own save.
    tla.checkPresence(false, done);
    withPorts("a");
    connect({ P01: "40", P04: "2", P05: "8" });
    practice.host.press("Oui");
    expect(practice.request()).toMatchObject({ url: "Tla/SaveItem", params: { _toSave: { SvCdcVersion: "40" } } });
    // After this failure the comparison starts again with version "40" already in the declaration,
    // so it asks no second question and moves on to the type.
    practice.request().fail(500);
    expect(practice.request().params._toSave).toMatchObject({ FunctionalityType: 2 });
    practice.request().reply({ Item: { Id: "T", TimeStampDatas: "v2" } });
    expectOutcome(null, { P01: "40" });
  });

  test("refuses a version that the user doesn't confirm", () => {
    tla.checkPresence(false, done);
    withPorts("a");
    connect({ P01: "40" });
    practice.host.press("Non");
    expectOutcome({ title: "Version du CDC du TLA modifiée" }, null);
    // The declaration takes the new version only after a "Oui".
    expect(tla.SvCdcVersion).toBe("31");
  });

  test("with several problems, can be tried again", () => {
    tla.checkPresence(true, done);
    withPorts("a", "b");
    failPort();
    failPort();
    practice.host.press("Ré-essayer");
    // The ports were listed once; after the retry, the next card call is answered directly.
    connect();
    expectOutcome(null, { P05: "7" });
  });

  test.each([
    [[], ["Il semble qu'aucun port"]],
    [
      ["a", "b"],
      ["Erreur a", "Erreur b"],
    ],
  ])("shows the problems of the ports %j one after another", (ports, texts) => {
    tla.checkPresence(true, done);
    withPorts(...ports);
    for (const port of ports) failPort(`Erreur ${port}`);
    expect(practice.alert().title).toBe("TLA non identifié");
    practice.host.press("Voir les erreurs");
    for (const text of texts) {
      expect(practice.alert().message).toContain(text);
      // The outcome has to wait until the last box is closed.
      expect(done).not.toHaveBeenCalled();
      practice.host.press("Ok");
    }
    // No problem is passed on, as the user has already read them all.
    expectOutcome(null, null);
  });

  test("ends when the reader settings can't be loaded", () => {
    tla.checkPresence(true, done);
    // Answers the loading of the ports itself, before any of them is tried.
    failPort("Panne");
    expectOutcome({ message: "Panne" }, null);
  });
});

describe("writing the header", () => {
  // Runs the operation up to the comparison of headers. The fake allocator replies at once, by
  // default with the declared header 7, which means that it is free.
  function start(fields: object, FreeFseHeader = 7) {
    const getFreeFseHeader = vi.fn((_serial, _wanted, callback) => callback({ FreeFseHeader }, null));
    vi.stubGlobal("TlaManager", { getFreeFseHeader });
    tla.applyFseHeader(done);
    withPorts("a");
    connect(fields);
    return getFreeFseHeader;
  }

  test("isn't needed where the reader has it", () => {
    expect(start({})).not.toHaveBeenCalled();
    expectOutcome(true, null);
  });

  test("takes the free header that the user accepts", () => {
    // The serial number is passed without its padding, and 7 is the declared header.
    expect(start({ P05: "1" }, 12)).toHaveBeenCalledWith("42", 7, expect.any(Function));
    practice.host.press("Appliquer l'entête disponible 012");
    // Accepting starts the operation again, so this answers a second presence check, in which the
    // reader still has its old header. The allocator then confirms 12 and the write follows.
    connect({ P05: "1" });
    expect(practice.cardCalls().at(-1)).toMatchObject({ action: "SSV_ChargerDonneesTLA", data: ["a", "012"] });
    // Answers the write.
    connect({ P05: "12" });
    expectOutcome(true, null);
  });

  test("is given up when the user refuses another header", () => {
    start({ P05: "1" }, 12);
    practice.host.press("Annuler");
    expectOutcome(false, null);
    expect(tla.FseHeader).toBe(7);
  });

  test("says whose FSE keep the reader from taking it", () => {
    // The first professional has no FSE, so the message must name the second one with its count of
    // 3.
    start({ P05: "1", G66: [situation("111111111"), situation("756123451", "03")] });
    // Refuses the write with the result that stands for FSE still held in the reader.
    practice.answerCardCall({ ApiResult: 61520 });
    const message = expect.stringMatching(/il existe 3 FSE TLA.*75 6 12345 1.*<strong>001</s);
    expectOutcome(false, { title: "FSE TLA présentes", message });
  });
});

// The rows are: both signatories known, one missing, both missing, and one number held twice. The
// missing ones are listed by initials, AB before ZZ, and once each although ZZ signed two
// invoices.
test.each([
  [["111111111", "222222222"], null],
  [["222222222"], { title: "Carte PS non enregistrée dans le TLA", message: expect.stringContaining("111111111") }],
  [[], { message: expect.stringContaining(" :\n- 222222222 (AB)\n- 111111111 (ZZ)\n\n1)") }],
  [
    ["111111111", "222222222", "111111111"],
    { title: "Mémoire du TLA incohérente", message: expect.stringContaining("2 fois") },
  ],
])("the signatories of the invoices, in a reader that knows %j", (numbers, problem) => {
  const invoices = [
    { SignatoryHpInitials: "ZZ", SignatoryHpInvoicingNumber: "111111111" },
    { SignatoryHpInitials: "AB", SignatoryHpInvoicingNumber: "222222222" },
    { SignatoryHpInitials: "ZZ", SignatoryHpInvoicingNumber: "111111111" },
  ];
  tla.checkInvoicingNumberContextPresence(invoices, true, done);
  withPorts("a");
  connect({ G66: numbers.map((number) => situation(number)) });
  // The reader is passed on even when there is a problem.
  expectOutcome(problem, { P05: "7" });
});
