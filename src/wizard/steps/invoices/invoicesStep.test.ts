/*
 * Checks the invoices step from two sides. The first tests build a step directly on hand-made
 * invoices and look at its model: totals, head texts, captions, and whether a mass invoicing shows
 * the screen at all. The last ones drive a whole pipeline, answering its server requests one by
 * one until the screen appears, then validate and leave it to see whether the invoices are saved.
 */
import { expect, test, vi } from "vitest";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { last } from "../../../foundation/lists/elements.js";
import { addProperties } from "../../../foundation/model/Prototype.js";
import { aContextOf } from "../../../invoicing/contexts/contexts.fixture.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { anAmoSupport, anInvoice } from "../../../records/invoices/invoices.fixture.js";
import { aNurse, aPatient } from "../../../records/people/people.fixture.js";
import { globals } from "../../../shared.js";
import { InvoicingPipeline } from "../../routing/InvoicingPipeline.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { InvoiceStepShowInvoices } from "./InvoiceStepShowInvoices.js";
import type { InvoiceStepShowInvoicesBase } from "./InvoiceStepShowInvoicesBase.js";
import { MassInvoiceStepShowInvoices } from "./mass/MassInvoiceStepShowInvoices.js";
import { ShowInvoicesModel } from "./ShowInvoicesModel.js";

const { SV_Visite, SV_Vitale, SV_Degraded } = SecureType;

/**
 * Defaults to an invoice that needs no decision: reader type and no patient share. The given
 * values are spread last, so each test states only what departs from that.
 */
const visit = (values: Partial<Invoice> = {}) =>
  anInvoice(undefined, { SecureType: SV_Visite, realSecureType: SV_Visite, TotalPatient: 0, ...values });

/**
 * The context has to be given to the step before its model is asked for, since the model is built
 * on the context's invoices.
 */
function show(invoices: Invoice[], jumper: InvoiceStepShowInvoicesBase = new InvoiceStepShowInvoices()) {
  jumper.initInvoiceContext(aContextOf(invoices));
  return { jumper, model: jumper._getModel() };
}

test("the screen sums the invoices up", () => {
  const { jumper, model } = show([
    visit({ TotalAmount: 12.6, TotalAmo: 7.56, TotalAmc: 12, TotalAmcMax: 5.04 }),
    visit({ TotalAmount: 7.23, TotalAmo: 4.34, TotalAmcMax: 0 }),
  ]);
  // The complementary total sums TotalAmcMax, 5.04 + 0, and ignores the TotalAmc of 12 on the
  // first invoice. The others are 12.6 + 7.23 = 19.83 and 7.56 + 4.34 = 11.9, rounded to two
  // decimals.
  expect(model).toMatchObject({ totalAmount: 19.83, totalAmo: 11.9, totalAmc: 5.04 });
  expect([model.uiGetPopupTitle(), jumper._getButtonNextCaption(), jumper.getStep()]).toEqual([
    "Vos factures",
    "Enregistrer >",
    400,
  ]);
});

test("an invoice that a later run of the rules has emptied is neither shown nor summed", () => {
  const { model } = show([
    visit({ InvoiceNumber: 1, TotalAmount: 12.6 }),
    visit({ InvoiceNumber: 2, TotalAmount: 7.23 }),
  ]);
  const emptied = Object.assign(last(model.invoices), { InvoiceItems: [] });
  // The emptied invoice replaces itself, which is enough to drop it from the list. The model's
  // change listener then sums again, so the total falls from 19.83 to 12.6 without a call from the
  // test.
  model.invoiceContext.replaceInvoices([emptied], [emptied]);
  expect([model.invoices.length, model.totalAmount]).toEqual([1, 12.6]);
});

// Each row holds one argument, itself a list. One type other than SV_Visite is enough for this
// caption, and a run without invoices gets it too.
test.each([[[SV_Visite, SV_Vitale]], [[]]])("invoices of the types %j are still to be secured", (types) => {
  const { jumper } = show(types.map((realSecureType) => visit({ realSecureType })));
  expect(jumper._getButtonNextCaption()).toBe("Sécuriser >");
});

// With two invoices each, the regime met later wins the tie; with two against one, the larger
// group does.
test.each([
  [["01", "02", "01", "02"], "02"],
  [["01", "02", "01"], "01"],
])("of the regimes %j the text names %s", (regimes, named) => {
  const { model } = show(regimes.map((regime) => visit({ AmoSupport: anAmoSupport({}, `${regime}7510001`) })));
  expect(model.uiGetInvoicingAmoInfosText()).toContain(`${named} 751 0001`);
});

test("one professional is named, and several are listed", () => {
  // The Id doubles as the last name, and the trailing "&" shows whether the name was escaped.
  const by = (Id: string) => visit({ Hp: aNurse({ Id, FirstName: "Anne", LastName: `${Id}&` }) });
  expect(show([by("A"), by("A")]).model.uiGetHpInfoText("infirmiers")).toBe("Anne A&amp;");
  expect(show([by("A"), by("B")]).model.uiGetHpInfoText("infirmiers")).toMatch(
    /^les infirmiers sélectionnés .*A&amp;<\/p>.*B&amp;<\/p><\/span>$/,
  );
});

test("the AMC manager survives the rebuild that a phone makes, and can't be replaced", () => {
  const { model } = show([visit()]);
  const manager = model.phaseAmcManager;
  const error = vi.fn();
  vi.stubGlobal("tracer", { log() {}, error });
  // Copying the model onto itself assigns phaseAmcManager its own value. The setter must accept
  // that silently, hence the stubbed tracer, whose error calls have to stay empty.
  addProperties(model, model);
  expect([model.phaseAmcManager === manager, error.mock.calls]).toEqual([true, []]);
  expect(() => Object.assign(model, { phaseAmcManager: null })).toThrow("il n'existe pas de setter.null");
});

// Each row gives the invoices, the patient and whether the screen is shown. A share of one cent or
// a note is enough to show it. The empty list is shown as well, so the `all` helper answers false
// for it, unlike Array.every. A degraded invoice is routine until the patient's card has been
// read.
test.each([
  [[{}], {}, false],
  [[], {}, true],
  [[{}, { TotalPatient: 0.01 }], {}, true],
  [[{}], { Notes: "À relancer" }, true],
  [[{ SecureType: SV_Degraded }], {}, false],
  [[{ SecureType: SV_Degraded }], { VitaleRead: true }, true],
  [[{ SecureType: SV_Vitale }], {}, true],
])("the billing service sees the invoices %j of the patient %j: %s", (invoices, patient, isShown) => {
  // Without this setting the screen is shown whatever the invoices hold. It and the patient must
  // be in place before isUiJumper is called, because the step keeps its first answer.
  openSteps().config.isSketInvoicer = () => true;
  const { jumper, model } = show(invoices.map(visit), new MassInvoiceStepShowInvoices());
  model.patient = aPatient(patient);
  expect(jumper.isUiJumper()).toBe(isShown);
});

/** An invoicing that has reached its screen, which the user validates and leaves. */
async function leaveScreen(type: SecureType) {
  const practice = openSteps();
  const values = { SecureType: type };
  const prescription = await practice.prescribe({ "08:00": ["AMI 4"] }, { values, withCps: type !== SecureType.Paper });
  const reply = await practice.buildInvoices(prescription);
  const { context } = practice.contextOf({}, InvoiceStepMode.InvoicingExistingPrescription);
  const player = new StepPlayer();
  player._invoiceStepContext = context;
  new InvoicingPipeline(context, player, { subject: [prescription] }).start();
  // The first request is there as soon as the pipeline starts; the lock comes only after
  // asynchronous work, so it is waited for before it is answered.
  practice.request("GetInvoicesContext").reply(reply);
  (await vi.waitFor(() => practice.request("LockNextInvoiceCount"))).reply({ Data: 41 });
  await vi.waitFor(() => expect(player.steps).toEqual([InvoiceStep.ShowInvoices]));

  const outcomes = player.validate();
  // Validation reports through a callback once the AMC phase has run again, so the step may be
  // left only after its outcome has arrived.
  await vi.waitFor(() => expect(outcomes).toEqual([true]));
  player.screen.next();
  return { ...practice, player };
}

test("paper invoices pass the AMC phase again and are saved", async () => {
  const { player, request } = await leaveScreen(SecureType.Paper);
  expect(player.model(ShowInvoicesModel).totalAmount).toBe(15.1);
  // The lookup is itself the assertion: waitFor retries until the request can be found.
  await vi.waitFor(() => request("SaveInvoices"));
});

test("after a refusal to secure later, a phone stays on a screen that can be used again", async () => {
  const { player, alerts, host, actions } = await leaveScreen(SV_Degraded);
  await vi.waitFor(() => expect(alerts()).toHaveLength(1));
  host.press("Non, annuler la sécurisation");
  // The only step is still the invoices screen, numbered 400; the player takes moves again and no
  // wait popup is left over it.
  expect([player.steps, player.acceptsMoves(), globals.TheWaitPopupManager.isOpen()]).toEqual([[400], true, false]);
  expect(actions()).not.toContain("SaveInvoices");
});
