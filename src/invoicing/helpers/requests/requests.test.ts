/*
 * Checks the requests for prescriptions, invoices and summaries against a double of the host,
 * without a server. A test calls a helper, reads the posts that the double recorded, answers them
 * by hand, then looks at which callback was called and with what. The order matters: a check that
 * follows a save is posted only once the save has been answered. The host and the two callbacks
 * are shared by the tests and renewed before each one.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { Ged } from "../../../records/documents/Ged.js";
import { anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { aPrescription, stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { InvoicingPrescriptionSummaryInfo } from "../../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { answerPost, postsOf } from "../../contexts/contexts.fixture.js";
import type { InvoiceContext } from "../../contexts/invoicingRun/InvoiceContext.js";
import { InvoicablePrescriptionSummaryInfo } from "../../referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import * as InvoiceHelper from "../InvoiceHelper.js";

let host: HostDouble;
const onSuccess = vi.fn();
const onError = vi.fn();
// The callbacks are created once for the whole file, so their recorded calls must be cleared, or
// the counts of one test would run into the next.
beforeEach(() => {
  host = HostDouble.install();
  vi.clearAllMocks();
});

const limit = "2024-03-31T10:00:00.000Z";
/**
 * Successes first, then errors: `[1, 0]` means that `onSuccess` was called once and `onError` not
 * at all.
 */
const outcomes = () => [onSuccess.mock.calls.length, onError.mock.calls.length];

describe("saving a prescription", () => {
  const renewed = { editingMode: ePrescriptionEditingMode.RenewPrescription, originalPrescriptionId: "old" };
  const sentInfo = (post = 0) => postsOf(host)[post]?.params._prescriptionSavingInfo;

  // The last two rows differ only in the invoicing flag, which shows that it overrides the editing
  // mode: the same renewal leaves with mode 3 without it and with mode 11 with it.
  test.each([
    [{}, false, { SavingMode: 1 }],
    [renewed, false, { SavingMode: 3, OriginalPrescriptionId: "old" }],
    [renewed, true, { SavingMode: 11 }],
  ])("%j, for invoicing %s, leaves with %j", (values, invoicing, expected) => {
    InvoiceHelper.savePrescriptions([aPrescription({ Id: "new", ...values })], invoicing, false, onSuccess);
    expect(first(postsOf(host)).url).toBe("Invoice/SavePrescription");
    const unchanging = { PrescriptionToSave: { Id: "new" }, DocumentsToUse: false, Documents: [] };
    expect(sentInfo()).toMatchObject({ ...unchanging, RdvsIncludedInPrescriptionToSave: false, ...expected });
    answerPost(host, { Item: {} });
    expect(onSuccess.mock.calls).toMatchObject([[{ Item: expect.any(InvoicablePrescriptionSummaryInfo) }]]);
  });

  test("two at once are refused before anything is sent", () => {
    const save = () => InvoiceHelper.savePrescriptions([aPrescription(), aPrescription()], false, false, onSuccess);
    expect(save).toThrow("Il n'est pas possible d'enregistrer plusieurs prescription.");
    // The exception alone wouldn't prove that nothing left, hence the look at the recorded posts.
    expect(postsOf(host)).toEqual([]);
  });

  test("a stored document leaves with its content only for a replacement", () => {
    // The first document is already stored and the second is new. Both have the same content, so
    // the number of times it occurs in a post tells how many documents left whole.
    const documents = [stored("scan"), {}].map((identity) => Object.assign(new Ged(), identity, { Base64: "AAAA" }));
    const prescription = aPrescription({ rdvsTransferStartDateTime: new Date(limit) });
    InvoiceHelper.savePrescriptions([prescription], false, false, onSuccess, documents);
    InvoiceHelper.replacePrescriptions([prescription], ["saved", "other"], false, onSuccess, documents);
    // The save sends only the new document's content, hence 1, and the replacement sends both,
    // hence 2. As both calls share the same list, the 2 also proves that the save didn't strip the
    // caller's document.
    expect([0, 1].map((post) => JSON.stringify(sentInfo(post)).match(/AAAA/g)?.length)).toEqual([1, 2]);
    expect(sentInfo(0)).toMatchObject({ DocumentsToUse: true, RdvsTransferStartDateTime: limit });
    expect(postsOf(host)[1]?.url).toBe("Invoice/ReplacePrescription");
    expect(sentInfo(1)).toMatchObject({ SavingMode: 12, OriginalPrescriptionId: "saved" });
    // The start of the transfer belongs to the ordinary save only, although the prescription given
    // to both calls has one.
    expect(sentInfo(1)).not.toHaveProperty("RdvsTransferStartDateTime");
  });
});

describe("fetching invoices", () => {
  const mode = InvoiceStepMode.InvoicingExistingPrescription;
  const received = (): InvoiceContext => onSuccess.mock.calls[0]?.[0];
  // The risk type is a parameter so that a test can build both an invoice that is readable and one
  // that isn't.
  const withInvoice = (RiskType: number) => ({ invoices: [{ RiskType, SecureType: 1 }], billingContext: {} });

  test("prescriptions become a query, and a reply without invoices is no error", () => {
    InvoiceHelper.retriveInvoices(mode, [{ Id: "a" }, { Id: "b" }], new Date(limit), onSuccess, onError);
    const query = { PrescriptionIds: ["a", "b"], LimitDateTime: limit, QueryReason: PrescriptionQueryReason.Invoicing };
    expect(first(postsOf(host)).params).toEqual({ _invoicingPrescriptionSummaryInfo: query });
    // The inner result reports a failure while the reply itself succeeds. The context must still
    // reach `onSuccess` with that message, since having nothing to invoice is an ordinary outcome.
    answerPost(host, { Context: { invoicesGettingResult: { Success: false, Message: "Rien" } } });
    expect(received().isAnyInvoicesCreated()).toBe(false);
    expect(received().invoicesGettingResult?.isSuccess()).toBe(false);
    expect(received().getSaveInvoicesParams().limitDateTime).toEqual(new Date(limit));
  });

  // The first row shows a type chosen in the query being applied to the invoice. In the second,
  // `None` imposes nothing, and the invoice ends up on paper.
  test.each([
    [SecureType.SV_Degraded, SecureType.SV_Degraded],
    [SecureType.None, SecureType.Paper],
  ])("a query's secure type %i gives the invoices %i", (chosen, expected) => {
    const query = new InvoicingPrescriptionSummaryInfo(PrescriptionQueryReason.Invoicing);
    query.SecureType = chosen;
    InvoiceHelper.retriveInvoices(mode, query, null, onSuccess, onError);
    answerPost(host, { Context: withInvoice(anInvoice().RiskType) });
    expect(first(received().getInvoices()).invoicingSecureType).toBe(expected);
    expect(received().getBillingContext()?.invoiceStepMode).toBe(mode);
  });

  // The rows stand for a failed request, a reply without a context, a context of the wrong kind
  // and an invoice that can't be rebuilt. Each must give one error and no success, and the result
  // must read as a failure even where the server reported none.
  test.each([undefined, {}, { Context: "x" }, { Context: withInvoice(99) }])("the reply %j is one error", (reply) => {
    InvoiceHelper.retriveInvoices(mode, [], null, onSuccess, onError);
    answerPost(host, reply);
    expect(outcomes()).toEqual([0, 1]);
    expect(onError.mock.calls[0]?.[0].isSuccess()).toBe(false);
  });

  test("what the caller throws isn't taken for a bad reply", () => {
    const fail = () => {
      throw new Error("later stage");
    };
    InvoiceHelper.retriveInvoices(mode, [], null, fail, onError);
    // The exception has to come out through the answer itself. Were `onSuccess` called within the
    // guarded part, it would be caught there and `onError` would be called.
    expect(() => answerPost(host, { Context: {} })).toThrow("later stage");
    expect(onError).not.toHaveBeenCalled();
  });
});

// Each row gives the expected calls of `onSuccess`, then those of `onError`. No summary is a
// success with null, one is handed over rebuilt, two are refused, and a failed request gets its
// title from the helper.
test.each([
  [{ Data: [] }, [[null]], []],
  [{ Data: [{}] }, [[expect.any(InvoicablePrescriptionSummaryInfo)]], []],
  [{ Data: [{}, {}] }, [], [[{ Error: "Le serveur a retourné 2 sommaires au lieu de 1 ou aucun." }]]],
  [undefined, [], [[{ Title: "Erreur lors de l'appel au serveur pour obtenir les prescriptions facturables" }]]],
])("a patient's summary from the reply %j", (reply, successes, errors) => {
  InvoiceHelper.retrieveInvoicablePrescriptionSummaryInfoForPatient("patient", false, onSuccess, onError);
  const query = { PatientId: "patient", QueryReason: PrescriptionQueryReason.Invoicing };
  expect(first(postsOf(host)).params).toEqual({ _invoicingSummaryInfo: query });
  answerPost(host, reply);
  expect([onSuccess.mock.calls, onError.mock.calls]).toMatchObject([successes, errors]);
});

describe("saving invoices", () => {
  function save(tlaManagement = false) {
    // The invoice numbered 0 stands between two numbered ones to show that it is left out when the
    // sent invoices replace an unreadable echo.
    const invoices = [41, 0, 42].map((InvoiceNumber) => anInvoice(undefined, { InvoiceNumber }));
    InvoiceHelper.saveInvoices(invoices, null, null, tlaManagement, onSuccess, onError);
  }

  // None of these echoes can be used, yet the server has reported success. Treating them as
  // failures would invite a second save, so the check goes on with the sent numbers 41 and 42.
  test.each([{}, { Item: "x" }, { Item: [null] }, { Item: [{ Hp: [{}, {}] }] }])(
    "the success %j counts as saved, and the numbers that were sent are checked",
    (reply) => {
      save();
      answerPost(host, reply);
      expect(postsOf(host)[1]?.params).toEqual({ _invoiceNumbers: [41, 42] });
      answerPost(host, {});
      expect(outcomes()).toEqual([1, 0]);
    },
  );

  // The check is skipped for two separate reasons: in the first row the echo is empty, so there is
  // nothing to verify, and in the second `tlaManagement` is set. The single post is the save
  // itself.
  test.each([
    [false, []],
    [true, [{ InvoiceNumber: 41 }]],
  ])("from a portable reader (%s), the echo %j needs no check", (tlaManagement, Item) => {
    save(tlaManagement);
    answerPost(host, { Item });
    expect([postsOf(host).length, ...outcomes()]).toEqual([1, 1, 0]);
  });

  // The first save is refused, so `isSaved` is false. The second is accepted and only its check
  // fails, so `isSaved` is true, which tells the caller not to save again. The refusal has the
  // status `Message`, and only the status `Error` has its title replaced.
  test("a failed check is told apart from a refused save, which keeps the server's title", () => {
    save();
    answerPost(host, { Status: ResultStatus.Message, Title: "Période close" });
    save();
    answerPost(host, { Item: [{ InvoiceNumber: 41 }] });
    answerPost(host);
    expect(onError.mock.calls).toMatchObject([
      [{ Title: "Période close" }, false],
      [{}, true],
    ]);
  });
});
