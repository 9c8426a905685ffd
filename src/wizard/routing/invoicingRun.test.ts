/*
 * Plays an invoicing through from the prescription's summary to the end of the run, with each test
 * answering the screens and the server's requests itself. `startInvoicing` opens the run and
 * returns the means to move it on, which build on one another: reaching the invoices needs the
 * numbering, and the numbering needs a validated summary. The replies therefore have to come in
 * the order in which the run asks for them. What a test checks is mostly the list of requests
 * sent, the views shown and the state the wizard is left in.
 */
import { expect, test, vi } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { last } from "../../foundation/lists/elements.js";
import { toObservable } from "../../foundation/model/Observable.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { engine, globals } from "../../shared.js";
import { InvoiceStepAdmWizard } from "../../shell/wizardDriver/InvoiceStepAdmWizard.js";
import { openWizardPractice } from "../stack/run.fixture.js";

/** An invoicing on a phone, whose summary holds a prescription and waits for the user. */
async function startInvoicing(type = SecureType.Paper) {
  const practice = openWizardPractice();
  const { host, request } = practice;
  const prescription = await practice.prescribe(
    { "08:00": ["AMI 4"] },
    { withCps: type !== SecureType.Paper, values: { SecureType: type } },
  );
  const invoices = await practice.buildInvoices(prescription);
  const wizard = new InvoiceStepAdmWizard();
  wizard.startFacturation(() => {}, prescription.Patient);
  wizard._invoiceStepContext.setPrescription(toObservable(prescription));

  const screens = () => host.sentTo("ShowUi");
  // The reply goes to the newest screen, so the same helper also validates a summary that has come
  // back after a failure.
  const validate = () => {
    last(screens()).reply({ action: "Validate" });
    return settled();
  };
  // Answers the save and the loading of the invoices, but hands the numbering request over
  // unanswered, so that a test can let it succeed or fail.
  const reachNumbering = async () => {
    await validate();
    practice.answerSave();
    request("GetInvoicesContext").reply(invoices);
    return vi.waitFor(() => request("LockNextInvoiceCount"));
  };
  return {
    ...practice,
    wizard,
    validate,
    reachNumbering,
    views: () => screens().map(({ request }) => (request as { view: string }).view),
    endStep: () => wizard.terminateCurrentStep({ goBack: false }),
    async reachInvoices() {
      // 41 becomes the number of the single invoice, which the existence check later asks about.
      (await reachNumbering()).reply({ Data: 41 });
      await vi.waitFor(() => expect(wizard.peekJumper()?.getStep()).toBe(400));
    },
    // `vi.waitFor` repeats its callback until it no longer throws, which bridges the time between
    // the end of the step and the request.
    saving: () => vi.waitFor(() => request("SaveInvoices")),
  };
}

const summary = "PW_PrescriptionSummary";
const untilInvoices = ["SavePrescription", "GetInvoicesContext", "LockNextInvoiceCount"];

test("a prescription is saved, invoiced and stored", async () => {
  const { reachInvoices, endStep, saving, request, actions, server, views } = await startInvoicing();
  await reachInvoices();
  expect(actions()).toEqual(untilInvoices);
  // A first save carries 11 here; the one that replaces a stored prescription carries 12, as the
  // next test shows.
  expect(server.sent[0]?.params._prescriptionSavingInfo).toMatchObject({ SavingMode: 11 });
  endStep();
  (await saving()).reply({});
  // An accepted save doesn't end the run yet: the server is first asked whether number 41 exists.
  expect(request("AssertInvoicesExistence").params).toEqual({ _invoiceNumbers: [41] });
  request().reply({});
  expect(views()).toEqual([summary, "PW_PrescriptionSaved"]);
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
});

test("after a failed numbering the summary returns, and its validation replaces the saved prescription", async () => {
  const { reachNumbering, host, views, validate, request } = await startInvoicing();
  (await reachNumbering()).fail(500);
  host.press("Ok");
  expect(views()).toEqual([summary, summary]);
  await validate();
  // The first save has left P1 in the context's `serverPrescriptions`, so the second one names it
  // as the prescription to replace instead of adding another.
  expect(request("ReplacePrescription").params._prescriptionSavingInfo).toMatchObject({
    SavingMode: 12,
    OriginalPrescriptionId: "P1",
  });
});

test("a failed save is repeated as it was; giving it up keeps the prescription", async () => {
  const { reachInvoices, endStep, saving, request, host, alert, actions, views } = await startInvoicing();
  // The spy sits on the prototype, since the test has no hold on the instance that the run uses.
  const format = vi.spyOn(engine.SsvInvoicesFormator.prototype, "formatInvoices");
  await reachInvoices();
  endStep();
  const first = await saving();
  first.fail(500);
  host.press("Ok");
  host.press("Recommencer");
  // Nobody knows what became of the first.
  request("AssertInvoicesExistence").reply({ Status: ResultStatus.Error });
  const second = await saving();
  expect(second.params).toEqual(first.params);
  // Another try starts at the sending and not at the formatting, so both requests carry equal
  // parameters.
  expect(format).toHaveBeenCalledOnce();
  format.mockRestore();

  second.fail(500);
  host.press("Ok");
  host.press("Annuler");
  expect(alert().title).toBe("Facture non enregistrée");
  host.press("Ok");
  expect(views()).toEqual([summary, "PW_PrescriptionCanceled"]);
  // The existence check comes between the two saves, as part of the second try. No DeleteItem
  // follows: giving up the invoices leaves the prescription stored.
  expect(actions()).toEqual([...untilInvoices, "SaveInvoices", "AssertInvoicesExistence", "SaveInvoices"]);
});

test("no move is heeded while the invoices are being stored", async () => {
  const { reachInvoices, endStep, saving, wizard, actions, views } = await startInvoicing();
  await reachInvoices();
  endStep();
  await saving();
  // The save is still unanswered here, so going on, going back and cancelling must all be without
  // effect.
  endStep();
  wizard.terminateCurrentStep({ goBack: true });
  wizard.cancel();
  expect(actions()).toEqual([...untilInvoices, "SaveInvoices"]);
  expect([wizard.peekJumper()?.getStep(), views()]).toEqual([400, [summary]]);
});

test("cancelling on the invoices screen deletes the prescription", async () => {
  const { reachInvoices, wizard, actions, request, views } = await startInvoicing();
  await reachInvoices();
  wizard.cancel();
  expect(request()).toMatchObject({ url: "Prescription/DeleteItem", params: { id: "P1" } });
  request().reply({});
  expect(actions()).toEqual([...untilInvoices, "DeleteItem"]);
  expect(views()).toEqual([summary, "PW_PrescriptionCanceled"]);
});

test("after she has refused to secure a degraded invoice later, its screen stays usable", async () => {
  const { reachInvoices, endStep, host, alerts, wizard, actions } = await startInvoicing(SecureType.SV_Degraded);
  await reachInvoices();
  endStep();
  await vi.waitFor(() => expect(alerts()).toHaveLength(1));
  host.press("Non, annuler la sécurisation");
  // The refusal makes the formatting fail before anything is sent: no SaveInvoices is listed, and
  // the wizard takes moves again.
  expect([wizard.acceptsMoves(), globals.TheWaitPopupManager.isOpen(), actions()]).toEqual([
    true,
    false,
    untilInvoices,
  ]);
});
