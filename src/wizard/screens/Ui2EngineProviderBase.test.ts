/*
 * Tests the entry points through which the host's screens edit an invoice, with doubles for the
 * host and for the screens. Each test opens a screen through the provider, inspects the model on
 * the stack, answers, and then checks the callback, the alerts and the amounts. The first group
 * works on real invoices and lines, down to what is posted to the server. The second replaces two
 * methods of the phase manager, so it checks only which actions get as far as the manager.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { AmcFlowType } from "../../codes/amc/AmcFlowType.js";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { InvoicingFlowType } from "../../codes/invoices/InvoicingFlowType.js";
import { first, last } from "../../foundation/lists/elements.js";
import { asSent } from "../../foundation/requests/asSent.fixture.js";
import { aContextOf, alertsOf, postsOf } from "../../invoicing/contexts/contexts.fixture.js";
import { cardSupport, rightsOfYear } from "../../records/amc/amcSupports.fixture.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { aCoveredInvoice, answerAsSts, sharesOf } from "../../records/invoices/invoices.fixture.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import type { ShowInvoiceItemsModel } from "../steps/invoices/ShowInvoiceItemsModel.js";
import { copyForEditing } from "./copyForEditing.js";
import type { EditInvoiceItemAmoModel } from "./EditInvoiceItemAmoModel.js";
import { ScreenDouble } from "./ScreenDouble.fixture.js";
import { Ui2EngineProviderBase } from "./Ui2EngineProviderBase.js";

let host: HostDouble;
let screens: ScreenDouble;
/**
 * The spy and the provider are shared by all the tests. The provider keeps no state, but the spy's
 * calls have to be cleared before each test for the exact counts to hold.
 */
const callback = vi.fn();
const provider = new Ui2EngineProviderBase();
beforeEach(() => {
  host = HostDouble.install();
  screens = ScreenDouble.install();
  callback.mockClear();
});

/**
 * The invoice is taken from the model's own list, so `invoice` and `act` are the originals that an
 * edit on a copy must leave alone.
 */
function show(values: Partial<Invoice> = {}, isReadOnly = false) {
  const context = aContextOf([aCoveredInvoice(values)]);
  const model = context.getShowInvoicesModel(isReadOnly);
  const invoice = first(model.invoices);
  return { context, model, invoice, act: first(invoice.InvoiceItems), acts: model.getShowInvoiceItemsModel(invoice) };
}

describe("the acts screen", () => {
  test("an AMO part is typed on a copy, and saved once the host has put the copy into the list", () => {
    const { context, model, invoice, act } = show({ Id: "invoice-1" });
    // This callback plays the host's part: once the acts screen succeeds, it puts the copy in the
    // original's place in the list.
    provider.engineOpenEditInvoiceItems(model, invoice, (_success, copy) => copy && model.invoices.splice(0, 1, copy));
    const copy = (screens.peekModel() as ShowInvoiceItemsModel).invoice;
    provider.engineOpenEditAmoPart(copy, first(copy.InvoiceItems), callback);
    // The acts screen is at index 0 and the amounts screen above it at index 1.
    const amounts = screens.getModelAt(1) as EditInvoiceItemAmoModel;
    expect(amounts).toMatchObject({ reimbursableBasis: 12.6, totalAmo: 7.56, totalAmc: 5.04 });
    // The basis is 12.60, so 12.61 is refused. At 5 the complementary part follows to 12.60 - 5 =
    // 7.60, because at opening it took all the rest: 12.60 - 7.56 = 5.04.
    amounts.recalculateAmValues(12.61);
    expect(amounts.validationMessage).toBe("Veuillez saisir une part AMO inférieure ou égale à 12.60 €.");
    amounts.recalculateAmValues(5);
    expect(amounts).toMatchObject({ totalAmc: 7.6, totalPatientToPay: 0 });
    screens.answer(true, 5);
    expect(callback).toHaveBeenCalledExactlyOnceWith(true);
    // The new amount is on the copy only; the original still has 7.56 on the line and 11.73 in
    // total.
    expect([act.TotalAmo, invoice.TotalAmo]).toEqual([7.56, 11.73]);

    // The order matters: the answer puts the copy into the list, the list then goes into the
    // context, and only then does the save send what the context holds.
    screens.answer(true, copy);
    context.updateContextWithShowInvoicesModel(model);
    context.saveFseDreOnServer(callback);
    const lines = [{ TotalAmo: 5, TotalAmc: 7.6, TotalPatientToPay: 0 }, {}, {}];
    expect(first(postsOf(host)).params._invoices).toMatchObject([
      { Id: "invoice-1", InvoiceNumber: 57, InvoiceItems: lines },
    ]);
  });

  test("a consultation shows the invoice itself", () => {
    const { model, invoice } = show({}, true);
    provider.engineOpenEditInvoiceItems(model, invoice, callback);
    expect((screens.peekModel() as ShowInvoiceItemsModel).invoice).toBe(invoice);
  });

  test("a copy, also of a copy, is the same invoice and shares neither lines nor STS groups", () => {
    const { invoice } = show({ Id: "invoice-1", realSecureType: 3, amoRightsForcing: true });
    // Removing a line and filling in an STS answer first gives the copy more to carry over than a
    // fresh invoice would.
    invoice.removeInvoiceItem(last(invoice.InvoiceItems));
    answerAsSts(invoice);
    const listed = copyForEditing(invoice);
    const before = [asSent(invoice), asSent(invoice.toFsvGroups())];
    const copy = copyForEditing(listed);
    expect([asSent(copy), asSent(copy.toFsvGroups())]).toEqual(before);
    expect(copy).toMatchObject({ realSecureType: 3, amoRightsForcing: true });

    // The edited amount has to show up in the copy's groups too, which proves that its lines still
    // point at the groups of its own buffer. The invoice it was copied from stays as it was.
    copy.applyEditedAmoAmount(1, first(copy.InvoiceItems));
    expect(asSent(copy.toFsvGroups())).not.toEqual(before[1]);
    copy.removeInvoiceItem(last(copy.InvoiceItems));
    expect([asSent(listed), asSent(listed.toFsvGroups())]).toEqual(before);
  });

  // Leaving the screen raises no alert. An amount below zero, or 13 against a basis of 12.60,
  // raises one, and the callback gets its `false` without waiting for that alert to be closed.
  test.each([
    [[false], 0],
    [[true, -1], 1],
    [[true, 13], 1],
  ])("the answer %j leaves the AMO part as it is", (answer, alertCount) => {
    const { invoice, act } = show();
    provider.engineOpenEditAmoPart(invoice, act, callback);
    screens.answer(...answer);
    expect(callback).toHaveBeenCalledExactlyOnceWith(false);
    expect([act.TotalAmo, alertsOf(host).length]).toEqual([7.56, alertCount]);
  });

  test("an abatement applies to kilometres only", () => {
    const { invoice, act } = show();
    provider.engineOpenEditIkAbatementRate(invoice, act, callback);
    expect(alertsOf(host)).toMatchObject([{ title: "Taux d'abattement impossible sur une prestation AMI" }]);
    // For the refused line the callback runs only when the message is closed, so without this
    // press the first `[false]` would be missing.
    host.press("Ok");
    provider.engineOpenEditIkAbatementRate(invoice, last(invoice.InvoiceItems), callback);
    // Half of the 4.20 for kilometres leaves 2.10, which splits into 1.26 and 0.84.
    screens.answer(true, 50);
    expect(callback.mock.calls).toEqual([[false], [true]]);
    expect(sharesOf(last(invoice.InvoiceItems))).toEqual([2.1, 1.26, 0.84]);
  });
});

describe("the complementary part", () => {
  const cmu = (year: number) => ({ AmcSupport: cardSupport({ mutnum: "99999997", ...rightsOfYear(year) }) });

  // The stubbed manager offers a single action or none, and applying an action does nothing. The
  // callback therefore never runs through it, and the tests look at the arguments of `apply`
  // instead.
  function withManager(values: Partial<Invoice> = {}, offersAny = true) {
    const shown = show(values);
    const manager = shown.model.phaseAmcManager;
    vi.spyOn(manager, "setVisiblePhaseAmcActions").mockImplementation((model) => {
      model.SwitchToHTPIsVisible = offersAny;
    });
    return { ...shown, manager, apply: vi.spyOn(manager, "applyPhaseAmcAction").mockImplementation(() => {}) };
  }

  // In order: no flow, an AMO part equal to the whole basis of 12.60, CMU-C rights that are open,
  // and the same rights from 2020, which are closed at the invoice's date and so don't prevent
  // typing.
  test.each([
    [() => ({ AmcFlowType: AmcFlowType.NoAmcFlow }), 7.56, "Il n'existe pas de flux de la part complémentaire"],
    [() => ({}), 12.6, "Il n'existe pas de part complémentaire pour cet acte."],
    [() => cmu(2024), 7.56, "pour une facture en CMU-C."],
    [() => cmu(2020), 7.56, null],
  ])("typing it, case %#", (values, TotalAmo, refusal) => {
    const { acts, act, apply } = withManager(values());
    provider.engineOpenEditAmcPart(acts, Object.assign(act, { TotalAmo }), callback);
    expect(alertsOf(host)).toMatchObject(refusal ? [{ message: expect.stringContaining(refusal) }] : []);
    const actions = apply.mock.calls.map(([action]) => action);
    expect(actions).toEqual(refusal ? [] : [PhaseAmcAction.ForceRefoundableAmountByTypingAmount]);
    // Holds for the accepted case as well, since the stubbed manager is the one that would have
    // called back.
    expect(callback).not.toHaveBeenCalled();
  });

  test("only an action that was chosen is applied", () => {
    const { acts, act, invoice, manager, apply } = withManager();
    provider.engineOpenSelectEditStsActionOnInvoice(manager, invoice, callback);
    expect(screens.peekModel()).toHaveProperty("popupTitle", "Actions sur la part AMC de la facture");
    // The answer carries an action but no success, so it has to be ignored.
    screens.answer(false, PhaseAmcAction.SwitchToHTP);
    provider.engineOpenOtherActionsOnAmcPart(acts, act, callback);
    screens.answer(true, PhaseAmcAction.CorrectAmcInfos);
    expect(apply).toHaveBeenCalledExactlyOnceWith(PhaseAmcAction.CorrectAmcInfos, invoice, act, callback);
    // Both screens have left the stack: an empty one gives null and the index -1.
    expect([screens.peekModel(), screens.peekModelIndex()]).toEqual([null, -1]);
  });

  // The first case is refused by its flow type although an action is on offer; the second gets as
  // far as the flags and finds none set.
  test.each([
    [
      { FlowType: InvoicingFlowType.Dr_HadSsiad },
      true,
      "Vous ne pouvez pas gérer la part AMC pour les factures HAD-SSIAD.",
    ],
    [{}, false, "Aucune autre action possible pour cet acte."],
  ])("no choice opens for %j", (values, offersAny, message) => {
    const { invoice, manager } = withManager(values, offersAny);
    provider.engineOpenSelectEditStsActionOnInvoice(manager, invoice, callback);
    expect([alertsOf(host).map((alert) => alert.message), screens.opened]).toEqual([[message], []]);
  });
});
