/*
 * Runs whole passes of the rights check against a stubbed service client and looks at the boxes
 * shown, the requests made, the rights left on the invoices and the final callback. The open
 * helper sets the app's flag, the level in the settings and the one fund that the codification
 * knows. The stubs reply at once, so a pass has ended when check returns, unless a box or a
 * codification request is waiting. The last test covers the question asked for a prescription
 * outside such a pass.
 */
import { describe, expect, it, vi } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { eADRiFeatureLevel } from "../../../codes/cards/eADRiFeatureLevel.js";
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AmoCodificationManager } from "../../../invoicing/referenceData/AmoCodificationManager.js";
import { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { TlsiApiManager } from "../../../services/adri/TlsiApiManager.js";
import {
  aCardHolder,
  adriRights,
  answerFor,
  degradedInvoiceOf,
  invoiceOf,
  securingPractice,
} from "../securing.fixture.js";
import { IgnoringADRiCaseCheckerForPrescription } from "./IgnoringADRiCaseCheckerForPrescription.js";
import { InvoiceADRiRequiredCallChecker } from "./InvoiceADRiRequiredCallChecker.js";

const { Deactivated, TargetedCall } = eADRiFeatureLevel;
/**
 * This button answers Yes both to the question about a failed call and to the one about a
 * deactivated service.
 */
const without = "Poursuivre sans le service ADR";
const fromADRi = (invoices: Invoice[]) => invoices.map((invoice) => invoice.isAmoSupportFromADRiUsable());

/** Without a level, the app doesn't offer the service. */
function open(level?: eADRiFeatureLevel, knownFund = "751") {
  const practice = securingPractice();
  practice.config.isADRiFeatureActivated = level !== undefined;
  // Without a level the setting still says TargetedCall, so those tests rest on the app's flag
  // alone.
  practice.settings.ADRiFeatureLevel = level ?? TargetedCall;
  // The default answer bears the invoice's own reference date, which lets a later invoice of the
  // same patient and date reuse it.
  const call = vi.fn<TlsiApiManager["ADRi_RequestForInvoice"]>((invoice, _context, reply) =>
    reply(eSuccess.Success, answerFor(invoice.getAmoRightsReferenceDate())),
  );
  // The fifth argument is the callback. Its default (true, false) means compatible and not to be
  // ignored, so a known answer gets applied.
  const compare = vi.fn<TlsiApiManager["ADRi_checkVitaleAndADRiAmoCodeCompatibility"]>((...args) =>
    args[4](true, false),
  );
  vi.stubGlobal("TlsiApiManager", {
    ADRi_RequestForInvoice: call,
    ADRi_checkVitaleAndADRiAmoCodeCompatibility: compare,
  });
  // Regime 01, fund 751 and centre 0001 make up the code 017510001 that the answer brings. Passing
  // another fund, such as 331, leaves that code unknown and forces a load.
  const svAmoCodifications = [{ RegimeCode: "01", CaisseCode: knownFund, CentreCode: "0001", RecipientCode: "751" }];
  const codification = buildWithProperties({ svAmoCodifications }, AmoCodificationManager);
  const checker = new InvoiceADRiRequiredCallChecker(undefined, new AmoRateGettingContext(), codification);
  const check = (...invoices: Invoice[]) => checker.processInvoices(invoices, practice.done);
  // Replies queue up: two calls serve the first two requests in order, then the default answer
  // returns. The reply carries a status and no answer.
  const replyWith = (status: eSuccess) => call.mockImplementationOnce((_invoice, _context, reply) => reply(status));
  return { ...practice, call, compare, check, replyWith };
}

describe("in an app without the rights service", () => {
  it("rights that came from it give way to the card's", () => {
    const { check, call, done } = open();
    const invoice = invoiceOf(1, SecureType.SV_Vitale, { AmoSupport: adriRights() });
    check(invoice);
    expect(invoice.AmoSupport?.AmoRightsDocumentType).toBe(AmoRightsDocumentType.VitaleCard);
    expect([done.mock.calls, call.mock.calls]).toEqual([[[true]], []]);
  });

  it.each([
    [SecureType.SV_Visite, "Appel du service ADR obligatoire"],
    [SecureType.SV_Vitale, "les données de la carte Vitale sont manquantes"],
  ])("type %i without a card read stops the pass", (type, text) => {
    // The patient has no card read and the app no service, so the rights can't be known: the
    // warning takes over the callback and reports failure once closed.
    const { check, alert, host, done } = open();
    check(invoiceOf(1, type, { Patient: aPatient(), AmoSupport: adriRights() }));
    expect(alert().title + alert().message).toContain(text);
    host.press("Ok");
    expect(done.mock.calls).toEqual([[false]]);
  });
});

describe("with the service on", () => {
  it("asks once for a patient and a date, and keeps the answer for another date with its invoice", () => {
    const { check, call, compare, done, server } = open(TargetedCall);
    const patient = aCardHolder();
    // Invoices 1 and 3 call the service for 1 and 2 March. Invoice 2 then finds the patient's
    // answer and invoice 4 the one kept by invoice 3, hence two requests and two comparisons.
    const invoices = [1, 1, 2, 2].map((day) => {
      const invoice = degradedInvoiceOf(patient);
      vi.spyOn(invoice, "getAmoRightsReferenceDate").mockReturnValue(new Date(2024, 2, day));
      return invoice;
    });
    check(...invoices);
    expect([call.mock.calls.length, compare.mock.calls.length]).toEqual([2, 2]);
    expect(invoices.map((invoice) => invoice.isInvoiceADRiQueryResult())).toEqual([false, false, true, true]);
    expect([fromADRi(invoices), done.mock.calls, server.sent]).toEqual([[true, true, true, true], [[true]], []]);
  });

  // With (true, true) the pass goes on but leaves the answer out; with (false, false) it ends in
  // failure.
  it.each([
    [true, true],
    [false, false],
  ])("doesn't apply a known answer when its check gives (%s, %s)", (success, ignore) => {
    const { check, compare, done } = open(TargetedCall);
    compare.mockImplementation((...args) => args[4](success, ignore));
    const invoice = degradedInvoiceOf(aCardHolder());
    // An answer already held for the right date leads to the comparison instead of a request.
    invoice.Patient?.setADRiQueryResult(answerFor(invoice.getAmoRightsReferenceDate()));
    check(invoice);
    expect([fromADRi([invoice]), done.mock.calls]).toEqual([[false], [[success]]]);
  });

  it("loads the codification of a fund that the answer brings", () => {
    const { check, request, done } = open(TargetedCall, "331");
    check(degradedInvoiceOf(aCardHolder()));
    // The pass isn't done yet: its callback waits for the codification to be loaded.
    expect([request().params, done.mock.calls]).toEqual([{ _amoCodes: ["017510001"] }, []]);
    request().reply({ Data: [] });
    expect(done.mock.calls).toEqual([[true]]);
  });

  it("asks once whether to go on after failed calls, and spares the patient's other invoices", () => {
    const { check, call, replyWith, titles, host, done } = open(TargetedCall);
    const [first, second] = [aCardHolder(), aCardHolder("patient-2")];
    // The first patient owns invoices 1 and 3. Going on without the service after invoice 1 flags
    // both, so three invoices make two requests.
    const invoices = [first, second, first].map((patient) => degradedInvoiceOf(patient, { AmoSupport: adriRights() }));
    // A success without an answer is an error.
    replyWith(eSuccess.Success);
    // The second patient's call fails with another status, but the question belongs to the same
    // case and the earlier answer settles it without a box.
    replyWith(eSuccess.Canceled);
    check(...invoices);
    host.press(without);
    expect([titles(), call.mock.calls.length]).toEqual([["Erreur du service ADR"], 2]);
    expect([fromADRi(invoices), done.mock.calls]).toEqual([[false, false, false], [[true]]]);
  });

  // A null button means that no box is expected. SV_Mobile can't do without the service here, so
  // even an ignored call ends in a warning. Retry has no text among the described failures, and
  // the pass must end in failure after a box closed by Ok.
  it.each([
    [eSuccess.Ignored, SecureType.SV_Degraded, null, true],
    [eSuccess.Ignored, SecureType.SV_Mobile, "Ok", false],
    [eSuccess.Stopped, SecureType.SV_Degraded, null, false],
    [eSuccess.Canceled, SecureType.SV_Degraded, "Annuler", false],
    [eSuccess.Retry, SecureType.SV_Degraded, "Ok", false],
  ])("status %i for type %i without a card read, then %s, gives %s", (status, type, button, success) => {
    const { check, replyWith, host, done } = open(TargetedCall);
    const invoice = invoiceOf(1, type, { Patient: aPatient() });
    replyWith(status);
    check(invoice);
    if (button) host.press(button);
    // The flag follows the outcome: going on without an answer sets it, and a stopped pass leaves
    // it unset.
    expect([done.mock.calls, invoice.ignoreADRiDatas ?? false]).toEqual([[[success]], success]);
  });

  it("a request without a client is an error", () => {
    const { check, titles } = open(TargetedCall);
    // The checker itself then reports an error status, which leads to the usual question.
    vi.stubGlobal("TlsiApiManager", undefined);
    check(degradedInvoiceOf(aCardHolder()));
    expect(titles()).toEqual(["Erreur du service ADR"]);
  });
});

// The first button drops the service's rights without a request. The second makes one request for
// each of the two invoices entered with them, and their rights stay usable.
it.each([
  [without, 0, false],
  ["Poursuivre en appelant le service ADR", 2, true],
])("with the service off in the settings, '%s' serves all that was entered with it", (button, calls, isKept) => {
  const { check, call, titles, host, done } = open(Deactivated);
  const entered = ["a", "b"].map((id) => degradedInvoiceOf(aCardHolder(id), { AmoSupport: adriRights() }));
  // The first invoice holds no rights from the service and passes without a question. The two
  // others belong to different patients, yet share one answer.
  check(degradedInvoiceOf(aCardHolder()), ...entered);
  host.press(button);
  expect([titles(), call.mock.calls.length]).toEqual([["Service ADR désactivé"], calls]);
  expect([fromADRi(entered), done.mock.calls]).toEqual([[isKept, isKept], [[true]]]);
});

it("a prescription without a patient can go on after a cancelled call", () => {
  const { alert, host, done } = open();
  new IgnoringADRiCaseCheckerForPrescription(new Prescription(), eSuccess.Canceled).askQuestion(done);
  expect(alert().title).toBe("Appel du service ADR annulé");
  // The full stop right after the word matters: without a patient the sentence names nobody.
  expect(alert().message).toContain("pu être <strong>obtenus</strong>.");
  host.press(without);
  expect(done.mock.calls).toEqual([[true, DialogResult.Yes]]);
});
