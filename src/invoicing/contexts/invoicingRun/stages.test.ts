/*
 * Takes the stages of an invoicing run one at a time (numbering, saving, the AMO phase, the
 * invoices screen, formatting) and checks what each leaves in the context, in the posts and in the
 * callback. A test calls a stage, answers the post that the host double recorded, then presses a
 * button of the dialog if one is open. The order matters, because a stage that failed reports to
 * its callback only once its alert is closed. Engine classes are stubbed where a stage would
 * create them.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { AmoPhaseStep } from "../../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { eInvoiceDealingState } from "../../../codes/invoices/eInvoiceDealingState.js";
import { eInvoicingHpExecuteMode } from "../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { eShowInvoiceMode } from "../../../codes/invoices/eShowInvoiceMode.js";
import { InvoicingFlowType } from "../../../codes/invoices/InvoicingFlowType.js";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { isObservableObject } from "../../../platform/isObservableObject.js";
import { cardSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aConvention, aCoveredInvoice, aLine, anInvoice, priced } from "../../../records/invoices/invoices.fixture.js";
import { StsParameter } from "../../../records/settings/StsParameter.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { InvoicingPrescriptionSummaryInfo } from "../../../wizard/workflows/queries/InvoicingPrescriptionSummaryInfo.js";
import { aContextOf, alertsOf, answerPost, postsOf } from "../contexts.fixture.js";

let host: HostDouble;
const callback = vi.fn();
// The callback is shared by the whole file, so its calls are cleared here. Without that, the
// checks for exactly one call would also count those of earlier tests.
beforeEach(() => {
  host = HostDouble.install();
  callback.mockClear();
});

/**
 * Number 0 is the state before numbering. The given values come last, so a test can start from a
 * numbered invoice instead.
 */
const aNew = (values: Partial<Invoice> = {}) => priced(anInvoice([aLine()], { InvoiceNumber: 0, ...values }));
const numbersOf = (invoices: readonly Invoice[]) => invoices.map(({ InvoiceNumber }) => InvoiceNumber);
const urls = () => postsOf(host).map(({ url }) => url);
/**
 * The index counts posts of all kinds, not only saves: after a numbering the save is post 1. A
 * post that was never made gives undefined in spite of the cast.
 */
const savedInvoices = (post = 0) => postsOf(host)[post]?.params._invoices as Invoice[];

/**
 * The only act is taken out through the invoice's own method, which leaves the line in
 * InvoiceItems, marked as excluded. The invoice therefore still exists and has something to save,
 * but nothing to invoice.
 */
function withoutActs(values: Partial<Invoice> = {}): Invoice {
  const invoice = aNew(values);
  invoice.removeInvoiceItem(first(invoice.InvoiceItems));
  return invoice;
}

describe("numbering", () => {
  test("an invoice whose acts are all excluded is neither numbered nor shown, but it is saved", () => {
    // The invoice without acts stands between the two others, so a number wrongly spent on it
    // would show in the third.
    const context = aContextOf([aNew(), withoutActs(), aNew()]);
    context.applyInvoiceNumber(callback);
    expect(postsOf(host)).toMatchObject([{ url: "Invoice/LockNextInvoiceCount", params: { _count: 2 } }]);
    // The last number before the count starts again: the first invoice gets 999999 and the third
    // gets 1. Zero is skipped, as it means that there is no number.
    answerPost(host, { Data: 999999 });
    expect(callback).toHaveBeenCalledExactlyOnceWith(true);
    expect(numbersOf(context.getInvoices())).toEqual([999999, 0, 1]);
    expect(numbersOf(context.getShowInvoicesModel(false).invoices)).toEqual([999999, 1]);
    // Consulting shows all three invoices, editing only the two with acts.
    expect(context.getShowInvoicesModel(true).invoices).toHaveLength(3);

    context.saveFseDreOnServer(callback);
    // Post 0 was the reservation of the numbers, so the save is post 1. It carries the unnumbered
    // invoice as well, still with number 0.
    expect(numbersOf(savedInvoices(1))).toEqual([999999, 0, 1]);
    expect(savedInvoices(1)[1]?.InvoiceItems).toMatchObject([{ NgapEngineExcluded: true }]);
  });

  // Besides a missing reply or value, these are the edges of the accepted range: 0 lies just below
  // it, 1000000 just above 999999, and neither a fraction nor a text is converted.
  test.each([undefined, {}, { Data: 0 }, { Data: 1000000 }, { Data: 1.5 }, { Data: "12" }])(
    "the reply %j numbers nothing",
    (reply) => {
      const context = aContextOf([aNew()]);
      context.applyInvoiceNumber(callback);
      answerPost(host, reply);
      expect(alertsOf(host)).toMatchObject([{ title: expect.stringContaining("des numéros de facture") }]);
      expect(callback).not.toHaveBeenCalled();
      host.press("Ok");
      expect(callback).toHaveBeenCalledExactlyOnceWith(false);
      expect(numbersOf(context.getInvoices())).toEqual([0]);
    },
  );
});

describe("saving", () => {
  const typesOf = (invoices: readonly Invoice[]) => invoices.map((invoice) => invoice.SecureType);
  // The chosen type and the real one differ here, so the tests can tell which of them an invoice
  // carries at each moment.
  const degraded = { SecureType: SecureType.SV_Visite, realSecureType: SecureType.SV_Degraded };

  test("a failed save gives each invoice its secure type back, and is repeated as it was", () => {
    const context = aContextOf([aNew({ SecureType: SecureType.Paper }), aNew(degraded)]);
    context.saveFseDreOnServer(callback);
    // The second invoice leaves with its real type, not with the SV_Visite that was chosen.
    expect(typesOf(savedInvoices())).toEqual([1, 3]);
    // Without a reply the call counts as failed. The callback hears of it after the alert is
    // closed.
    answerPost(host);
    host.press("Ok");
    expect(callback).toHaveBeenCalledExactlyOnceWith(false);
    expect(alertsOf(host)).toMatchObject([
      { title: "Erreur lors de l'appel au serveur pour enregistrer les factures" },
    ]);
    // The chosen types must be back before a new try. The invoices are still unsaved, and the
    // screens go on with what the user chose.
    expect(typesOf(context.getInvoices())).toEqual([SecureType.Paper, SecureType.SV_Visite]);
    expect(context.isSaveConfirmed()).toBe(false);

    context.saveFseDreOnServer(callback);
    expect(urls()).toEqual(["Invoice/SaveInvoices", "Invoice/SaveInvoices"]);
    // The text of both posts is compared, so the repeated save must agree in every value that is
    // sent, and not only in its invoices.
    expect(JSON.stringify(postsOf(host)[1]?.params)).toBe(JSON.stringify(postsOf(host)[0]?.params));
  });

  test("after a confirmed save only the check is repeated", () => {
    const context = aContextOf([aNew({ InvoiceNumber: 41, ...degraded }), withoutActs()]);
    context.saveFseDreOnServer(callback);
    // This confirms the save itself. The next answer is the failing one, and it belongs to the
    // check that follows.
    answerPost(host, { Item: [{ InvoiceNumber: 41 }] });
    answerPost(host);
    host.press("Ok");
    expect(callback).toHaveBeenCalledExactlyOnceWith(false);
    expect(context.isSaveConfirmed()).toBe(true);
    // After a confirmed save the real type stays, since that is what the server has stored.
    expect(first(context.getInvoices()).SecureType).toBe(SecureType.SV_Degraded);

    context.saveFseDreOnServer(callback);
    answerPost(host, {});
    const check = { url: "Invoice/AssertInvoicesExistence", params: { _invoiceNumbers: [41] } };
    // Leaving out the save at index 0, two checks remain and no second save. They ask for 41
    // alone, though two invoices were sent.
    expect(postsOf(host).slice(1)).toMatchObject([check, check]);
    expect(callback.mock.calls).toEqual([[false], [true]]);
  });

  test("the new invoices leave with their payment states and the run's professionals and limit", () => {
    // The first invoice already has an identifier and a time stamp from the server, so it isn't
    // new and has to stay out of the save.
    const context = aContextOf([aNew({ Id: "old", TimeStampDatas: "v1" }), aNew({ InvoiceNumber: 7 })]);
    const query = Object.assign(new InvoicingPrescriptionSummaryInfo(PrescriptionQueryReason.Invoicing), {
      InvoicingHpExecuteMode: eInvoicingHpExecuteMode.SelectedHp,
      HpExecuteIds: ["pair-1"],
      LimitDateTime: new Date("2024-03-31T10:00:00Z"),
    });
    context.invoicingPrescriptionSummaryInfo = query;
    context.saveFseDreOnServer(callback);
    expect(first(postsOf(host)).params).toMatchObject({
      _invoices: [{ InvoiceNumber: 7, InvoiceDealingState: eInvoiceDealingState.NotYetTransmitted }],
      _hpExecuteIds: ["pair-1"],
      _invoicingLimitDate: "2024-03-31T10:00:00.000Z",
    });
    // For all professionals the list is null, even though the query still holds "pair-1".
    query.InvoicingHpExecuteMode = eInvoicingHpExecuteMode.AllHp;
    expect(context.getSaveInvoicesParams().hpExecuteIds).toBeNull();
  });
});

describe("the AMO phase", () => {
  test.each([
    [CdcSvRuleApplyResult.Success, [1, 2]],
    [CdcSvRuleApplyResult.Cancelled, [1]],
  ])("with the result %i the context's own list holds %j", (result, numbers) => {
    const applyRules = (invoices: Invoice[], done: (...outcome: unknown[]) => void) => {
      invoices.push(aNew({ InvoiceNumber: 2 }));
      done(AmoPhaseStep.Finish, result, null, invoices);
    };
    stubEngine({
      SchemaPhaseAmo: class {
        applyRules = applyRules;
      },
    });
    const context = aContextOf([aNew({ InvoiceNumber: 1 })]);
    // The list is taken before the phase runs and read after it, so the test fails if the context
    // swaps in another array instead of refilling this one.
    const list = context.getInvoices();
    context.applyCdcSvRules(callback);
    expect(numbersOf(list)).toEqual(numbers);
    // The split was pushed as a plain object and has to be made observable on its way into the
    // list.
    expect(list.every(isObservableObject)).toBe(true);
    expect(callback).toHaveBeenCalledExactlyOnceWith(AmoPhaseStep.Finish, result, null);
  });

  test("what a later run splits off joins the context and the screen, also from a renumbered copy", () => {
    const context = aContextOf([12, 13].map((InvoiceNumber) => aNew({ InvoiceNumber })));
    const model = context.getShowInvoicesModel(false);
    const copy = first(model.invoices).clone();
    model.invoices.splice(0, 1, copy);
    // The screen now holds a copy numbered 20, while the context still has the invoice under 12.
    // Both must be recognised as the one that is replaced.
    copy.InvoiceNumber = 20;
    const held = context.replaceInvoices([copy], [aNew({ InvoiceNumber: 12 }), copy]);
    for (const list of [context.getInvoices(), model.invoices]) {
      expect(numbersOf(list)).toEqual([12, 20, 13]);
      // The returned invoices must be the very objects in both lists, at positions 0 and 1, so
      // that later changes to them reach the context and the screen.
      expect(held.map((invoice) => list.indexOf(invoice))).toEqual([0, 1]);
    }
  });
});

describe("the invoices screen", () => {
  test("it follows the first invoice's flow unless it is told otherwise", () => {
    const context = aContextOf([aNew({ FlowType: InvoicingFlowType.Dr_HadSsiad })]);
    expect(context.getShowInvoicesModel(false).showInvoiceMode).toBe(eShowInvoiceMode.HadSsiadInvoice);
    const { TrackingInvoice, NgapInvoice } = eShowInvoiceMode;
    expect(context.getShowInvoicesModel(true, TrackingInvoice).showInvoiceMode).toBe(TrackingInvoice);
    // Without a first invoice there is no flow to follow, and the NGAP mode is the fallback.
    expect(aContextOf([]).getShowInvoicesModel(false).showInvoiceMode).toBe(NgapInvoice);
  });

  test("invoices without a number don't take each other's place", () => {
    // Both have number 0. If that made them the same invoice, the edited "b" would replace the
    // entry at index 0 and the list would end as "b", "b".
    const context = aContextOf([aNew({ Id: "a" }), aNew({ Id: "b" })]);
    context.updateContextWithShowInvoicesModel(context.getShowInvoicesModel(false));
    expect(context.getInvoices().map(({ Id }) => Id)).toEqual(["a", "b"]);
  });
});

describe("formatting", () => {
  const formatInvoices = vi.fn((_invoices, _inputs, done) => done(true));
  // By default everything that leads to the question is in place: the STS is off, and a covered
  // invoice has a convention. The values come after the convention, so a case can take away a
  // single condition.
  function format(values: Partial<Invoice>, IsStsDeactivated = true) {
    formatInvoices.mockClear();
    stubEngine({
      SsvInvoicesFormator: class {
        formatInvoices = formatInvoices;
        getLastSsvInputs = () => "inputs";
      },
    });
    configure({ stsParams: Object.assign(new StsParameter(), { IsStsDeactivated }) });
    aContextOf([aCoveredInvoice({ amcConvention: aConvention(), ...values }), withoutActs()]).formatWithSSVApi(
      callback,
    );
  }

  // With "Oui" one invoice of the two is formatted, because the other has no acts. With "Non" the
  // formator is never called, and there are no inputs to hand on.
  test.each([
    ["Oui", [true, "inputs"], [1]],
    ["Non", [false, null], []],
  ])("where the STS should have priced, the user decides: %s", (answer, outcome, formattedCounts) => {
    format({});
    expect(alertsOf(host)).toMatchObject([{ title: "Tarification AMC SESAM-Vitale désactivée" }]);
    host.press(answer);
    expect(callback.mock.calls).toEqual([outcome]);
    expect(formatInvoices.mock.calls.map(([invoices]) => invoices.length)).toEqual(formattedCounts);
  });

  // Each case lifts one condition of the question. The callback has then run without any button
  // being pressed.
  test.each([
    ["with the STS on", () => format({}, false)],
    ["without a convention", () => format({ amcConvention: null })],
    ["for a convention without STS", () => format({ amcConvention: aConvention({ StsDeactivated: true }) })],
    ["under CMU-C", () => format({ AmcSupport: cardSupport({ mutnum: "99999997", ...rightsOfYear(2024) }) })],
  ])("nothing is asked %s", (_name, run) => {
    run();
    expect(callback).toHaveBeenCalledExactlyOnceWith(true, "inputs");
  });
});
