/*
 * Plays whole runs against a practice whose server replies and message boxes are driven by hand: a
 * prescription is entered, saved, invoiced, and the run ends, aborts or returns to the entry. Most
 * tests start from entered(), call save(), answer the pending requests in the order in which the
 * run sends them, press the buttons of the boxes, and then compare the list of actions sent with
 * what the wizard and its callbacks were told. The stages that would need real rules or a real AMC
 * phase are replaced by spies on the engine's prototypes.
 */
import { afterEach, describe, expect, test, vi } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { PhaseAmcApplyResult } from "../../codes/amcPhase/PhaseAmcApplyResult.js";
import { AmoPhaseStep } from "../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult as Result } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { ePrescriptionEditingMode } from "../../codes/prescriptions/ePrescriptionEditingMode.js";
import { InvoiceStepMode as Mode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { last } from "../../foundation/lists/elements.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { ResultStatus } from "../../foundation/requests/ResultStatus.js";
import { InvoicablePrescriptionSummaryInfo } from "../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { TreatmentCareAgreement } from "../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { aCare, aPrescription, aTreatment, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import { CdcSvRuleCreateNewPrescriptionException } from "../../records/ruleFailures/ruleFailureKinds.js";
import { engine, globals } from "../../shared.js";
import { aRunContext, openWizardPractice, ScreenlessWizard, savedAs } from "../stack/run.fixture.js";
import { InvoicingEntryJumper } from "../steps/invoices/InvoicingEntryJumper.js";
import type { InvoicingEntryModel } from "../steps/invoices/InvoicingEntryModel.js";
import { announceSaving } from "./announceSaving.js";
import { routeSaveOrSecure } from "./endOfEntry.js";
import { deleteTreatments } from "./prescriptionDeletion.js";
import { saveInvoicesWithRetry } from "./secureAndSaveInvoices.js";

// The spies sit on prototypes that the tests share, so one left in place would change the runs of
// the tests after it.
afterEach(() => vi.restoreAllMocks());

/**
 * Sets up a run that stands at the entry of one prescription with a single act, AMI 4 at 08:00.
 * Nothing has been sent to save it yet. The invoices are built beforehand, so that a test can hand
 * them over as the server's reply.
 */
async function entered(mode = Mode.InvoicingNewPrescription) {
  const practice = openWizardPractice();
  const prescription = await practice.prescribe({ "08:00": ["AMI 4"] });
  const invoices = await practice.buildInvoices(prescription);
  const [wizard, context, backToEntry, onAbort] = [
    new ScreenlessWizard(),
    aRunContext(mode, prescription),
    vi.fn(),
    vi.fn(),
  ];
  wizard._invoiceStepContext = context;
  wizard._initTerminateCallBack(onAbort);
  context.treatmentEditingContext = practice.editingContext;
  // Waits until the validation has settled, since the request or the box that a test looks for
  // next only appears after it.
  const save = () => {
    routeSaveOrSecure(context, wizard, backToEntry);
    return settled();
  };
  // Holds for one return in the whole test, as the callback's calls are counted from the start.
  // The wizard must take moves again and the wait popup must be closed, or the user would be stuck
  // at the entry.
  const expectBackAtEntry = () => {
    expect(backToEntry).toHaveBeenCalledExactlyOnceWith(false);
    expect([wizard.acceptsMoves(), globals.TheWaitPopupManager.isOpen()]).toEqual([true, false]);
  };
  /** Goes as far as the AMO phase, which ends as it is told. */
  const endRulesWith = async (result: Result, failure: CdcSvRuleException | null = null, afterSave?: () => void) => {
    // Only the first pass through the rules is faked. After a restart, a second pass would run the
    // real method.
    vi.spyOn(engine.InvoiceContext.prototype, "applyCdcSvRules").mockImplementationOnce((done) =>
      done(AmoPhaseStep.Start, result, failure),
    );
    await save();
    practice.answerSave();
    afterSave?.();
    practice.request("GetInvoicesContext").reply(invoices);
  };
  return { ...practice, prescription, wizard, context, backToEntry, onAbort, save, expectBackAtEntry, endRulesWith };
}

describe("saving the prescription", () => {
  // Validates twice at once, again while the request is pending, and once more after the run has
  // ended: four attempts, one SavePrescription. The answer lists P0 as well, and the
  // createdPrescription mark is what makes P1 the run's prescription.
  test("a second validation sends nothing, and the run ends with the server's identifier", async () => {
    const { save, answerSave, actions, wizard, context, backToEntry } = await entered(Mode.CreatingPrescription);
    await Promise.all([save(), save()]);
    await save();
    // The patient's other prescriptions come along.
    answerSave({ Prescriptions: [{ Id: "P0" }, { Id: "P1", createdPrescription: true }] });
    await save();
    expect([actions(), context.currentTreatment.Id]).toEqual([["SavePrescription"], "P1"]);
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(true, expect.objectContaining({ Id: "P1" }), undefined);
    expect(backToEntry).not.toHaveBeenCalled();
  });

  // The refusal in consultation gives a notice without calling back, so the single false that is
  // expected at the end comes from the second attempt, which lacks its prescription date.
  test("a consulted prescription isn't saved, nor an invalid one", async () => {
    const { save, actions, notices, context, host, expectBackAtEntry } = await entered(Mode.ConsultingPrescription);
    await save();
    expect(notices).toEqual(["info: Prescription en consultation.<br />Enregistrement impossible."]);
    context.invoiceStepMode = Mode.InvoicingNewPrescription;
    context.currentTreatment.PrescriptionDate = null;
    await save();
    host.press("Ok");
    expect(actions()).toEqual([]);
    expectBackAtEntry();
  });

  test("the answer to a question of the validation brings the save", async () => {
    const { save, host, actions, backToEntry } = await entered();
    // Reports twice through the same function, first with a question and then, from the answer's
    // handler, with success. The second report has to get past a guard that lets one through;
    // otherwise the answer would be lost and nothing saved.
    vi.spyOn(engine.PrescriptionInputsValidator.prototype, "validatePrescription").mockImplementation((_, report) => {
      const onAnswer = () => report(new engine.InputsValidationResult(true));
      const { MessageBoxButtons, MessageBoxIcon } = engine;
      report(
        new engine.InputsValidationResult("", "?", "?", MessageBoxButtons.YesNo, MessageBoxIcon.Question, onAnswer),
      );
    });
    await save();
    host.press("Oui");
    // The question itself is not a success, yet it must not send the user back to the entry as a
    // refusal does.
    expect([actions(), backToEntry.mock.calls]).toEqual([["SavePrescription"], []]);
  });

  test("an absence of the patient is told first", async () => {
    const { save, host, actions, context, backToEntry } = await entered(Mode.CreatingPrescription);
    // Months count from zero: this is 20 February 2021. The absence has no end.
    const absence = Object.assign(new engine.Absence(), { StartDateTime: new Date(2021, 1, 20) });
    Object.assign(context.currentTreatment.Patient ?? {}, { Absences: [absence] });
    await save();
    host.press("Modifier la prescription");
    expect([actions(), backToEntry.mock.calls]).toEqual([[], [[false]]]);
    // Going back leaves the run usable: the same question comes again, and this time the other
    // button lets validation and save proceed.
    await save();
    host.press("Enregistrer quand même");
    await settled();
    expect(actions()).toEqual(["SavePrescription"]);
  });

  // An error appears under the save's own title, while an interruption message brings its title
  // from the server.
  test.each([
    [{ Status: ResultStatus.Error, Error: "Panne" }, "Erreur lors de l'enregistrement de la prescription"],
    [{ Status: ResultStatus.InterruptionMessage, Message: "Panne", Title: "Serveur" }, "Serveur"],
  ])("a refusal is shown, and the entry returns: %j", async (reply, title) => {
    const { save, request, alert, host, expectBackAtEntry } = await entered();
    await save();
    request().reply(reply);
    expect(alert()).toMatchObject({ title, message: expect.stringContaining("Panne") });
    host.press("Ok");
    expectBackAtEntry();
  });

  test("what the server stored is replaced even after an answer that had to be refused", async () => {
    const { save, answerSave, alert, host, actions, expectBackAtEntry } = await entered();
    await save();
    // Two prescriptions come back where one was sent. The answer is refused, but the server has
    // stored something, so the next attempt must replace it; a plain save would store the care a
    // second time.
    answerSave(savedAs("P1", "P2"));
    expect(alert().message).toContain("du Serveur (2) est différent du nombre de prescriptions Local (1)");
    host.press("Ok");
    expectBackAtEntry();
    await save();
    expect(actions()).toEqual(["SavePrescription", "ReplacePrescription"]);
  });

  // After a failed request nobody knows whether the copy was stored. The next attempt therefore
  // asks for the summaries first and sends no second save when they show that the original has
  // already lost its later visits.
  test("on a web page, a copy whose reply was lost is stored where the original only keeps what comes before it", async () => {
    const { context, config, save, request, host, alert, notices, actions, wizard } = await entered(
      Mode.CreatingPrescription,
    );
    config.isInHtml = true;
    context.currentTreatment.initForEditingMode(ePrescriptionEditingMode.DuplicatePrescription);
    // The copy takes over the visits from 10 March at 14:00.
    const rdvsTransferStartDateTime = new Date(2021, 2, 10, 14);
    Object.assign(context.currentTreatment, { rdvsTransferStartDateTime, hasRdvsToTransfer: true });
    await save();
    request().fail(500);
    host.press("Ok");
    await Promise.all([save(), save()]);
    // The original's last visit is on 10 March at 08:00, before the transfer at 14:00. What
    // follows has thus moved to the copy, which proves that it was stored.
    const InvoicableRdvPeriodInfo = {
      RdvCount: 1,
      PeriodBegin: "2021-03-10T08:00:00",
      PeriodEnd: "2021-03-10T08:00:00",
    };
    request().reply({ Data: [{ InvoicableRdvPeriodInfo }] });
    expect(alert().title).toBe("Prescription déjà enregistrée");
    host.press("Ok");
    expect([actions(), notices]).toEqual([["SavePrescription", "GetInvoicablePrescriptionSummaryInfos"], []]);
    // The run ends as a success but without a prescription to hand over, since the reply that
    // would have described it was lost. No notice of planned visits is given either.
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(true, undefined, undefined);
  });

  test("a copy that starts after the original's last visit is stored again: the original can't tell", async () => {
    const { context, save, request, host, actions } = await entered(Mode.CreatingPrescription);
    context.currentTreatment.initForEditingMode(ePrescriptionEditingMode.DuplicatePrescription);
    // With no visits to take over, the original looks the same whether or not the copy was stored,
    // so asking for it would settle nothing and the save is sent again.
    context.currentTreatment.hasRdvsToTransfer = false;
    await save();
    request().fail(500);
    host.press("Ok");
    await save();
    expect(actions()).toEqual(["SavePrescription", "SavePrescription"]);
  });

  test("with other prescriptions to invoice, the entry step comes, and only the new one is the run's", async () => {
    const { save, answerSave, wizard, context } = await entered();
    // The support is already stored under S, and the answer brings the same one with the stamp v2.
    // The prescription in the run must take over that stamp.
    Object.assign(context.currentTreatment.AmoSupport ?? {}, stored("S"));
    const created = { Id: "P1", createdPrescription: true, AmoSupport: { Id: "S", TimeStampDatas: "v2" } };
    await save();
    answerSave({ RdvCount: 2, PrescriptionIds: ["P0", "P1"], Prescriptions: [{ Id: "P0" }, created] });
    expect([wizard.steps, wizard.acceptsMoves()]).toEqual([[350], true]);
    // P0 came along in the answer but was not created here, so it must stay out of the list of
    // what this run has stored.
    expect(context.serverPrescriptions?.map(({ Id }) => Id)).toEqual(["P1"]);
    expect(context.currentTreatment.AmoSupport?.TimeStampDatas).toBe("v2");
  });
});

describe("invoicing", () => {
  // The save has succeeded here and the request for the invoices fails, yet the user lands at the
  // entry just as after a failed save.
  test("a failed creation returns to the entry", async () => {
    const { save, answerSave, request, alert, host, expectBackAtEntry } = await entered();
    await save();
    answerSave();
    request("GetInvoicesContext").fail(500);
    expect(alert().title).toBe("Erreur lors de la création des factures");
    host.press("Ok");
    expectBackAtEntry();
  });

  // An empty list is an answer, not a failure: the run aborts instead of going back to the entry.
  test("without any invoice the server's reason is shown, and the run aborts", async () => {
    const { save, answerSave, request, alert, host, onAbort } = await entered();
    await save();
    answerSave();
    request().reply({ Context: { invoices: [], invoicesGettingResult: { Message: "Rien." } } });
    expect(alert().message).toContain("Rien.<br /><br />La facturation est interrompue.");
    host.press("Ok");
    expect(onAbort).toHaveBeenCalledExactlyOnceWith(false);
  });

  // The rules have produced P2 beside P1. Both are asked for in the second request, but the list
  // of what the run has stored keeps its single entry.
  test("a restart takes in a new prescription, which a cancel would not delete", async () => {
    const { endRulesWith, request, context } = await entered();
    await endRulesWith(
      Result.Restart,
      Object.assign(new CdcSvRuleCreateNewPrescriptionException(), { newPrescriptionId: "P2" }),
    );
    expect(request().params._invoicingPrescriptionSummaryInfo).toMatchObject({ PrescriptionIds: ["P1", "P2"] });
    expect(context.serverPrescriptions).toHaveLength(1);
  });

  // The care ends on 5 March and today is 15 April. A limit of 5 March covers the whole period, so
  // after the correction it moves to the end of today and cannot cut off corrected care. A limit
  // of 4 March left out a day on purpose, so it stays at the end of 4 March.
  test.each([
    [5, new Date(2021, 3, 15, 23, 59, 59, 999)],
    [4, new Date(2021, 2, 4, 23, 59, 59, 999)],
  ])("a correction of care until 05/03 is invoiced, after a limit of 0%i/03 until %s", async (day, limit) => {
    const { wizard, config, request, host, buildInvoices, prescription } = await entered(
      Mode.InvoicingExistingPrescription,
    );
    config.dateNow = new Date(2021, 3, 15);
    const correction = Object.assign(new CdcSvRuleException(), { newPrescriptionId: "copy" });
    vi.spyOn(engine.InvoiceContext.prototype, "applyCdcSvRules").mockImplementationOnce((done) =>
      done(AmoPhaseStep.Start, Result.Restart, correction),
    );
    const days = { PeriodBegin: new Date(2021, 2, 1, 8), PeriodEnd: new Date(2021, 2, 5, 8) };
    const InvoicableRdvPeriodInfo = { RdvCount: 5, PrescriptionIds: ["P1"], ...days };
    const entry = new InvoicingEntryJumper();
    entry.initPatient(null, buildWithProperties({ InvoicableRdvPeriodInfo }, InvoicablePrescriptionSummaryInfo));
    wizard.pushJumper(entry);
    const { model } = last(wizard.shown);
    const next = () => entry.validateUiInput(model as InvoicingEntryModel, last(wizard.shown).next);
    Object.assign(model, { invoicingLimitDate: new Date(2021, 2, day) });
    const query = () => request("GetInvoicesContext").params._invoicingPrescriptionSummaryInfo;
    // The request carries its dates as text, hence the conversion before comparing.
    const corrected = { PrescriptionIds: ["P1", "copy"], LimitDateTime: limit.toISOString() };

    // The first request names P1 alone; the rules then restart with the copy, and the second
    // request names both.
    next();
    expect(query()).toMatchObject({ PrescriptionIds: ["P1"] });
    request().reply(await buildInvoices(prescription));
    expect(query()).toMatchObject(corrected);
    // Whatever leads her back to the step, which still shows what there was at first.
    request().fail(500);
    host.press("Ok");
    next();
    expect(query()).toMatchObject(corrected);
  });

  // The correction of P0 is remembered during the run. When a later save's answer no longer lists
  // P0 as invoicable, that memory must not bring it back into the request.
  test("another prescription that was corrected so that none of it is due yet isn't invoiced with a new entry", async () => {
    const { save, answerSave, wizard, request, host, buildInvoices, prescription } = await entered();
    const correction = Object.assign(new CdcSvRuleException(), { newPrescriptionId: "P0" });
    vi.spyOn(engine.InvoiceContext.prototype, "applyCdcSvRules").mockImplementationOnce((done) =>
      done(AmoPhaseStep.Start, Result.Restart, correction),
    );
    const query = () => request("GetInvoicesContext").params._invoicingPrescriptionSummaryInfo;
    await save();
    answerSave({ ...savedAs("P1"), PrescriptionIds: ["P0", "P1"] });
    // The answer lists P0 beside P1, so the entry step comes between the save and the invoicing
    // and has to be passed first.
    const { jumper, model, next } = last(wizard.shown);
    jumper.validateUiInput(model, next);
    request().reply(await buildInvoices(prescription));
    expect(query()).toMatchObject({ PrescriptionIds: ["P0", "P1"] });
    request().fail(500);
    host.press("Ok");
    // Back at the entry.
    await save();
    answerSave();
    expect(query()).toMatchObject({ PrescriptionIds: ["P1"] });
  });

  const broken = new CdcSvRuleException(null, null, "R5", "Faux.");
  // A stop shows nothing even with a failure at hand, and so does a cancellation without one. A
  // cancellation with a failure gets a box, and so does an exception, whose text names the rule
  // R5. In the four cases the run aborts once and the saved prescription stays.
  test.each([
    [Result.Stopped, broken, eCndaMode.Disabled, null],
    [Result.Cancelled, null, eCndaMode.Disabled, null],
    [Result.Cancelled, broken, eCndaMode.Disabled, "La facturation a été annulée"],
    [Result.Exception, broken, eCndaMode.Enabled, "SESAM-Vitale n° R5 :<br /><br />Faux."],
  ])("the rules' result %s aborts and deletes nothing (%#)", async (result, failure, cndaMode, text) => {
    const { endRulesWith, config, alerts, host, onAbort, actions } = await entered();
    config.cndaMode = cndaMode;
    await endRulesWith(result, failure);
    expect(alerts().map(({ message }) => message)).toEqual(text ? [expect.stringContaining(text)] : []);
    if (text) host.press("Ok");
    expect([onAbort.mock.calls, actions()]).toEqual([[[false]], ["SavePrescription", "GetInvoicesContext"]]);
  });

  // Once P1 is deleted, nothing is left on the server to replace. The next attempt must therefore
  // be a plain save, not a replacement.
  test("a prescription that must be corrected is deleted, and then saved anew", async () => {
    const { endRulesWith, request, save, expectBackAtEntry } = await entered();
    await endRulesWith(Result.Cancelled, Object.assign(new CdcSvRuleException(), { needPrescriptionEdition: true }));
    expect(request("DeleteItem").params).toEqual({ id: "P1" });
    request().reply({});
    expectBackAtEntry();
    await save();
    expect(request().url).toBe("Invoice/SavePrescription");
  });

  test("one that an inner run has corrected meanwhile stays stored, and the invoicing ends", async () => {
    const { endRulesWith, context, actions, alert, host, onAbort, backToEntry } = await entered();
    const failure = Object.assign(new CdcSvRuleException(), { needPrescriptionEdition: true });
    // Set between the answer to the save and the reply with the invoices. The failure is the same
    // as in the preceding test, but deleting P1 now would undo what the inner run has changed.
    await endRulesWith(Result.Cancelled, failure, () => (context.isPrescriptionOutdated = true));
    expect(actions()).not.toContain("DeleteItem");
    expect(alert().title).toBe("Facturation annulée");
    host.press("Ok");
    expect([onAbort.mock.calls, backToEntry.mock.calls]).toEqual([[[false]], []]);
  });

  test("in a web page, the entry that she goes back to doesn't replace what an inner run has corrected", async () => {
    const { save, answerSave, request, alert, host, actions, wizard, prescribe, editingContext } = await entered();
    await save();
    answerSave();
    request("GetInvoicesContext").reply({ Status: ResultStatus.Error, Error: "Panne" });
    // The inner run starts while the outer run's error box is still open. It shares the editing
    // context and names P1 as its original, which ties its save to the prescription of the outer
    // run.
    const inner = aRunContext(Mode.CreatingPrescription, await prescribe({ "08:00": ["AMI 2"] }));
    inner.treatmentEditingContext = editingContext;
    inner.currentTreatment.originalPrescriptionId = "P1";
    routeSaveOrSecure(inner, Object.assign(new ScreenlessWizard(), { _invoiceStepContext: inner }), vi.fn());
    await settled();
    answerSave();
    host.press("Ok");
    await save();
    // The second SavePrescription is the inner run's. The outer run's new attempt sends nothing
    // and ends the run as unsuccessful, since its entry is older than what is now stored.
    expect(actions()).toEqual(["SavePrescription", "GetInvoicesContext", "SavePrescription"]);
    expect(alert().title).toBe("Facturation interrompue");
    host.press("Ok");
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(false, undefined, undefined);
  });

  test("a stage that throws is reported, and the entry returns", async () => {
    const { endRulesWith, alert, host, expectBackAtEntry } = await entered();
    // Numbering follows the rules, so this breaks a stage in the middle of the invoicing. The
    // error must end in a box and not leave the wizard locked behind the wait popup.
    vi.spyOn(engine.InvoiceContext.prototype, "applyInvoiceNumber").mockImplementation(() => {
      throw new Error("Imprévu");
    });
    await endRulesWith(Result.Success);
    expect(alert().message).toContain("Imprévu");
    host.press("Ok");
    expectBackAtEntry();
  });

  test("without an act left, the acts are archived at once", async () => {
    const { endRulesWith, request, wizard } = await entered();
    // With nothing left to invoice, no screen is shown between the rules and the request that
    // saves.
    vi.spyOn(engine.InvoiceContext.prototype, "getInvoicableItemsInvoices").mockReturnValue([]);
    await endRulesWith(Result.Success);
    request("SaveInvoices").reply({ Item: [] });
    expect(wizard.terminate).toHaveBeenCalledExactlyOnceWith(true, undefined, undefined);
  });

  // Success goes to the screen for mass invoicing, a failure to the ordinary one, where the
  // invoices can be looked at. An abort opens no screen and returns to the entry after its box.
  test.each([
    [PhaseAmcApplyResult.Success, ["MassInvoiceStepShowInvoices"]],
    [PhaseAmcApplyResult.Failed, ["InvoiceStepShowInvoices"]],
    [PhaseAmcApplyResult.InvoicingAborted, []],
  ])("in mass invoicing, the AMC phase's result %s leads to %j", async (result, steps) => {
    const { endRulesWith, request, wizard, context, host, expectBackAtEntry } = await entered();
    // The fourth argument is the phase's callback, which gets the result straight away.
    vi.spyOn(engine.PhaseAmcManager.prototype, "applyPhaseAmc").mockImplementation((...args) => args[3](result));
    context.isInMassInvoicingMode = true;
    await endRulesWith(Result.Success);
    request("LockNextInvoiceCount").reply({ Data: 41 });
    expect(wizard._jumpers.map((jumper) => jumper.constructor.name)).toEqual(steps);
    if (steps.length) return;
    host.press("Ok");
    expectBackAtEntry();
  });

  test("a save that was accepted is only checked again, and giving up doesn't invite a second invoicing", async () => {
    const { prescription, invoice, wizard, request, host, alert, actions } = await entered();
    const built = await invoice(prescription);
    built.invoice.InvoiceNumber = 41;
    saveInvoicesWithRetry(wizard, built.context);
    // The save is accepted here, so each failure that follows concerns the check. "Recommencer"
    // repeats the check and not the save, which could store the invoices twice.
    request().reply({});
    for (const answer of ["Recommencer", "Annuler"]) {
      request().fail(500);
      host.press("Ok");
      host.press(answer);
    }
    expect(actions()).toEqual(["SaveInvoices", "AssertInvoicesExistence", "AssertInvoicesExistence"]);
    expect(alert().title).toBe("Enregistrement non vérifié");
    expect(alert().message).not.toContain("refacturer");
  });

  // A request that fails leaves open whether the invoices were stored, so the message adds how to
  // find out. A reply with an error status says that they weren't, and the hint would mislead.
  test.each([true, false])("a web page tells how to see whether a lost save was stored (lost: %s)", async (isLost) => {
    const { prescription, invoice, wizard, request, host, alert, config } = await entered();
    config.isInHtml = true;
    saveInvoicesWithRetry(wizard, (await invoice(prescription)).context);
    if (isLost) request().fail(500);
    else request().reply({ Status: ResultStatus.Error });
    host.press("Ok");
    // There a box brings the wait popup back before it answers.
    await vi.waitFor(() => host.press("Annuler"));
    const { message } = alert();
    expect(message).toContain("Vous pouvez tenter de refacturer.");
    expect(message.includes("Si la facturation ne propose plus ces actes, ils ont été facturés")).toBe(isLost);
  });
});

// The first deletion fails, and the treatment must still be there. After "Oui" the request is sent
// again; its success empties the list and calls back with true, once in all.
test("treatments are only emptied once the saved prescription is deleted", async () => {
  const { context, request, host } = await entered();
  const done = vi.fn();
  context.serverPrescriptions = [aPrescription(stored("P1"))];
  deleteTreatments(context, done);
  request().fail(500);
  host.press("Ok");
  expect(context.currentTreatment.Treatments).toHaveLength(1);
  host.press("Oui");
  request().reply({});
  expect([done.mock.calls, context.currentTreatment.Treatments.length]).toEqual([[[true]], 0]);
});

// The columns are the prescription's values, the answer on each agreement, and the expected
// numbers of printings and boxes. One unsent request prints; an answer still null or two separate
// requests do neither; a missing prescriber brings the box instead of the printing.
test.each([
  [{ PrescriberId: "D" }, [false], 1, 0],
  [{ PrescriberId: "D" }, [null], 0, 0],
  [{ PrescriberId: "D" }, [false, false], 0, 0],
  [{ PrescriberId: null }, [false], 0, 1],
])("a web page announces the save, and prints one complete unsent request: %j %j", (values, sent, prints, boxes) => {
  const { notices, alerts, host } = openWizardPractice();
  // Calls the first of the two callbacks at once, as if the printing options had been closed, so
  // that the end of the announcement can be counted.
  const showAskPrintEntPreOptions = vi.fn((...args) => args[2]());
  vi.stubGlobal("kelm", { printing: { PrintHelper: { showAskPrintEntPreOptions } } });
  // Each agreement gets its own identifier, A0 and then A1; with the same one, two acts would
  // count as a single request.
  const TreatmentCares = sent.map((agreementSent, index) => {
    const agreement = Object.assign(new TreatmentCareAgreement(), { Id: `A${index}`, agreementSent });
    return aCare({ AgreementRequired: true, TreatmentCareAgreement: agreement });
  });
  const prescription = aPrescription({ ...values, Id: "P1", Treatments: [aTreatment({ TreatmentCares })] });
  // The list is of what can be invoiced, which the saved one may not be yet.
  const days = {
    PrescriptionIds: ["P0"],
    RdvCount: 3,
    PeriodBegin: new Date(2021, 2, 1),
    PeriodEnd: new Date(2021, 2, 3),
  };
  const done = vi.fn();
  announceSaving(
    aRunContext(Mode.CreatingPrescription, prescription),
    Object.assign(new engine.InvoicableRdvPeriodInfo(), days),
    done,
  );
  if (boxes) host.press("Ok");
  // The period lists P0, so this shows that the prescription's own identifier is preferred.
  for (const [id] of showAskPrintEntPreOptions.mock.calls) expect(id).toBe("P1");
  expect(notices).toEqual([
    "info: Prescription enregistrée : 3 rendez-vous ont été créés sur la période du 01/03/2021 au 03/03/2021.",
  ]);
  // Whether it prints, shows a box or does neither, the announcement calls back exactly once.
  expect([showAskPrintEntPreOptions.mock.calls.length, alerts().length, done.mock.calls.length]).toEqual([
    prints,
    boxes,
    1,
  ]);
});
