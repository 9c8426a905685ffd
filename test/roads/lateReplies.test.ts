/*
 * Holds back the reply to a chosen message, lets the user or the host do something else meanwhile,
 * and then delivers it. The tests check that a reply to a run that was left wakes nothing, that an
 * attestation which isn't saved changes nothing, and that the invoices screen takes no action at a
 * wrong time. The last group follows a prescription corrected at an alert, which stays stored
 * whatever happens to the invoices. Most of them share the same pattern: reach a point on the
 * road, take the deliver function from host.delay, act, and look at the messages sent since.
 */
import { describe, expect, test } from "vitest";
import { CmuOrAmeType } from "../../src/codes/amc/CmuOrAmeType.js";
import { AmcConventionSelectionAction } from "../../src/codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcAction } from "../../src/codes/amcPhase/PhaseAmcAction.js";
import type { Json } from "./json.js";
import { expectInvoicesToMatchFse, openPhone, type Phone } from "./phone.js";
import { reachRefusedConsultation } from "./refusedConsultation.js";
import { today } from "./simulation.js";
import { attestation, attestationForFile, cardWith, header, invoicesScreen, summary } from "./User.js";

const [saved, canceled, mutualView] = ["PW_PrescriptionSaved", "PW_PrescriptionCanceled", "PW_SelectAmcSupportAction"];
const [saveAttestation, failure] = ["AmcSupport/SaveItem", { status: "KO" }];
const { confirm, goBack, cancel } = invoicesScreen;

/** What the engine sends because of something. */
async function sentBy({ host }: Phone, cause: () => Promise<void>): Promise<string[]> {
  // Only messages after this point count. The check for page errors keeps a crash in the engine
  // from passing for a run that rightly sends nothing.
  const start = host.messages.length;
  await cause();
  expect(host.page.errors).toEqual([]);
  return host.subjects().slice(start);
}

/** Plays the road until the reply to a message is due, and gives the function that delivers it. */
async function playUntilDue({ host, road }: Phone, subject: string, operation?: string) {
  // The delay is set before the road starts, so that the message can't slip through. Calling
  // deliver without a value gives the proper reply, and with a value gives that one instead.
  const deliver = host.delay(subject);
  await road.start(operation);
  await road.goOn(() => host.subjects().includes(subject));
  return deliver;
}

async function reachInvoices(): Promise<Phone> {
  const phone = await openPhone();
  await phone.road.start();
  await phone.road.goOn(() => phone.user.isAtInvoices());
  return phone;
}

async function chooseAction({ host }: Phone, action: PhaseAmcAction): Promise<void> {
  await host.ask("openSelectEditStsActionOnInvoice", [0]);
  await host.answer("SelectEditStsAction", { success: true, action });
}

async function changeMutual(phone: Phone, answer: object): Promise<void> {
  await chooseAction(phone, PhaseAmcAction.CorrectAmcInfos);
  await phone.user.validate(mutualView, answer);
}

describe("a run that the host has left", () => {
  test.each([
    ["createPrescription", "Invoice/SavePrescription", undefined],
    ["startInvoicing", "Invoice/SavePrescription", undefined],
    ["startInvoicing", "Invoice/GetInvoicesContext", undefined],
    ["startInvoicing", "Invoice/SaveInvoices", undefined],
    ["startInvoicing", "Invoice/SaveInvoices", failure],
  ])("after %s makes nothing of the reply to %s (%j)", async (operation, subject, reply) => {
    const phone = await openPhone();
    const { host, nextRoad, otherPatient } = phone;
    const deliver = await playUntilDue(phone, subject, operation);
    await nextRoad.start();
    // The next run is already on show, so even a proper reply to the old one must send nothing,
    // neither a view nor an end.
    expect(await sentBy(phone, () => deliver(reply))).toEqual([]);
    expect(await host.read("TheMainContext.currentTreatment.Patient.Id")).toBe(otherPatient.Id);
    // The buttons now belong to the next run, which has stored nothing yet, so its cancel sends
    // the end alone and no deletion.
    expect(await sentBy(phone, () => host.run(cancel))).toEqual([canceled]);
    // This is the first run's prescription, which the cancel of the next run must not delete.
    expect(host.server.prescriptions.size).toBe(1);
  });

  test("stays asleep in an engine that is loaded again", async () => {
    const phone = await openPhone();
    const deliver = await playUntilDue(phone, "Invoice/SaveInvoices");
    // The reply now reaches an engine that never sent the request.
    await phone.host.run(`DaxoEngineInit("TarvoOlvaMobile", () => {})`);
    expect(await sentBy(phone, deliver)).toEqual([]);
  });

  test("takes no answer to its view, and leaves no screen's model behind", async () => {
    const phone = await openPhone();
    const { host, nextRoad } = phone;
    await playUntilDue(phone, "AmcConventionList");
    await nextRoad.start();
    // An index of -1 means that the stack of models is empty, though the first run had its list of
    // conventions open.
    expect(await host.read("UiProvider.singleton.engine2ui.peekModelIndex()")).toBe(-1);
    // The next run's summary is taken off the host's stack, so that the answer goes to the old
    // list of conventions beneath it.
    host.screens.pop();
    expect(
      await sentBy(phone, () => host.answer("AmcConventionList", { success: true, amcConventionIndex: 0 })),
    ).toEqual([]);
  });

  test("isn't carried on by the pause that follows a screen", async () => {
    const { host, user, road, otherPatient } = await openPhone();
    await road.start();
    await road.goOn(() => user.view?.treatments?.length);
    // No convention is found for this code, which brings the screen whose answer is tested.
    await user.fill(mutualView, attestation({ AmcCode: "0099999999" }));
    await user.save();
    expect(host.screen?.subject).toBe("SelectAmcConventionAbsenceAction");
    const reply = JSON.stringify({ success: true, action: AmcConventionSelectionAction.RetrySelection });
    // The answer and the new start stand in one script, so the new run begins before any pause
    // after the answer can end. In two scripts the old run could go on in between, and the case
    // would be missed.
    await host.run(`
      WebViewBridge.invokeCallback("${host.screens.pop()?.callbackId}", ${reply});
      MobileUiProvider.singleton.ui2engine.startInvoicing(${JSON.stringify(otherPatient)})`);
    // Exactly one summary: the old run, had it carried on, would have put a screen of its own
    // beside it.
    expect(host.screens.map(({ subject }) => subject)).toEqual([summary]);
  });

  test("shows no summary after a second tap on start", async () => {
    const phone = await openPhone();
    const deliver = await playUntilDue(phone, "Invoice/GetTreatmentEditingContext");
    // The first start still waits for its tables. Once they come, only one of the two starts may
    // show a summary.
    await phone.road.start();
    await deliver();
    expect(phone.host.screens.map(({ subject }) => subject)).toEqual([summary]);
  });

  test("doesn't take the host's other questions with it", async () => {
    const { host, road } = await openPhone();
    const deliver = host.delay("Invoice/GetAmoRateGettingContext");
    // The question is asked first and waits for the rates. The run starts meanwhile, and the
    // question must still get its answer when they arrive.
    const coverages = await host.ask("getSupportedAmoCoverages", [{ regimeCode: "01" }], () =>
      road.start().then(() => deliver()),
    );
    expect(coverages.supportedAmoCoverages).not.toEqual([]);

    const vitale = await host.ask("convertVitale", [cardWith()]);
    const patient = await host.ask("createOrUpdatePatientFromVitale", [null, vitale, today], async () => {
      // The choice of the beneficiary is set aside while the run starts and then put back on top,
      // because host.answer deals with the screen on top.
      const choice = host.screens.splice(-1);
      await road.start();
      host.screens.push(...choice);
      await host.answer("SelectBeneficiary", { success: true, index: 0 });
    });
    expect(patient).toMatchObject({ FirstName: "PIERRE" });
  });
});

describe("an attestation for the patient's file", () => {
  test.each([[undefined], [failure]])("is followed by no view after a cancel (%j)", async (reply) => {
    const phone = await openPhone();
    const { host, user, road } = phone;
    const deliver = host.delay(saveAttestation);
    await road.start();
    await user.fill("PW_EditPrescriptionHeader", header);
    await user.fill(mutualView, attestationForFile("NEW"));
    // The cancel comes first and the reply to the save second. Whether that reply is good or a
    // failure, the end must be the only message.
    expect(await sentBy(phone, () => host.run(cancel).then(() => deliver(reply)))).toEqual([canceled]);
    expect(await host.read("TheWaitPopupManager.isOpen()")).toBe(false);
  });

  test.each([[null], ["FORMER"]])("that isn't saved changes no invoice, with %s on the file", async (former) => {
    const phone = await reachInvoices();
    const { host, user, road } = phone;
    // With a former mutual, the file already holds an attestation, so the failed save must leave
    // that one on the invoice and not an empty one.
    if (former) {
      await changeMutual(phone, attestationForFile(former));
      await road.goOn(() => !host.screen);
    }
    // These three values would show a correction that was applied before the save had succeeded.
    const invoice = "TheInvoiceStepContext.invoices.map((it) => [it.AmcSupport.Id, it.AmcPayingThird, it.TotalAmc])";
    const before = await host.read(invoice);
    const deliver = host.delay(saveAttestation);
    const result = await host.ask("openSelectEditStsActionOnInvoice", [0], async () => {
      await host.answer("SelectEditStsAction", { success: true, action: PhaseAmcAction.CorrectAmcInfos });
      const shown = user.view;
      // Third paying is switched off as well, so a change that leaks into the invoice shows in
      // more than the identifier.
      await user.validate(mutualView, { ...attestationForFile("NEW"), thirdPayingMode: false });
      await deliver(failure);
      await user.press("Ok");
      // After the failure the view comes back with the values it had before, not with those she
      // has just entered.
      expect(user.view).toEqual(shown);
      await host.answer(mutualView, { action: "Back" });
    });
    // False tells the host that the action has changed nothing, and the invoice must bear that
    // out.
    expect([result, await host.read(invoice)]).toEqual([false, before]);
  });

  test("that isn't saved brings a prescription's view again", async () => {
    const { host, user, road } = await openPhone();
    const deliver = host.delay(saveAttestation);
    await road.start();
    await user.fill("PW_EditPrescriptionHeader", header);
    await user.fill(mutualView, attestationForFile("NEW"));
    // The view can come again only after the alert about the failed save has been closed.
    await deliver(failure);
    await user.press("Ok");
    expect(host.screen?.subject).toBe(mutualView);
  });

  // Confirm and goBack have no effect while the save is under way, and the correction is then
  // applied with its new membership. Cancel withdraws it: the invoice keeps the mutual it had, and
  // third paying stays on although the answer switched it off.
  test.each([
    ["confirm", "NEW", true],
    ["goBack", "NEW", true],
    ["cancel", "", false],
  ] as const)("is still being saved when the user presses %s", async (button, membership, thirdPayingMode) => {
    const phone = await reachInvoices();
    const { host, road } = phone;
    const deliver = host.delay(saveAttestation);
    await changeMutual(phone, { ...attestationForFile("NEW"), thirdPayingMode });
    // None of the three buttons may send anything yet, since the correction that is being saved
    // still holds the screen.
    expect(await sentBy(phone, () => host.run(invoicesScreen[button]))).toEqual([]);
    await deliver();
    await road.goOn(() => !host.screen);
    await host.run(confirm);
    // The expected list has one entry, so the confirm must also have stored one invoice and no
    // more.
    expect(host.server.invoices).toMatchObject([
      { AmcPayingThird: true, AmcSupport: { MembershipNumber: membership } },
    ]);
  });
});

describe("the invoices screen", () => {
  test("takes no correction of a secured invoice, on any of its screens", async () => {
    const phone = await reachInvoices();
    const { host, road } = phone;
    const deliver = host.delay("Invoice/SaveInvoices");
    // The acts are opened before the confirm, so that their screen is still there while the
    // invoices are being saved.
    await host.run(invoicesScreen.openActs);
    await host.run(confirm);
    for (const operation of [
      "openSelectEditStsActionOnInvoice",
      "openEditInvoiceItems",
      "openEditAmoPart",
      "openEditAmcPart",
      "openOtherActionsOnAmcPart",
    ]) {
      expect(await host.ask(operation, [0]), operation).toBe(false);
    }
    // The total is changed on the open screen's own model, and then the acts are confirmed. The
    // engine must not take this over, because the invoice has been secured with 17.34.
    await host.run("UiProvider.singleton.engine2ui.peekModel().invoice.TotalAmc = 1");
    await host.answer("EditInvoiceItems", { success: true });
    expect(await host.read("TheInvoiceStepContext.invoices[0].TotalAmc")).toBe(17.34);
    // The save fails at first, and the road then sends it again. One invoice in the end shows that
    // the repeat has stored no second one.
    await deliver(failure);
    expect(await road.goOn()).toBe(saved);
    expect(host.server.invoices).toHaveLength(1);
    expectInvoicesToMatchFse(host);
  });

  test("keeps the acts that are confirmed while one of them is being priced", async () => {
    const { host } = await reachInvoices();
    const deliver = host.delay("STS_Tarification");
    // The pricing of an act begins on this screen, and the acts are confirmed before its reply
    // comes. The result is true only if the confirmed acts are kept.
    const isCopyKept = await host.ask("openEditInvoiceItems", [0], async () => {
      await host.run("MobileUiProvider.singleton.ui2engine.openOtherActionsOnAmcPart(0, () => {})");
      await host.answer("SelectEditStsAction", { success: true, action: PhaseAmcAction.SwitchToHtpAmo });
      await host.answer("AmcConventionList", { success: true, amcConventionIndex: 0 });
      await host.answer("EditInvoiceItems", { success: true });
    });
    // The price arrives when the screen is already closed, and it must not take back the result.
    await deliver();
    expect(isCopyKept).toBe(true);
  });

  test("saves both halves of an invoice whose split the user tried to confirm too early", async () => {
    const phone = await reachInvoices();
    const { host, road } = phone;
    // The invoice of 43.36 exceeds this maximum, so it is split into two of 21.68 each, and the
    // second needs an invoice number from the server.
    await host.run("KelmConfig.dbInvoiceTotalAmountMax = 25");
    const deliver = host.delay("Invoice/LockNextInvoiceCount");
    await changeMutual(phone, attestation({ Mutnum: "75500017", CmuOrAmeType: CmuOrAmeType.AmeB }));
    // The split is unfinished while the number is due. A confirm that went through now would save
    // an invoice before its other half exists.
    expect(await sentBy(phone, () => host.run(confirm))).toEqual([]);
    await deliver();
    await road.goOn(() => !host.screen);
    await host.run(confirm);
    expect(host.subjects().at(-1)).toBe(saved);
    expect(host.server.invoices).toMatchObject([{ TotalAmount: 21.68 }, { TotalAmount: 21.68 }]);
  });

  /** The tables have failed once, so the validation has to ask for them again. */
  async function confirmWithoutTables() {
    const phone = await openPhone();
    const { host, user, road } = phone;
    const tables = "Invoice/GetAmcNormedTablesManager";
    // The first request for the tables is answered with a failure, and the road still reaches the
    // invoices without them.
    await (await playUntilDue(phone, tables))(failure);
    await road.goOn(() => user.isAtInvoices());
    // A new delay is needed, as this one is for the second request, which the confirm brings
    // about.
    const deliver = host.delay(tables);
    await host.run(confirm);
    return { phone, deliver };
  }

  test("stays while its validation waits", async () => {
    const { phone, deliver } = await confirmWithoutTables();
    const { host, road } = phone;
    // The confirm has priority: goBack is ignored while the validation waits, and the run ends as
    // saved once the tables come.
    expect(await sentBy(phone, () => host.run(goBack))).toEqual([]);
    await deliver();
    expect(await road.goOn()).toBe(saved);
    expect(host.subjects()).not.toContain("Invoice/ReplacePrescription");
  });

  test("can be given up while its validation waits", async () => {
    const { phone, deliver } = await confirmWithoutTables();
    const sent = await sentBy(phone, () => phone.host.run(cancel).then(() => deliver()));
    // Unlike goBack, cancel takes effect at once. The tables that arrive afterwards must not carry
    // the validation on to a save.
    expect(sent).toEqual(["Prescription/DeleteItem", canceled]);
  });

  test.each<[string, (phone: Phone) => Promise<unknown>]>([
    [
      "left without a choice",
      ({ host }) => host.ask("openSelectEditStsActionOnInvoice", [0], () => host.answer("SelectEditStsAction", null)),
    ],
    [
      "refused with a reason",
      async ({ host, user }) => {
        await host.run(invoicesScreen.openActs);
        // An amount changed by hand makes the engine refuse the next action with an alert, which
        // the user closes with Ok.
        await host.run("UiProvider.singleton.engine2ui.peekModel().invoice.InvoiceItems[0].TotalAmo = 12.6");
        const result = await host.ask("openEditAmcPart", [0], () => user.press("Ok"));
        await host.answer("EditInvoiceItems", null);
        return result;
      },
    ],
  ])("can be confirmed after an action that was %s", async (_name, act) => {
    const phone = await reachInvoices();
    // Both actions end without a value, not with false. They still have to release the screen, or
    // the confirm that follows would be ignored as it is during a running action.
    expect(await act(phone)).toBeUndefined();
    expect(await sentBy(phone, () => phone.host.run(confirm))).toContain(saved);
  });
});

describe("what the user has corrected at an alert stays stored", () => {
  /** A TLS without other care is refused, and she puts a TLD in its place. */
  async function correctAtAlert(prepare?: (phone: Phone) => void) {
    // Ends just after the corrected prescription has been sent. What comes next, a failure, a step
    // back or the invoices, is up to each test.
    const phone = await reachRefusedConsultation();
    const { user } = phone;
    await user.press("Modifier la prescription");
    // The identifier of the treatment on show is passed along, so the new care replaces the
    // refused one and isn't added as a second treatment.
    await user.fill("PW_EditTreatment", { cares: [user.care("08:00", "TLD")] }, user.view.treatments[0].id);
    // Runs just before the save, so that a meddler installed here can't disturb the way to the
    // alert.
    prepare?.(phone);
    await user.save();
    return phone;
  }

  /** Told of a cancel alone, she would enter it again, and it would be billed twice. */
  async function readThatItIsStored({ host, user }: Phone): Promise<void> {
    expect(host.screen?.request.message).toContain("la prescription reste enregistrée");
    await user.press("Ok");
  }

  // Checks that the server holds one prescription whose first treatment has the corrected act
  // alone, and that the run has ended with no screen left open.
  function expectCorrectionAlone({ host }: Phone, end = saved, act = "TLD"): void {
    const actsOf = ({ Treatments }: Json) => Treatments[0].TreatmentCares.map(({ NgapId }: Json) => NgapId);
    expect([...host.server.prescriptions.values()].map(actsOf)).toEqual([[host.server.ngap(act).Id]]);
    expect([host.subjects().at(-1), host.screens, host.page.errors]).toEqual([end, [], []]);
  }

  test("when the numbering then fails", async () => {
    const phone = await correctAtAlert(({ host }) => {
      // Only the requests for invoice numbers fail. The save of the correction itself goes
      // through, which is the state the test is about.
      host.meddler = async ({ subject }, properReply) => [subject.includes("LockNext") ? failure : await properReply()];
    });
    // This Ok closes the alert about the failure. The one that says the prescription stays stored
    // comes after it.
    await phone.user.press("Ok");
    await readThatItIsStored(phone);
    expectCorrectionAlone(phone);
  });

  test("when she goes back from the invoices", async () => {
    const phone = await correctAtAlert();
    await phone.road.goOn(() => phone.user.isAtInvoices());
    await phone.host.run(goBack);
    await readThatItIsStored(phone);
    expectCorrectionAlone(phone);
  });

  test("and the invoices that were on show by then are never saved", async () => {
    const phone = await reachInvoices();
    const { host, user, road } = phone;
    const ame = { Mutnum: "75500017", CmuOrAmeType: CmuOrAmeType.AmeB };
    // This code leads to an alert from which she can change the prescription while the invoices
    // are on show. They were built from the former acts and are out of date from then on.
    await changeMutual(phone, attestation({ ...ame, AmcCode: "?" }));
    await user.press("Modifier la prescription");
    await user.fill("PW_EditTreatment", { cares: [user.care("08:00", "IM")] }, user.view.treatments[0].id);
    await user.save();
    await changeMutual(phone, attestation(ame));
    await road.goOn(() => !host.screen);
    // The correction has been stored, but the screen still holds the old invoices, so this confirm
    // must end the run without saving them.
    await host.run(confirm);
    expect(host.server.invoices).toEqual([]);
    expect(host.screen?.request.message).toContain("Ne la saisissez pas à nouveau");
    await user.press("Ok");
    // The run ends as canceled, and yet the prescription remains, with the IM that she put in at
    // the alert.
    expectCorrectionAlone(phone, canceled, "IM");
  });

  test("and is invoiced when she goes on", async () => {
    const { host, user, road } = await correctAtAlert();
    await road.goOn(() => user.isAtInvoices());
    await host.run(confirm);
    // The empty object accepts any second item, but the list must have exactly two, so the refused
    // act may not be there beside the TLD as a third.
    expect([host.subjects().at(-1), host.server.invoices]).toMatchObject([
      saved,
      [{ InvoiceItems: [{ AllowanceCode: "TLD" }, {}] }],
    ]);
  });
});
