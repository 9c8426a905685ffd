/*
 * Exercises a whole formatting run against a simulated card service, simulated dialogs and a
 * simulated server. A test opens a practice, formats invoices, then answers the card calls and
 * presses the buttons by hand, in the order in which the run waits for them. It then compares the
 * records left on the invoices, the data sent and the calls of the final callback. Where no card
 * dialogs are set up, asking for cards fails, and some tests rely on that.
 */
import { describe, expect, it, vi } from "vitest";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { UserType } from "../../../codes/products/UserType.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { FseDreContentType } from "../../../codes/transmission/FseDreContentType.js";
import { aContextOf } from "../../../invoicing/contexts/contexts.fixture.js";
import { decodeBase64 } from "../../../platform/base64.js";
import { FseDre } from "../../../records/flows/FseDre.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aNurse } from "../../../records/people/people.fixture.js";
import { globals } from "../../../shared.js";
import { aCardHolder, cardDialogs, invoiceOf, securingPractice } from "../securing.fixture.js";
import { SsvInvoicesFormator } from "./SsvInvoicesFormator.js";

const { Paper, SV_Visite, SV_Vitale, SV_Degraded, SV_Desynchro, SV_Mobile, SV_Sans_Vitale } = SecureType;
const { FSE, DRE } = FseDreContentType;
const withDre = { FlowType: InvoicingFlowType.Fse_And_Dre };
/**
 * The reply that leads to the "CPS absente" question, which is the starting point of the tests on
 * ways out.
 */
const noCps = { ApiResult: 61441 };

/**
 * Builds a successful reply: output("G152") holds one group G152 with P01 "crl" and P02 "B2 of
 * G152". These two end up as the Crl and the BinaryDatas of the record.
 */
const output = (...names: string[]) => ({
  OS: 1,
  Data: Object.fromEntries(names.map((name) => [name, { P01: "crl", P02: `B2 of ${name}` }])),
});
/**
 * A missing invoice gives an empty list, which keeps the comparisons free of null checks.
 */
const statesOf = (invoice: Invoice | undefined) => Array.from(invoice?.FseDres ?? [], ({ Status }) => Status);

function open() {
  const practice = securingPractice();
  return {
    ...practice,
    // A new formator for each call, as an instance serves one run. The null says that no cards are
    // known to be in place yet.
    format: (...invoices: Invoice[]) => new SsvInvoicesFormator().formatInvoices(invoices, null, practice.done),
    sentData: () => practice.cardCalls().map(({ data }) => data),
    // Keeps just the success flags, for tests that don't care about the inputs handed back.
    outcomes: () => practice.done.mock.calls.map(([success]) => success),
  };
}

describe("formatting", () => {
  it("passes over paper, and stores the FSE and the DRE of a home visit", () => {
    const { format, sentData, answerCardCall, done } = open();
    const visit = invoiceOf(2, SV_Visite, withDre);
    format(invoiceOf(1, Paper), visit);
    // The paper invoice makes no call, so this first answer already belongs to the home visit.
    answerCardCall(output("G152", "G162"));

    expect(sentData()).toEqual([["", "", "", "2", "3"]]);
    // The FSE comes before the DRE, and the DRE alone keeps its input data.
    expect(visit.FseDres).toMatchObject([
      { ContentType: FSE, Status: 1, BinaryDatas: "B2 of G152", Crl: "crl", CreatingOS: 1, InputData: null },
      { ContentType: DRE, Status: 1, BinaryDatas: "B2 of G162", InputData: expect.any(String) },
    ]);
    // The second argument is null even on success, because inputs are remembered just for types
    // that need a card.
    expect(done.mock.calls).toEqual([[true, null]]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  // Both invoices are paper and hold one record. What tells them apart is that the second has been
  // stored, so its record must survive.
  it("drops what an earlier attempt formatted of an invoice that has turned to paper, but not a stored record", () => {
    const fresh = invoiceOf(1, Paper, { FseDres: [new FseDre()] });
    const stored = invoiceOf(2, Paper, { FseDres: [new FseDre()], Id: "i", TimeStampDatas: "1" });
    open().format(fresh, stored);
    expect([fresh.FseDres.length, stored.FseDres.length]).toEqual([0, 1]);
  });

  it("saves nothing after an empty reply, and formats every invoice again at the next attempt", () => {
    const { answerCardCall, cardCalls, host, server, alerts, done, outcomes } = open();
    const context = aContextOf([invoiceOf(11, SV_Visite), invoiceOf(12, SV_Visite)]);
    // Mirrors a caller that saves after a successful run and otherwise just reports the failure.
    const validate = () =>
      context.formatWithSSVApi((success) => (success ? context.saveFseDreOnServer(done) : done(false)));
    validate();
    answerCardCall(output("G152"));
    // The first invoice is already formatted when the second gets a reply without data, which
    // makes the whole run fail.
    answerCardCall({});
    expect(alerts()).toHaveLength(1);
    host.press("Ok");
    expect([outcomes(), server.sent]).toEqual([[false], []]);

    validate();
    answerCardCall(output("G152"));
    answerCardCall(output("G152"));
    // Two calls from the failed attempt and two from the new one: the first invoice isn't skipped
    // for having a record.
    expect(cardCalls()).toHaveLength(4);
    expect(server.sent.map(({ url }) => url)).toEqual(["Invoice/SaveInvoices"]);
    const saved = [11, 12].map((InvoiceNumber) => ({ InvoiceNumber, FseDres: [{ ContentType: FSE }] }));
    expect(server.sent[0]?.params._invoices).toMatchObject(saved);
  });

  // The third row is complete in itself but belongs to another mode: a home visit is read from
  // G152 and G162, so G150 and G160 count as missing.
  it.each([
    ["no group", { Data: {} }],
    ["no DRE", output("G152")],
    ["the groups of another mode", output("G150", "G160")],
    ["a DRE without data", { Data: { ...output("G152").Data, G162: { P01: "crl", P02: "" } } }],
  ])("fails on a reply with %s, and keeps the records", (_name, reply) => {
    const { format, answerCardCall, alert, host, done } = open();
    // Stands for the result of an earlier attempt. Records are replaced only once the new ones are
    // complete, so this one must still be there after the failure.
    const former = new FseDre();
    const invoice = invoiceOf(1, SV_Visite, { ...withDre, FseDres: [former] });
    format(invoice);
    answerCardCall(reply);
    expect(alert().message).toContain("La réponse du service SESAM-Vitale ne contient pas la facture formatée.");
    host.press("Ok");
    expect([done.mock.calls, invoice.FseDres]).toEqual([[[false, null]], [former]]);
  });

  // The last column is the expected state: 3 for an invoice left to the mobile, 26 for a degraded
  // one that is to be finalised later.
  it.each([
    [SV_Mobile, null, 3],
    [SV_Degraded, true, 26],
  ])("stores type %i unsecured without a call, however old its acts", (type, delayedDegradedSecureType, state) => {
    const { format, cardCalls, outcomes } = open();
    // The same date is refused as too old in a later test. Here it passes, because the age is
    // checked just before a card service call and these types make none.
    const invoice = invoiceOf(1, type, { ...withDre, delayedDegradedSecureType, InvoiceDate: new Date(2030, 0, 1) });
    format(invoice);
    const [fse, dre] = invoice.FseDres;
    expect([statesOf(invoice), cardCalls(), outcomes()]).toEqual([[state, state], [], [true]]);
    // An unsecured FSE and its DRE carry the same data, unlike formatted ones, which have a group
    // each.
    expect([fse?.ContentType, dre?.ContentType, dre?.BinaryDatas]).toEqual([FSE, DRE, fse?.BinaryDatas]);
    // The unsecured data is JSON in base64 and holds the groups needed to format the invoice
    // later.
    expect(JSON.parse(decodeBase64(fse?.BinaryDatas ?? ""))).toMatchObject({
      SsvInvoiceFormatMode: 2,
      STSAssistanceContent: { G1110: {} },
    });
  });

  // The second row shows that the approval mode takes away the offer to postpone a degraded
  // invoice, so the run goes on to the dialogs and fails there.
  it.each([
    [SV_Desynchro, {}],
    [SV_Degraded, { cndaMode: eCndaMode.Enabled }],
  ])(
    "of type %i with %o fails where there are no card dialogs, and puts the caller's wait popup back",
    (type, settings) => {
      const { format, alert, host, done, config } = open();
      Object.assign(config, settings);
      // The caller's popup is open before the run. The run closes it to show its dialogs, and has
      // to open it again at the end, also after a failure.
      globals.TheWaitPopupManager.openPopup("Facturation...");
      format(invoiceOf(1, type));
      expect(alert().message).toContain("Non implémentée");
      host.press("Ok");
      expect([done.mock.calls, globals.TheWaitPopupManager.isOpen()]).toEqual([[[false, null]], true]);
    },
  );

  it.each([
    [false, ["Report de la sécurisation"]],
    [true, []],
  ])("postpones degraded invoices where there are no card dialogs (unasked: %s)", (isAutomatic, questions) => {
    const { format, host, settings, titles, outcomes, cardCalls } = open();
    settings.AutomaticallyAllowDegradedDesynchro = isAutomatic;
    const invoices = [invoiceOf(1, SV_Degraded), invoiceOf(2, SV_Degraded)];
    format(...invoices);
    // Presses the button once where a question is expected and not at all in the automatic case.
    for (const _question of questions) host.press("Oui, reporter la sécurisation");
    // Two invoices, but at most one question: the agreement given for the first covers the second,
    // which has the same holder.
    expect([invoices.map(statesOf), titles(), outcomes(), cardCalls()]).toEqual([[[26], [26]], questions, [true], []]);
  });

  it("doesn't take an error of its callback for its own, and walks a long list in a loop", () => {
    const { format, done, alerts } = open();
    // The callback itself throws. The error must reach the caller of format, without an alert and
    // without a second call that reports a failure.
    done.mockImplementation(() => {
      throw new Error("while saving");
    });
    // Paper invoices are settled without waiting for anything, so 5000 of them in a row would nest
    // thousands of calls if each step called the next directly.
    expect(() => format(...Array(5000).fill(invoiceOf(1, Paper)))).toThrow("while saving");
    expect([done.mock.calls.length, alerts()]).toEqual([1, []]);
  });

  it.each([1, 2])("refuses acts that are too old, in a run of %i", (count) => {
    const { format, alert, host, outcomes, cardCalls } = open();
    format(...[1, 2].slice(0, count).map((n) => invoiceOf(n, SV_Visite, { InvoiceDate: new Date(2030, 0, 1) })));
    expect(alert().title).toBe("Actes trop anciens");
    // The advice to leave the invoice out makes sense only where others remain, so it is absent
    // from a run of one.
    expect(alert().message.includes("Décochez cette facture")).toBe(count > 1);
    host.press("Ok");
    expect([outcomes(), cardCalls()]).toEqual([[false], []]);
  });
});

describe("the cards", () => {
  // The run sorts the invoices, so those of one patient follow each other: two for the first
  // patient, then the other patient's SV_Vitale and degraded ones.
  it("are asked for once for a signatory and a patient, and the PIN code is sent once", () => {
    const { format, answerCardCall, sentData, done } = open();
    const { asked } = cardDialogs();
    const other = { Patient: aCardHolder("patient-2", { LastName: "Zola" }) };
    const invoices = [invoiceOf(1, SV_Vitale), invoiceOf(2, SV_Vitale, other), invoiceOf(3, SV_Vitale)];
    format(...invoices, invoiceOf(4, SV_Degraded, other));
    for (let i = 0; i < 4; i++) answerCardCall(output("G150"));

    expect(asked).toEqual(["CPS+Vitale", "CPS+Vitale"]);
    const data = (pin: string, mode: string) => ["CPS-1", "LECTEUR", pin, "1", mode];
    // The PIN goes out with the first call after a dialog and is left out of the next call, which
    // reuses the cards. The last call is the degraded invoice, with mode "2".
    expect(sentData()).toEqual([data("1234", "0"), data("", "0"), data("1234", "0"), data("", "2")]);
    // The Vitale patient is null because the last invoice, a degraded one, needed only the CPS.
    expect(done.mock.calls).toMatchObject([[true, { lastRequiredCpsHpId: "hp-1", lastRequiredVitalePatientId: null }]]);
  });

  it("of patients without an identifier never count as the same", () => {
    const { format, answerCardCall } = open();
    const { asked } = cardDialogs();
    // Two patients whose identifiers are both empty. Treating them as equal would secure the
    // second invoice with the first patient's card.
    format(...[1, 2].map((n) => invoiceOf(n, SV_Desynchro, { Patient: aCardHolder("") })));
    answerCardCall(output("G151"));
    expect(asked).toEqual(["Vitale", "Vitale"]);
  });

  it("secure each invoice once, also where the user presses on while their dialog closes", () => {
    const { format, host, outcomes } = open();
    const { askForCardsInsertion } = cardDialogs();
    const closings: (() => void)[] = [];
    const cards = { cpsResourceName: "CPS-1", readerResourceName: "LECTEUR", cp: "1234" };
    // Replies twice for one dialog and holds back both closings, as if the button were pressed
    // again before the dialog has gone.
    askForCardsInsertion.mockImplementation((reply) => {
      for (const _press of [1, 2]) reply(true, (_success, then) => closings.push(then), cards);
    });
    const invoices = [invoiceOf(1, SV_Degraded), invoiceOf(2, SV_Degraded)];
    format(...invoices);
    // Both closings run, but only the first may carry the run on. Otherwise the first invoice
    // would be formatted twice.
    for (const goOn of closings) goOn();
    for (const call of [0, 1]) host.sentTo("SV-Api")[call]?.reply(output("G150"));
    expect([invoices.map(({ FseDres }) => FseDres.length), outcomes()]).toEqual([[1, 1], [true]]);
  });

  // Giving up in the dialog is the user's own decision, so the run ends as failed with nothing to
  // acknowledge.
  it("that the user doesn't insert end the run without a message", () => {
    const { format, alerts, outcomes } = open();
    cardDialogs({ givesUp: true });
    format(invoiceOf(1, SV_Vitale));
    expect([outcomes(), alerts()]).toEqual([[false], []]);
  });
});

describe("a failed formatting", () => {
  // Formats with card dialogs available and gives the reply to the first card call, so that the
  // test starts at the resulting question.
  function fail(reply: object, ...invoices: Invoice[]) {
    const practice = { ...open(), ...cardDialogs() };
    practice.format(...invoices);
    practice.answerCardCall(reply);
    return practice;
  }

  it.each([
    [61441, "CPS absente", "Avez-vous cette CPS pour sécuriser la facture n° 7 de DUPONT &lt;B&gt;"],
    [61477, "Situation de facturation absente de la CPS", "facturation « 75 6 12345 1 » de Anne"],
    [512, "Lecteur plus détecté", "Avez-vous un lecteur de carte pour"],
  ])("with code %i is tried again once the user has what is missing", (ApiResult, title, text) => {
    // The angle brackets check that the name is escaped before it goes into the HTML of the
    // message.
    const Patient = aCardHolder("p", { LastName: "DUPONT <B>" });
    const { alert, host, asked, cardCalls } = fail({ ApiResult }, invoiceOf(7, SV_Vitale, { Patient }));
    expect(alert()).toMatchObject({ title, message: expect.stringContaining(text) });
    host.press("Oui");
    // The cards are asked for again, since a failure makes the run forget which ones were in
    // place.
    expect([asked.length, cardCalls().length]).toEqual([2, 2]);
  });

  it("goes on with the Vitale card alone, for all the invoices of that signatory", () => {
    const { host, alert, answerCardCall, sentData, server, done } = open();
    const { asked } = cardDialogs();
    // Has another signatory, whose own CPS may well be at hand, so this invoice must keep its
    // type.
    const colleague = { Hp: aNurse({ Id: "hp-2", Initials: "ZZ" }), HpId: "hp-2" };
    const context = aContextOf([invoiceOf(1, SV_Vitale), invoiceOf(2, SV_Vitale), invoiceOf(3, SV_Vitale, colleague)]);
    context.formatWithSSVApi(() => context.saveFseDreOnServer(done));
    answerCardCall(noCps);
    expect(alert().title).toBe("CPS absente");
    host.press("Non");
    host.press("Oui");
    // The first two replies are for the invoices that went on without the CPS, the third for the
    // colleague's.
    for (const group of ["G151", "G151", "G150"]) answerCardCall(output(group));

    // The single "Vitale" in the middle serves both changed invoices.
    expect(asked).toEqual(["CPS+Vitale", "Vitale", "CPS+Vitale"]);
    expect(sentData()[1]).toEqual(["CPS-1", "LECTEUR", "", "1", "4"]);
    // 8 is SV_Desynchro, the type that the run gives to the signatory's invoices from the failed
    // one on.
    const desynchronised = { SecureType: 8, FseDres: [{ Status: 24 }] };
    expect(server.sent[0]?.params._invoices).toMatchObject([desynchronised, desynchronised, { SecureType: SV_Vitale }]);
  });

  it("postpones the holder's degraded invoices once the user agrees", () => {
    const invoices = [invoiceOf(1, SV_Degraded), invoiceOf(2, SV_Degraded)];
    const { host, asked, outcomes } = fail(noCps, ...invoices);
    host.press("Non");
    host.press("Oui, reporter la sécurisation");
    // The CPS was asked for once: after the agreement, the second invoice is postponed without
    // reaching the dialog.
    expect([invoices.map(statesOf), asked, outcomes()]).toEqual([[[26], [26]], ["CPS"], [true]]);
  });

  it("postpones that invoice alone where the settings allow it", () => {
    const invoices = [invoiceOf(1, SV_Degraded), invoiceOf(2, SV_Degraded)];
    const { host, asked, settings, titles } = fail(noCps, ...invoices);
    // Set after the failed reply, which works because the setting is read when the user answers.
    settings.AutomaticallyAllowDegradedDesynchro = true;
    host.press("Non");
    // The second invoice has no record yet: the run has asked for the CPS again and is waiting for
    // the reply. No agreement was given for the holder as a whole.
    expect([invoices.map(statesOf), asked, titles()]).toEqual([[[26], []], ["CPS", "CPS"], ["CPS absente"]]);
  });

  // The last column lists what is pressed after the first "Non". An empty list means that no
  // further way out is offered and the run ends there.
  it.each([
    [SV_Sans_Vitale, {}, []],
    [SV_Degraded, { cndaMode: eCndaMode.Enabled }, []],
    [SV_Degraded, { logedUserType: UserType.TarvoTempsLibre, logedHpId: "hp-1" }, []],
    [SV_Degraded, {}, ["Non, annuler la sécurisation"]],
    [SV_Vitale, {}, ["Non"]],
  ])("of type %i with %o and the answers %o ends the run", (type, settings, answers) => {
    const invoice = invoiceOf(1, type, { SignatoryHpId: "hp-1" });
    const { host, config, outcomes } = fail(noCps, invoice);
    Object.assign(config, settings);
    for (const button of ["Non", ...answers]) host.press(button);
    // The type is checked as well, since a run that is given up must not leave the invoice
    // switched to another securing.
    expect([outcomes(), invoice.FseDres, invoice.realSecureType]).toEqual([[false], [], type]);
  });

  it.each(["", "https://aide.example/?a=1&b=2"])("offers new certificates, with the help address '%s'", (url) => {
    const { format, answerCardCall, config, alert, host, outcomes } = open();
    // Both platforms get the same address, so the result doesn't depend on where the test runs.
    Object.assign(config, { installerHelpUrlWindows: url, installerHelpUrlMac: url });
    format(invoiceOf(1, SV_Visite));
    answerCardCall({ ApiResult: 0xfe01 });
    const link = '<a href="https://aide.example/?a=1&amp;b=2" target="_blank">procédure</a>';
    expect(alert().message).toContain(`suivez cette ${url ? link : "procédure"}.`);
    // The code is shown in hexadecimal and in decimal: 0xfe01 is 65025.
    expect(alert().message).toContain("n° fe01 (65025)");
    // Makes the download fail at its first step. The run must still end, and report its failure
    // once.
    const download = vi.spyOn(config, "buildUrlFromController").mockImplementation(() => {
      throw new Error("No download");
    });
    host.press("Lancer le téléchargement");
    host.press("Ok");
    expect([download.mock.calls.length, outcomes()]).toEqual([1, [false]]);
  });

  it("is a success after a certificate warning in the approval tests", () => {
    const { format, answerCardCall, config, alert, host, outcomes } = open();
    config.cndaMode = eCndaMode.Enabled;
    const invoice = invoiceOf(1, SV_Visite);
    format(invoice);
    // The reply carries both a certificate code and a complete output. In approval mode the code
    // is a warning, so the output is kept once the user has pressed Ok.
    answerCardCall({ ...output("G152"), ApiResult: 0xfe01 });
    expect(alert().title).toBe("Avertissement SESAM-Vitale n° fe01 (65025)");
    host.press("Ok");
    expect([outcomes(), statesOf(invoice)]).toEqual([[true], [1]]);
  });
});
