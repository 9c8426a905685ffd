/*
 * Checks the dialogue with the host's screens by recording the requests sent and replying to them
 * by hand. The AMO part is played through a whole phone with a prescribed and invoiced act,
 * because its screen works on the model of the acts screen below it. The conventions and
 * localities need no more than a host double. Common to the cases are the order in which models
 * leave the stack and the treatment of incomplete replies.
 */
import { describe, expect, test, vi } from "vitest";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { eLocalitySelectionContext } from "../../../codes/cards/eLocalitySelectionContext.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { first, last } from "../../../foundation/lists/elements.js";
import { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import { Locality } from "../../../records/places/Locality.js";
import { ShowInvoiceItemsModel } from "../../../wizard/steps/invoices/ShowInvoiceItemsModel.js";
import { HostDouble } from "../../bridge/HostDouble.fixture.js";
import { openPhone } from "../../wizardDriver/phone.fixture.js";
import { MobileUiProvider } from "../MobileUiProvider.js";
import { Engine2UiObjCProvider } from "./Engine2UiObjCProvider.js";
import { FromVitaleDataLocalitySelector } from "./FromVitaleDataLocalitySelector.js";

describe("the AMO part of an act", () => {
  // Leaves two screens open, the acts and above them the AMO part of the first act. Tests must
  // therefore reply to the last message before the first.
  async function editAmoPart() {
    const phone = openPhone();
    const { context, invoice } = await phone.invoice(await phone.prescribe({ "08:00": ["PLU"] }));
    await new Promise((done) => context.applyCdcSvRules(done));
    // The phone's operations find the invoice through this global, so it must be set before the
    // acts screen is opened.
    vi.stubGlobal("TheInvoiceStepContext", context.getShowInvoicesModel(false));
    const [onActsClosed, done] = [vi.fn(), vi.fn()];
    phone.operations.openEditInvoiceItems(0, onActsClosed);
    phone.operations.openEditAmoPart(0, done);
    return { phone, invoice, onActsClosed, done, screens: phone.messages("JumpToUiStep") };
  }

  test("is edited in a modal screen above the acts, whose model is on top again afterwards", async () => {
    const { screens, invoice, onActsClosed, done } = await editAmoPart();
    expect(screens.map(({ request }) => request)).toEqual([
      { step: "EditInvoiceItems", modelAmcStackIndex: 0, isAmc: true, modally: false },
      { step: "EditAmoPart", modelAmcStackIndex: 1, isAmc: true, modally: true },
    ]);
    last(screens).reply({ success: true, amount: 5.67 });
    const { engine2ui } = MobileUiProvider.singleton;
    expect(done.mock.calls).toEqual([[true]]);
    expect(engine2ui.peekModel()).toBeInstanceOf(ShowInvoiceItemsModel);

    // Closing the acts hands on the edited invoice with 5.67 and leaves the stack empty, hence the
    // index -1. The invoice that the run started from keeps 7.56, which shows that the screen
    // edits a copy.
    first(screens).reply({ success: true });
    const [success, edited] = onActsClosed.mock.lastCall ?? [];
    expect([success, edited.InvoiceItems[0].TotalAmo, engine2ui.peekModelIndex()]).toEqual([true, 5.67, -1]);
    expect(first(invoice.InvoiceItems).TotalAmo).toBe(7.56);
  });

  // In turn: no reply, a success without an amount, an amount sent as a text, and an amount that
  // the user did not confirm.
  test.each([[null], [{ success: true }], [{ success: true, amount: "5,67" }], [{ success: false, amount: 1 }]])(
    "stays as it is after the reply %j",
    async (reply) => {
      const { screens, done } = await editAmoPart();
      last(screens).reply(reply);
      expect(done.mock.calls).toEqual([[false]]);
    },
  );

  test("needs the acts screen, and an act that it shows", async () => {
    const { phone, screens, done } = await editAmoPart();
    // The AMO screen is still on top here, so the acts are not the current model. The null reply
    // below removes it, after which only the position 9 is at fault.
    expect(() => phone.operations.openEditAmcPart(0, done)).toThrow("L'écran des actes");
    last(screens).reply(null);
    expect(() => phone.operations.openOtherActionsOnAmcPart(9, done)).toThrow("en dehors de la liste");
  });
});

describe("conventions", () => {
  const [b, a] = ["B", "A"].map((SignatoryName) => Object.assign(new AmcConvention(), { SignatoryName }));
  // Drops the undefined that the types allow for a destructured element. The order stays B, A, so
  // that sorting has something to change.
  const all = [b, a].flatMap((convention) => convention ?? []);

  test.each([
    [{ success: true, amcConventionIndex: 0 }, [true, a]],
    [{ success: true, amcConventionIndex: 1 }, [false, null]],
  ])("the index of %j counts among the relevant ones", (reply, answer) => {
    const [host, done] = [HostDouble.install(), vi.fn()];
    // Displays A alone out of B and A. Index 0 must give A although the full list starts with B,
    // and index 1 must give nothing although the full list has a second entry.
    new Engine2UiObjCProvider().openRelevantConventionsRequired(all.slice(1), all, done);
    last(host.sent).reply(reply);
    expect(done.mock.calls).toEqual([answer]);
  });

  test("the whole list is ordered by signatory, and a screen that its answer opens takes its place", () => {
    const [host, screens, done] = [HostDouble.install(), new Engine2UiObjCProvider(), vi.fn()];
    screens.openAmcConventionListRequired(all, () => screens.openSelectAmcConventionAbsenceActionRequired({}, done));
    expect(screens.getModelAt(0)).toEqual({ conventionsToDisplay: [a, b] });
    last(host.sent).reply(null);
    // Index 0 again, and not 1: the list's model was removed before its callback opened this
    // screen.
    expect(last(host.sent).request).toMatchObject({ step: "SelectAmcConventionAbsenceAction", modelAmcStackIndex: 0 });
    // The action is a real one, but without a success it must still come out as Cancelled.
    last(host.sent).reply({ success: false, action: AmcConventionSelectionAction.ShowAmcConventionsList });
    expect(done.mock.calls).toEqual([[false, AmcConventionSelectionAction.Cancelled]]);
  });
});

describe("the choice of a locality", () => {
  const select = (context: number) => new FromVitaleDataLocalitySelector().select("Marie", [new Locality()], context);

  test("gives a record, or is rejected without a reason", async () => {
    const host = HostDouble.install();
    const [chosen, none] = [select(eLocalitySelectionContext.ManyLocalities), select(1)];
    expect(host.sent).toMatchObject([
      { request: { data: { mode: "Multi" } } },
      { request: { data: { mode: "OneLocalityWithIK" } } },
    ]);
    first(host.sent).reply({ success: true, locality: { Id: "L1" } });
    // A success without a locality counts as no choice.
    last(host.sent).reply({ success: true });
    await expect(chosen).resolves.toBeInstanceOf(Locality);
    await expect(none).rejects.toBeUndefined();
  });

  test("sends nothing for an unknown context", async () => {
    const host = HostDouble.install();
    // The failure arrives as a rejection, not as an exception thrown by the call.
    await expect(select(7)).rejects.toBeInstanceOf(InvalidEnumException);
    expect(host.sent).toEqual([]);
  });
});
