/*
 * Runs the questions after a save against a doubled host and doubled page services, pressing
 * buttons by their label and checking what was asked, printed and posted. A phone is a host
 * without the `kelm` services; a page gets them from `installPrinting` or from a stub with
 * `writing`. The order of steps matters: services are installed before the questions start, and
 * posts are answered before the boxes that depend on them can be pressed. The tests that go
 * through the questions also count `onSuccess`, since the run must end exactly once whichever way
 * it goes.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { aNurse, aPatient } from "../../../records/people/people.fixture.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { alertsOf, answerPost, postsOf } from "../../contexts/contexts.fixture.js";
import { saveInvoices } from "../requests/invoiceSaving.js";
import { describeCareSheets } from "./patientTexts.js";
import { askForPrinting } from "./questions.js";

let host: HostDouble;
const onSuccess = vi.fn();
beforeEach(() => {
  host = HostDouble.install();
  // Reset rather than just cleared, because one test gives it an implementation that throws, which
  // would otherwise carry over to the tests after it.
  onSuccess.mockReset();
});

/**
 * The identifier follows from the number, so 41 gives `i41`. With 5 to pay, an invoice passes the
 * filter on the patient's share unless `values` overrides the amount or its type is a visit.
 */
const invoice = (InvoiceNumber: number, type: SecureType, values: Partial<Invoice> = {}) =>
  anInvoice(undefined, { Id: `i${InvoiceNumber}`, InvoiceNumber, SecureType: type, TotalPatientToPay: 5, ...values });

const titles = () => alertsOf(host).map(({ title }) => title);

/**
 * Must run before the questions start. The doubles that take a `done` call it at once, so the run
 * moves straight on to the next question; `quittance` and `drp` merely record their calls.
 * `drpIds` decides whether paper claims are asked for, and for which invoices.
 */
function installPrinting(drpIds: string[] = []) {
  // Keeps the first constructor argument, so that the expectations can read which invoices a print
  // was meant for.
  class Options {
    constructor(readonly ids: string[]) {}
  }
  const printer = {
    showAskPrintFspOptions: vi.fn((_ids, _isDuplicate, done) => done()),
    quittance: vi.fn(),
    getDrpNeededIds: vi.fn(() => drpIds),
    drp: vi.fn(),
    gedAndInvoiceNonSv: vi.fn((_options, _flag, done) => done()),
    invoiceHnOrHadSsiad: vi.fn((_options, _flag, done) => done()),
  };
  const names = ["Quittance", "Drp", "Fsp", "WithGedDocumentInvoicing"];
  const options = Object.fromEntries(names.map((name) => [`${name}PrintOptions`, Options]));
  // One object plays both helper and manager, so a call is recorded whichever of the two the code
  // goes through.
  vi.stubGlobal("kelm", { printing: { PrintHelper: printer, PrintManager: printer, ...options } });
  return printer;
}

describe("a visit's invoice and one on paper, which come back without patient and professional", () => {
  // Two posts are answered in order: the save, which returns the invoices as sent, then the check
  // that they exist. The questions start after the second answer.
  function save() {
    const invoices = [invoice(41, SecureType.SV_Visite), invoice(42, SecureType.Paper)];
    saveInvoices(invoices, null, null, false, onSuccess, vi.fn());
    answerPost(host, { Item: asSent(invoices) });
    answerPost(host, {});
  }

  // Without any page service, each question is skipped and the run ends without a box.
  test("a phone asks nothing", () => {
    save();
    expect(postsOf(host)).toMatchObject([
      { url: "Invoice/SaveInvoices" },
      { url: "Invoice/AssertInvoicesExistence", params: { _invoiceNumbers: [41, 42] } },
    ]);
    expect(titles()).toEqual([]);
    expect(onSuccess).toHaveBeenCalledOnce();
  });

  test("a page offers the care sheet, then the receipt", () => {
    const printer = installPrinting();
    save();
    const done = expect.any(Function);
    // The paper invoice alone has a care sheet to print. The last argument is empty because
    // `describeCareSheets` gives no text as soon as one invoice lacks its professional or patient.
    expect(printer.showAskPrintFspOptions.mock.calls).toEqual([[["i42"], false, done, done, false, false, ""]]);
    // No name follows "quittances", for the same reason: the patients are missing from the saved
    // invoices.
    expect(alertsOf(host)).toMatchObject([{ title: "Quittances", message: "Désirez-vous imprimer les quittances ?" }]);
    // The run is still waiting for the answer about receipts, so ending it earlier would be an
    // error.
    expect(onSuccess).not.toHaveBeenCalled();
    host.press("Non");
    expect(printer.quittance).not.toHaveBeenCalled();
    expect(onSuccess).toHaveBeenCalledOnce();
  });
});

// The number of identifiers that need a claim picks singular or plural, in the title as well as in
// the message. Both invoices are secured, so no care sheet is offered and the run starts with the
// receipts.
test.each([
  [["i1"], "Demande de remboursement AMC", "la demande de remboursement"],
  [["i1", "i2"], "Demandes de remboursements AMC", "les demandes de remboursements"],
])("receipts and the claims of %j are printed on request", (ids, title, claims) => {
  const printer = installPrinting(ids);
  askForPrinting([invoice(1, SecureType.SV_Vitale), invoice(2, SecureType.SV_Visite)], onSuccess);
  host.press("Oui, imprimer");
  host.press("Oui");
  expect(alertsOf(host)).toMatchObject([
    { message: "Désirez-vous imprimer les quittances de <strong>Marie Dupont</strong> ?" },
    { title, message: `Désirez-vous <strong>imprimer</strong> ${claims} AMC ?` },
  ]);
  // Outer list by function, then by call, then by argument. The receipt leaves out `i2`, since a
  // visit's invoice isn't settled yet, while the claims follow `ids` and may include it.
  expect([printer.quittance.mock.calls, printer.drp.mock.calls]).toMatchObject([
    [[{ ids: ["i1"] }, true]],
    [[{ ids }]],
  ]);
  expect(onSuccess).toHaveBeenCalledOnce();
});

test("a service that throws, or answers twice, neither stops nor doubles the end", () => {
  const printer = installPrinting();
  const fail = () => {
    throw new Error("no printer");
  };
  // The array is evaluated from left to right: `done` runs twice, then the call throws. Only the
  // first `done` may count, otherwise the receipts would be asked for twice.
  printer.showAskPrintFspOptions.mockImplementation((_ids, _isDuplicate, done) => [done(), done(), fail()]);
  printer.quittance.mockImplementation(fail);
  // The search for claims fails after the receipt has failed too, and the run must still reach its
  // end.
  printer.getDrpNeededIds.mockImplementation(fail);
  askForPrinting([invoice(1, SecureType.Paper)], onSuccess);
  host.press("Oui, imprimer");
  expect(titles()).toEqual(["Quittances"]);
  expect(onSuccess).toHaveBeenCalledOnce();
});

// Nothing is installed, so the whole run is synchronous and the exception can reach the caller.
// The nested attempts must not take it for a failed question, or they would call `onSuccess` a
// second time.
test("what the end of the run throws is the caller's, and doesn't repeat it", () => {
  onSuccess.mockImplementation(() => {
    throw new Error("end");
  });
  expect(() => askForPrinting([invoice(1, SecureType.Paper)], onSuccess)).toThrow("end");
  expect(onSuccess).toHaveBeenCalledOnce();
});

describe("invoices outside SESAM-Vitale", () => {
  const outside = () => invoice(1, SecureType.HadSsiad, { FlowType: InvoicingFlowType.Dr_HadSsiad });

  // Each row gives the button, then the options expected by the print with scans and by the print
  // of the invoice alone.
  test.each([
    ["Imprimer la facture et les prescriptions", [{ ids: ["i1"], GedIds: ["g1", "g2"] }], []],
    ["Imprimer la facture", [], [{ ids: ["i1"] }]],
    ["Fermer", [], []],
  ])("after %j nothing more is asked", (button, withScans, alone) => {
    // A claim is available for `i1` and invoice 2 has 5 to pay, yet neither is asked about. Once
    // the outside invoice is set apart, no care sheet is left to print, and `askFspProcess` ends
    // there.
    const printer = installPrinting(["i1"]);
    askForPrinting([outside(), invoice(2, SecureType.SV_Vitale)], onSuccess);
    expect(postsOf(host)).toMatchObject([{ url: "Ged/GetGedIdsFromInvoiceIds", params: ["i1"] }]);
    answerPost(host, { Data: ["g1", "g2"] });
    host.press(button);
    const message = "Désirez-vous imprimer la facture <strong>HAD-SSIAD</strong> ?";
    expect(alertsOf(host)).toMatchObject([{ title: "Impression de la facture", message }]);
    const printed = [printer.gedAndInvoiceNonSv, printer.invoiceHnOrHadSsiad];
    // Keeps the options of each call and drops the flag and the callback.
    expect(printed.map(({ mock }) => mock.calls.map(([options]) => options))).toEqual([withScans, alone]);
    expect(onSuccess).toHaveBeenCalledOnce();
  });

  test("a failed search for the scans is shown, and the other invoices' questions follow", () => {
    const printer = installPrinting();
    askForPrinting([outside(), invoice(2, SecureType.SV_Degraded)], onSuccess);
    // An answer without content stands for a failed request.
    answerPost(host);
    host.press("Ok");
    host.press("Oui, imprimer");
    // `flat` turns the single call into its list of arguments; the first and the fifth are picked.
    const [ids, , , , isAnyDegraded] = printer.showAskPrintFspOptions.mock.calls.flat();
    // The outside invoice has left both the care sheets and the receipts, so `i2` is alone in
    // each.
    expect([ids, isAnyDegraded, printer.quittance.mock.calls[0]?.[0].ids]).toEqual([["i2"], true, ["i2"]]);
    expect(onSuccess).toHaveBeenCalledOnce();
  });

  test("a phone doesn't even look for the scans", () => {
    askForPrinting([outside()], onSuccess);
    // No post was made, and `[[]]` is one call without arguments.
    expect([postsOf(host), onSuccess.mock.calls]).toEqual([[], [[]]]);
  });
});

// `ending` is the position of the callback that the cashing double runs: 0 for saved, 1 for
// cancelled. In the last row the form is never reached, so its 0 has no effect.
test.each([
  ["saves", { InvoiceNamesInfos: [], Hps: [] }, 0, "success"],
  ["cancels", { InvoiceNamesInfos: [], Hps: [] }, 1, null],
  ["gets no form", null, 0, "error"],
])("where payments are entered and the user %s, the run goes on", (_name, infos, ending, notice) => {
  // This product type is what leads to entering payments instead of asking about receipts.
  configure({ logicielType: eLogicielType.Sorvath });
  const notices: string[] = [];
  vi.stubGlobal("TheNotifier", { success: () => notices.push("success"), error: () => notices.push("error") });
  const GetInvoiceWritingInfos = vi.fn((_ids, answer) => answer(infos));
  const cashInvoicesForTargetJustBeforeInvoicing = vi.fn((_names, _target, _hps, ...endings) => endings[ending]());
  const writing = {
    InvoiceWritingEditManager: { GetInvoiceWritingInfos },
    CashingManager: { cashInvoicesForTargetJustBeforeInvoicing },
  };
  vi.stubGlobal("kelm", { writing });
  askForPrinting([invoice(1, SecureType.SV_Vitale), invoice(2, SecureType.Paper, { TotalPatientToPay: 0 })], onSuccess);
  // Invoice 2 has 0 to pay and is filtered out before the service is called.
  expect(GetInvoiceWritingInfos.mock.calls[0]?.[0]).toEqual(["i1"]);
  expect(notices).toEqual(notice ? [notice] : []);
  expect(onSuccess).toHaveBeenCalledOnce();
});

test("care sheets are counted by professional, with each patient named once", () => {
  const other = { Hp: aNurse({ Id: "hp-2", LastName: "Roux" }) };
  // Two invoices keep the default patient and one is for Eve, so three invoices make two names.
  // With the other professional's invoice the total is 4, split 3 and 1.
  const ofAnne = [{}, {}, { Patient: aPatient({ FirstName: "Eve", LastName: "A&B" }) }];
  expect(describeCareSheets([...ofAnne, other].map((values) => invoice(1, SecureType.Paper, values)))).toBe(
    "Impression de 4 factures :<br/>" +
      "<br/>- 3 factures de <b>Anne Durand</b> pour les patients suivants : Eve A&amp;b et Marie Dupont" +
      "<br/>- 1 facture de <b>Anne Roux</b> pour le patient suivant : Marie Dupont",
  );
});
