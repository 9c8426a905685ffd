/*
 * Plays whole runs of the wizard against the phone fixture and checks what host and server
 * receive. A test opens a run, answers the view on show with `jump`, `validate` or `answer`,
 * closes alerts with `press`, and replies to server requests itself. The order matters: an alert
 * has to be closed, or a request answered, before the run goes on from it. Results are read from
 * the views sent, the alert titles, the server's list of requests and the four globals that a run
 * publishes, which are null again once the outermost run ends.
 */
import { describe, expect, test, vi } from "vitest";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { eTreatmentEditableLevel } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { first, last } from "../../foundation/lists/elements.js";
import { resetSingletons } from "../../invoicing/referenceData/loading/ObjectLoader.js";
import { openStackedWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../shared.js";
import { savedAs } from "../../wizard/stack/run.fixture.js";
import { InvoiceStepEditTrtPrescriptionHeader } from "../../wizard/steps/header/InvoiceStepEditTrtPrescriptionHeader.js";
import { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";
import { act, asHostData, attestation, openPhone, prescriber } from "./phone.fixture.js";
import { onShow } from "./stepOnShow.js";

const summary = "PW_PrescriptionSummary";
/**
 * Gives a new array on each call, so a test can keep one and later compare it with the globals as
 * they then stand.
 */
const published = () => [
  globals.TheInvoiceStepContext,
  globals.TheStepJumper,
  globals.InvoiceStepWizard,
  globals.TheMainContext,
];
const none = [null, null, null, null];
/**
 * Undefined without a run, whereas `wizard` goes through `onShow`, which throws then.
 */
const step = () => globals.TheStepJumper?.getStep();
const wizard = () => onShow(globals.InvoiceStepWizard);

test("a prescription is entered view by view, survives a failed save, and ends with the server's identifier", async () => {
  const phone = openPhone();
  phone.operations.initParams({ dateNow: "2024-03-05" });
  phone.operations.createPrescription(asHostData(phone.patient()), null);
  expect(phone.view()).toMatchObject({ view: summary, data: { treatments: [], agreements: null } });
  expect(phone.view().data).not.toHaveProperty("hasBeenUpdated");

  await phone.jump("PW_EditPrescriptionHeader");
  await phone.validate({ prescriptionDate: "2024-03-05T00:00:00", prescriber });
  // Midnight on 5 March became 23:00 UTC on the 4th: the entry is read as local time, one hour
  // ahead of UTC, so the expectation holds in such a time zone only.
  expect(phone.view().data).toMatchObject({
    prescriberDescription: "MARTIN Paul",
    prescriptionDate: "2024-03-04T23:00:00.000Z",
    hasBeenUpdated: true,
  });

  await phone.jump("PW_CreateTreatment");
  await phone.validate({ cares: [act("IM")] });
  expect(phone.titles()).toEqual([]);
  await phone.answer("Validate");
  // The failed save must leave the run open: after the alert the summary comes a second time, with
  // the treatment still in it.
  phone.request("SavePrescription").fail(500);
  expect(phone.alerts()).toHaveLength(1);
  await phone.press("Ok");
  expect(phone.views().slice(-3)).toEqual(["PW_CreateTreatment", summary, summary]);
  // Only IM was entered; the MAU act was added on the way.
  expect(phone.view().data.treatments).toMatchObject([
    { cares: [{ hour: "08:00:00", cares: ["IM", "MAU Automatique"] }] },
  ]);

  await phone.answer("Validate");
  phone.answerSave(savedAs("P7"));
  expect(phone.view()).toEqual({ view: "PW_PrescriptionSaved", data: { prescriptionId: "P7" } });
  // The run is over: nothing stays published, and the stack of contexts is empty for the next
  // start.
  expect(published()).toEqual(none);
  expect(InvoiceStepAdmWizard.contextStack).toEqual([]);
});

test("a blank patient gets an empty AMO support, and the wait of an abandoned run is forgotten", () => {
  const phone = openPhone();
  // Leaves a wait popup open before the run starts, as an earlier run could have. The start must
  // clear it, as the last line checks.
  openStackedWaitPopup("Abandonné...", () => {});
  phone.operations.createPrescription({}, null);
  expect(phone.titles()).toEqual([]);
  expect(phone.view()).toMatchObject({
    view: summary,
    data: { amoCoverage: "Tiers-payant", riskTypeText: "Aucune donnée" },
  });
  expect(phone.prescription().AmoSupport?.Amo).toBeFalsy();
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
});

describe("a jump", () => {
  test("to a step off the route shows the summary, and saves nothing", async () => {
    const phone = openPhone();
    phone.edit(await phone.prescribe({ "08:00": ["IM"] }));
    // None of the three jumps opens its view, so the opening summary is followed by three more.
    for (const view of ["PW_EditFreeCareInfos", "PW_EditTreatmentAgreement", "PW_EditWorkAccidentInfos"])
      await phone.jump(view);
    expect(phone.views()).toEqual([summary, summary, summary, summary]);
    expect(phone.titles()).toEqual([]);
    expect(phone.server.sent).toEqual([]);
  });

  test("stops at a step that fails, with its alert and its view; going back validates nothing", async () => {
    const phone = openPhone();
    await phone.create();
    // A date in 1940 fails the header's validation, and the way to the treatment leads through the
    // header.
    phone.prescription().PrescriptionDate = new Date(1940, 0, 1);
    await phone.jump("PW_CreateTreatment");
    await phone.press("Ok");
    expect(phone.view().view).toBe("PW_EditPrescriptionHeader");

    await phone.validate({ prescriptionDate: "2021-03-01T00:00:00", prescriber });
    await phone.jump("PW_CreateTreatment");
    await phone.answer("Back");
    expect(phone.view().data.hasBeenUpdated).toBe(true);
    // The date is wrong again, but this jump leads back and validates nothing, so the count of
    // alerts stays at 1.
    phone.prescription().PrescriptionDate = new Date(1940, 0, 1);
    await phone.jump("PW_SelectAmoDataToEdit");
    expect([phone.view().view, phone.alerts().length]).toEqual(["PW_SelectAmoDataToEdit", 1]);
  });

  test("to an agreement shows the summary where the treatments hold it back", async () => {
    const phone = openPhone();
    const prescription = await phone.prescribe({ "08:00": ["IM"] }, { location: CareLocationType.IKsansIF });
    // The required agreement puts its step on the route, but the treatments before it fail for
    // want of a locality.
    first(prescription.getNotDeletedTreatmentCares()).AgreementRequired = true;
    phone.edit(prescription);
    await phone.jump("PW_EditTreatmentAgreement", "A1");
    expect([phone.titles(), phone.views()]).toEqual([["Localité requise"], [summary, summary]]);
  });

  test("survives a step that throws while it starts", async () => {
    const phone = openPhone();
    phone.operations.createPrescription(phone.patient());
    const getModel = vi.spyOn(InvoiceStepEditTrtPrescriptionHeader.prototype, "_getModel");
    // Throws on the first start only, so the second jump can show whether the run recovered.
    getModel.mockImplementationOnce(() => {
      throw new Error("Panne");
    });
    await phone.jump("PW_EditPrescriptionHeader");
    getModel.mockRestore();
    await phone.press("Ok");
    await phone.jump("PW_EditPrescriptionHeader");
    expect(phone.views()).toEqual([summary, summary, "PW_EditPrescriptionHeader"]);
    // Two jumpers and no third: the failed start left none behind.
    expect(wizard()._jumpers.map((jumper) => jumper.getStep())).toEqual([20, 40]);
  });
});

describe("the host is never left without a view", () => {
  // An unknown view, a known view with an unknown identifier, and an unknown action: each gives an
  // alert, then the summary again.
  test.each([
    ["Jump", { view: "PW_EditThirdPayingMode" }, "Impossible de convertire la valeur PW_EditThirdPayingMode en step"],
    ["Jump", { view: "PW_EditTreatment", id: "T0" }, "Impossible de retrouver le Treatment pour l'identifiant « T0 »"],
    ["Fly", null, "Fly"],
  ])("after the summary's answer %s %j", async (action, data, message) => {
    const phone = openPhone();
    await phone.create();
    await phone.answer(action, data);
    expect(phone.alert().message).toContain(message);
    await phone.press("Ok");
    expect(phone.views().slice(-2)).toEqual([summary, summary]);
  });

  test.each([["Validate"], ["Jump"]])("after %s without the reference tables", async (action) => {
    const phone = openPhone();
    await phone.create();
    resetSingletons();
    // With the tables forgotten and no prepared replies left, the request for the tables stays
    // open until the test fails it.
    phone.server.mocks.length = 0;
    await phone.answer(action, { view: "PW_CreateTreatment" });
    phone.request("GetTreatmentEditingContext").fail(500);
    await phone.press("Ok");
    expect(phone.views().slice(-2)).toEqual([summary, summary]);
  });

  test("while consulting, where a jump validates nothing and nothing is saved", async () => {
    const phone = openPhone();
    // An invoiced treatment turns the run into a consultation. The 1940 date, which stops a jump
    // while editing, must then go unnoticed.
    const treatment = { editableLevel: eTreatmentEditableLevel.Invoiced };
    const values = { PrescriptionDate: new Date(1940, 0, 1) };
    const prescription = await phone.prescribe({ "08:00": ["IM"] }, { treatment, values });
    phone.edit(prescription);
    await phone.jump("PW_EditTreatment", first(prescription.Treatments).Id);
    await phone.answer("Back");
    await phone.answer("Validate");
    expect(phone.views()).toEqual([summary, "PW_EditTreatment", summary, summary]);
    expect([phone.titles(), phone.server.sent]).toEqual([[], []]);
  });

  test.each([["Back"], ["Cancel"], ["Delete"]])("but %s on the summary is the host's own business", async (action) => {
    const phone = openPhone();
    phone.operations.createPrescription(phone.patient());
    await phone.answer(action);
    expect(phone.views()).toEqual([summary]);
  });
});

describe("the end of a run", () => {
  test("within another calls back once, and gives the outer run its step back", async () => {
    const phone = openPhone();
    await phone.create();
    const outer = published();
    const onTerminated = vi.fn();
    const inner = new InvoiceStepAdmWizard();
    inner.startPrescription(onTerminated, phone.patient());
    expect(globals.InvoiceStepWizard).toBe(inner);
    inner.abort(false);
    // The run has already ended with false, so this second end must neither call back nor send a
    // view.
    inner.terminate(true);
    expect(onTerminated.mock.calls).toEqual([[false, expect.anything()]]);
    expect(phone.views().slice(-2)).toEqual([summary, "PW_PrescriptionCanceled"]);
    // Compares by identity, since `toEqual` would also pass for a different object with the same
    // content.
    expect(published().every((value, index) => value === outer[index])).toBe(true);
  });

  test("by disposal pops its own steps only, and counts the silent ones too", async () => {
    const phone = openPhone();
    await phone.create();
    const outer = wizard();
    const values = { SecureType: SecureType.HadSsiad, TimeStampDatas: "v1" };
    const inner = await phone.prescribe({ "08:00": ["IM"] }, { values });
    const levels = [{ TreatmentId: first(inner.Treatments).Id, EditableLevel: eTreatmentEditableLevel.FullEditable }];
    new InvoiceStepAdmWizard().editPrescription(inner, levels);
    await phone.jump("PW_CreateTreatment");
    const count = wizard()._jumpers.length;
    // The bound allows two entries for the outer run. Fewer than `count` are then left for the
    // inner one, so some of its steps have no context there, yet the host is told to pop all
    // `count`.
    expect(InvoiceStepAdmWizard.contextStack.length).toBeLessThan(count + 2);
    wizard().dispose();
    expect(last(phone.messages("PopSomeUiSteps")).request).toEqual({ count });
    // The outer run is published again, at the step where it stood.
    expect([wizard() === outer, step()]).toEqual([true, InvoiceStep.EditPrescriptionHeader]);
  });

  test("going back from the only step empties the globals", () => {
    const phone = openPhone();
    phone.operations.createPrescription(phone.patient());
    // The first step has nothing before it, so going back ends the run.
    wizard().terminateCurrentStep({ goBack: true });
    expect(published()).toEqual(none);
  });
});

describe("the correction of an invoice's complementary", () => {
  async function correct() {
    const phone = openPhone();
    const { invoice } = await phone.invoice(await phone.prescribe({ "08:00": ["IM"] }));
    const done = vi.fn();
    new InvoiceStepAdmWizard().startEditAmcSupport(invoice, done);
    return { phone, invoice, done };
  }

  test("is one view, whose validation gives the new support and the one that it replaces", async () => {
    const { phone, invoice, done } = await correct();
    // Read before the validation, which puts the new support into the invoice; afterwards the
    // invoice no longer holds the former one.
    const former = invoice.AmcSupport ?? null;
    await phone.validate({ amc: AmcSupportAction.EditPrescriptionAmcSupport, amcSupport: attestation("M1") });
    expect(phone.titles()).toEqual([]);
    expect(invoice.AmcSupport?.Id).toBe("M1");
    expect(done.mock.calls).toEqual([[true, invoice.AmcSupport, former]]);
    expect([phone.views(), published()]).toEqual([["PW_SelectAmcSupportAction"], none]);
  });

  test("fails on Back, and sends no end view", async () => {
    const { phone, done } = await correct();
    await phone.answer("Back");
    expect(done.mock.calls).toEqual([[false, null, null]]);
    // No PW_PrescriptionCanceled follows, unlike a prescription run that is aborted: the callback
    // alone tells the end.
    expect(phone.views()).toEqual(["PW_SelectAmcSupportAction"]);
  });
});

describe("invoicing", () => {
  /** Up to the invoices screen, after a walk that failed on the way. */
  async function reachInvoices() {
    const phone = openPhone();
    phone.operations.startInvoicing(phone.patient());
    // The new run's header is still incomplete, so the walk stops there with an alert, the one
    // title that the check further down skips.
    await phone.jump("PW_CreateTreatment");
    await phone.press("Ok");
    await phone.validate({ prescriptionDate: "2021-03-01T00:00:00", isolatedCare: false, prescriber });
    await phone.jump("PW_SelectAmcSupportAction");
    await phone.validate({ amc: AmcSupportAction.IgnoreAmcSupport });
    await phone.jump("PW_EditAmoSupportedCareType");
    await phone.validate({ editingRiskType: 1, editingDiseaseSpecificity: 1 });
    await phone.jump("PW_CreateTreatment");
    await phone.validate({ cares: [act("IM")] });
    await phone.answer("Validate");
    expect(phone.titles().slice(1)).toEqual([]);
    phone.answerSave();
    phone.request("GetInvoicesContext").reply(await phone.buildInvoices(await phone.prescribe({ "08:00": ["IM"] })));
    // The work on the invoices goes on asynchronously, so the test waits for the next request and
    // then for the step to be published.
    await vi.waitFor(() => phone.request("LockNextInvoiceCount"));
    phone.request().reply({ Data: 1 });
    await vi.waitFor(() => expect(step()).toBe(InvoiceStep.ShowInvoices));
    return phone;
  }

  test("the invoices step is published without a view, and the host ends it", async () => {
    const phone = await reachInvoices();
    const count = phone.views().length;
    // The step is ended through the wizard itself, since there is no view to answer.
    wizard().terminateCurrentStep({ goBack: false });
    await vi.waitFor(() => phone.request("SaveInvoices"));
    expect(phone.views()).toHaveLength(count);
  });

  test("going back from it shows the summary again", async () => {
    const phone = await reachInvoices();
    const count = phone.views().length;
    wizard().terminateCurrentStep({ goBack: true });
    expect(phone.views().slice(count)).toEqual([summary]);
  });
});

test("a simulated page is told each step in place of the summary", () => {
  const phone = openPhone();
  phone.config.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridge;
  new InvoiceStepAdmWizard().startPrescription(null, phone.patient());
  wizard().terminateCurrentStep({ goBack: false });
  wizard().terminateCurrentStep({ goBack: true });
  // Forward from 20 to 40, then back to 20: each move sends its step number, and no view is sent.
  expect(phone.messages("JumpToUiStep").map(({ request }) => request)).toEqual([20, 40, 20].map((step) => ({ step })));
  expect(phone.views()).toEqual([]);
});

test("a simulated page has no summary to go back to once a rule has stopped its invoicing", () => {
  const phone = openPhone();
  phone.config.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridge;
  new InvoiceStepAdmWizard().startFacturation(null, phone.patient());
  const backToEntry = vi.fn();
  wizard().stopInvoicing(backToEntry);
  // `backToEntry` is not called; the run ends as cancelled instead.
  expect([backToEntry.mock.calls, phone.views()]).toEqual([[], ["PW_PrescriptionCanceled"]]);
});

test("a patient whose card was never read loses the secure type, once the user has been told", async () => {
  const phone = openPhone();
  phone.operations.createPrescription(phone.patient());
  const done = vi.fn();
  InvoiceStepAdmWizard.checkPatientVitaleInfo(done);
  // The callback waits for the alert: no call yet, then one with true after Ok, when the type is
  // None.
  expect([phone.titles(), done.mock.calls]).toEqual([["Données Vitale absentes"], []]);
  await phone.press("Ok");
  expect([phone.prescription().SecureType, done.mock.calls]).toEqual([SecureType.None, [[true]]]);
});
