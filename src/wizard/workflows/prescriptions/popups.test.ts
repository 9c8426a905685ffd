/*
 * Tests the prescription popups from the user's side: duplicating, stopping and planning.
 * openWorkflows supplies a fake server, a host whose buttons can be pressed and the list of open
 * popups. A test starts a workflow, answers its summary request, acts on the entry popup and then
 * checks the requests sent, the callbacks and what stays open. Replies are given by hand, so their
 * order in a test is the order of the workflow, and the moments between request and reply can be
 * checked too.
 */
import { describe, expect, test, vi } from "vitest";
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { closeNothing } from "../../../foundation/messages/clickHandlers.js";
import { UiElementType } from "../../../foundation/messages/UiElementType.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { aPrescription, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { TreatmentIntervalConfig } from "../../../records/prescriptions/treatments/TreatmentIntervalConfig.js";
import { globals } from "../../../shared.js";
import { openWorkflows, remainingSummary } from "../workflows.fixture.js";
import { getPrescriptionToDuplicate } from "./duplicating.js";
import { openPlanificationWindow } from "./planningWindow.js";
import { stopPatientPrescriptions, stopPrescription } from "./stopping.js";

describe("duplicating", () => {
  // Starts a duplication and answers its first request, so that each test begins at the popup or
  // message that follows from the summaries.
  function duplicate(...summaries: object[]) {
    const workflows = openWorkflows();
    const callback = vi.fn();
    getPrescriptionToDuplicate("p1", callback);
    workflows.replySummaries(...summaries);
    return { ...workflows, callback };
  }

  test("loads the copy that takes over what isn't invoiced", () => {
    const { server, request, host, alert, popups, callback } = duplicate(remainingSummary);
    // The first request only asks what remains to invoice. The copy itself is requested after the
    // user confirms.
    expect(server.sent[0]?.params).toEqual({
      _invoicingSummaryInfo: { PrescriptionIds: ["p1"], QueryReason: PrescriptionQueryReason.Duplicate },
    });
    expect(alert()).toMatchObject({ url: "Prescription/PrescriptionDuplicateEntry", buttonsText: ["Ok", "Annuler"] });
    host.press("Ok");
    // The proposed start is the first remaining appointment of the fixture, 10 March at 8, and it
    // is sent unless the user changes it.
    const start = day("10/03/2021", 8);
    expect(request().params).toEqual({
      _gettingInfo: { EditingMode: 4, PrescriptionId: "p1", RdvTransferStartDate: start.toISOString() },
    });
    request().reply({ Data: { Id: "copy" } });
    const prescriptionToDuplicate = {
      Id: "copy",
      originalPrescriptionId: "p1",
      rdvsTransferStartDateTime: start,
      hasRdvsToTransfer: true,
    };
    // The caller gets the original's id next to the loaded copy, and the copy carries the transfer
    // date as well. The popup is gone by then.
    expect(callback.mock.calls).toMatchObject([[true, { originalPrescriptionId: "p1", prescriptionToDuplicate }]]);
    expect(popups.contexts).toEqual([]);
  });

  test("may start after all that remains", () => {
    const { host, request, popups, callback } = duplicate(remainingSummary);
    // Writes to the model as the page's date field would. From 13 March on no appointment is left,
    // so the copy loads but has nothing to transfer.
    Object.assign(popups.contexts[0]?.model ?? {}, { rdvsTransferStartDateTime: day("13/03/2021") });
    host.press("Ok");
    request().reply({ Data: { Id: "p1" } });
    expect(callback.mock.calls).toMatchObject([[true, { prescriptionToDuplicate: { hasRdvsToTransfer: false } }]]);
  });

  test("starts at the first appointment that remains, also where none can be invoiced yet", () => {
    // The same period is given under another name, without the invoicable one, and must still
    // yield 10 March at 8 as the start.
    const { host, request } = duplicate({ InvoicableNotDoneRdvPeriodInfo: remainingSummary.InvoicableRdvPeriodInfo });
    host.press("Ok");
    expect(request().params._gettingInfo).toMatchObject({
      PrescriptionId: "p1",
      RdvTransferStartDate: day("10/03/2021", 8).toISOString(),
    });
  });

  // An undefined title stands for the entry popup itself, which has none; the other rows end in a
  // message before any entry opens. Each way out must call back exactly once with false and null,
  // or the caller would keep waiting.
  test.each([
    ["the user cancels", [remainingSummary], "Annuler", undefined],
    ["all is invoiced", [{ InvoicedRdvPeriodInfo: { RdvCount: 2 } }], "Ok", "Prescription archivée"],
    ["there is no summary", [], "Ok", "Prescription archivée"],
    ["there are two summaries", [remainingSummary, remainingSummary], "Ok", expect.stringContaining("Erreur")],
  ])("fails when %s", (_, summaries, button, title) => {
    const { host, alert, popups, callback } = duplicate(...summaries);
    expect(alert().title).toEqual(title);
    host.press(button);
    expect(callback.mock.calls).toEqual([[false, null]]);
    expect(popups.contexts).toEqual([]);
  });

  // On a phone a failed load ends the workflow, so the caller hears false. A web page keeps its
  // entry open for another try, so the caller hears nothing yet.
  test.each([
    ["ends on a phone", false, [[false, null]], 0],
    ["leaves the popup of a web page open", true, [], 1],
  ])("a failed load %s", (_, isInHtml, calls, openPopups) => {
    const { host, request, config, popups, callback } = duplicate(remainingSummary);
    config.isInHtml = isInHtml;
    host.press("Ok");
    request().reply({ Status: ResultStatus.Message, Message: "Impossible" });
    // The first Ok confirmed the entry; this one dismisses the server's message, and only then is
    // it decided whether the popup closes.
    host.press("Ok");
    expect(callback.mock.calls).toEqual(calls);
    expect(popups.contexts).toHaveLength(openPopups);
  });
});

describe("stopping", () => {
  test("a prescription deletes its appointments, and tells so while the message still shows", () => {
    const { request, replySummaries, host, alert, popups } = openWorkflows();
    const onStopped = vi.fn();
    stopPrescription("p1", onStopped, day("11/03/2021"));
    // Unlike duplicating, stopping also asks for invoiced appointments. The forced date isn't part
    // of this query; it comes back as the stop date in the last request.
    expect(request().params).toEqual({
      _invoicingSummaryInfo: {
        PrescriptionIds: ["p1"],
        IncludeInvoicedRdvs: true,
        QueryReason: PrescriptionQueryReason.Stop,
      },
    });
    replySummaries(remainingSummary);
    // A single prescription needs this extra request before its entry opens. Stopping for a
    // patient skips it.
    expect(request()).toMatchObject({
      url: "Prescription/GetPrescriptionToStopInfo",
      params: { _prescriptionId: "p1" },
    });
    request().reply({ Data: { Prescription: { Id: "p1" } } });
    expect(alert()).toMatchObject({ url: "Prescription/PrescriptionStopEntry", buttonsText: ["Ok", "Annuler"] });
    host.press("Ok");
    expect(request().params).toEqual({
      _summaryInfo: { PrescriptionIds: ["p1"], StopDateTime: day("11/03/2021").toISOString() },
    });
    request().reply({ RdvsIds: ["r1"], Message: "1 rendez-vous supprimé" });
    // The callback has run before the user answers the message, while one popup is still open.
    // Closing waits for the Ok.
    expect(onStopped.mock.calls).toEqual([[PrescriptionQueryReason.Stop, ["r1"]]]);
    expect(popups.contexts).toHaveLength(1);
    host.press("Ok");
    expect(popups.contexts).toEqual([]);
  });

  test("is sent once, also by Enter under the wait popup and by the clicks that go on while the popup closes", () => {
    const { request, server, replySummaries, popups } = openWorkflows();
    stopPatientPrescriptions(aPatient({ Id: "a" }), vi.fn());
    replySummaries(remainingSummary);
    // Keeps hold of the popup, because it leaves the list once the stop succeeds and its handler
    // must still be called after that.
    const [popup] = popups.contexts;
    popup?.onOk?.(closeNothing);
    // Two requests are out by now, the summary and the stop. The count must stay there through an
    // Ok under the wait popup and another after the reply.
    const sent = server.sent.length;
    globals.TheWaitPopupManager.openPopup("Suppression...");
    popup?.onOk?.(closeNothing);
    globals.TheWaitPopupManager.closePopup();
    request().reply({ RdvsIds: ["r1"] });
    popup?.onOk?.(closeNothing);
    expect(server.sent).toHaveLength(sent);
  });

  test("that the server refuses leaves no popup behind on a phone", () => {
    const { request, replySummaries, host, popups } = openWorkflows();
    const onStopped = vi.fn();
    stopPatientPrescriptions(aPatient({ Id: "a" }), onStopped);
    replySummaries(remainingSummary);
    host.press("Ok");
    expect(request().url).toBe("Prescription/StopPrescriptions");
    // The failure is shown first. Its Ok must also close the entry beneath, and onStopped must not
    // run since nothing was deleted.
    request().fail(500);
    host.press("Ok");
    expect(onStopped).not.toHaveBeenCalled();
    expect(popups.contexts).toEqual([]);
  });

  // Each name is a group of appointments that a stop has to include, even where it is the only
  // group in the summary.
  test.each([
    "InvoicableArchivedRdvPeriodInfo",
    "InvoicablePastDeathDateRdvPeriodInfo",
    "InvoicableFictionalRdvPeriodInfo",
    "InvoicableNotDoneRdvPeriodInfo",
    "NotInvoicableNotArchivedRdvPeriodInfo",
  ])("also deletes the appointments of %s", (name) => {
    const { request, replySummaries, host, alert } = openWorkflows();
    // Builds a summary with just the group under test, holding two appointments of the given
    // prescriptions.
    const heldBack = (...PrescriptionIds: string[]) => ({ [name]: { RdvCount: 2, PrescriptionIds } });
    stopPrescription("p2", vi.fn());
    replySummaries(heldBack("p2"));
    expect(request().params).toEqual({ _prescriptionId: "p2" });

    stopPatientPrescriptions(aPatient({ Id: "a" }), vi.fn());
    // p1 occurs both in the fixture and in the added group but is sent once. p3 has only invoiced
    // appointments, so it is left out.
    replySummaries({ ...remainingSummary, ...heldBack("p1", "p2"), InvoicedRdvPeriodInfo: heldBack("p3")[name] });
    expect(alert()).toMatchObject({ url: "Prescription/PrescriptionStopEntry" });
    host.press("Ok");
    expect(request().params._summaryInfo).toMatchObject({ PrescriptionIds: ["p1", "p2"] });
  });

  test("says when nothing remains", () => {
    const { replySummaries, alerts } = openWorkflows();
    stopPrescription("p1", vi.fn());
    // An empty summary differs from no summary at all: it leads to a message, and no entry opens.
    replySummaries({});
    // The name holds a markup character to prove that it is escaped in the message.
    stopPatientPrescriptions(aPatient({ Id: "a", LastName: "A<B", FirstName: "Eva" }), vi.fn());
    replySummaries({});
    expect(alerts().map(({ title, message }) => [title, message])).toEqual([
      ["Aucun rendez-vous à arrêter", "<p>Il n'existe pas de rendez-vous à arrêter pour la prescription.</p>"],
      ["Aucune prescription à arrêter", "<p>Il n'existe pas de prescription à arrêter pour le patient A&lt;B Eva.</p>"],
    ]);
  });
});

// Both entries share the check for a required date, so one test runs for each with the name of its
// model field.
test.each([
  ["stopDateTime", () => stopPatientPrescriptions(aPatient({ Id: "a" }), vi.fn())],
  ["rdvsTransferStartDateTime", () => getPrescriptionToDuplicate("p1", vi.fn())],
])("the page keeps its popup open until %s is there", (name, open) => {
  const { server, host, config, alert, popups, replySummaries } = openWorkflows();
  config.isInHtml = true;
  open();
  replySummaries(remainingSummary);
  const close = vi.fn();
  const [popup] = popups.contexts;
  Object.assign(popup?.model ?? {}, { [name]: null });
  popup?.onOk?.(close);
  // Only the summary request has gone out. The missing date stops the second one, and close waits
  // until the user has read the message.
  expect([alert().title, server.sent.length, close.mock.calls]).toEqual(["Date requise", 1, []]);
  host.press("Ok");
  expect(close.mock.calls).toEqual([[false]]);

  // The same popup accepts a second attempt once the date is there, which shows that the failed
  // one didn't block its button.
  Object.assign(popup?.model ?? {}, { [name]: day("11/03/2021") });
  popup?.onOk?.(close);
  expect(JSON.stringify(server.sent[1]?.params)).toContain(day("11/03/2021").toISOString());
});

test("Enter under the wait popup plans no sessions a second time", () => {
  // This mock never calls back, so the save stays unfinished while the second click arrives.
  const savePlanification = vi.fn();
  const { popups } = openWorkflows();
  openPlanificationWindow({ savePlanification, planificationSaved: vi.fn() });
  const [button] = popups.contexts[0]?.uiElementManager.byType(UiElementType.ButtonInfo) ?? [];
  button?.callback?.(closeNothing);
  globals.TheWaitPopupManager.openPopup("Planification...");
  button?.callback?.(closeNothing);
  expect(savePlanification).toHaveBeenCalledOnce();
});

test.each([true, false])("the agenda's planning window only closes once it has saved (%s)", (isSaved) => {
  const { host, popups } = openWorkflows();
  const planificationSaved = vi.fn();
  const savePlanification = vi.fn((callback: (success: boolean) => void) => callback(isSaved));
  // Shares the outer mocks, so calls on the instance that onShowPlanification creates can be
  // counted here.
  class InPrescriptionRdvPlanificationManager {
    savePlanification = savePlanification;
    planificationSaved = planificationSaved;
  }
  vi.stubGlobal("kelm", { agenda: { InPrescriptionRdvPlanificationManager } });
  new TreatmentIntervalConfig(aPrescription(), aTreatment()).onShowPlanification();
  // Fetched before the press, since a successful save removes the popup from the list.
  const [button] = popups.contexts[0]?.uiElementManager.byType(UiElementType.ButtonInfo) ?? [];
  host.press("Valider");
  expect([planificationSaved.mock.calls.length, popups.contexts.length]).toEqual(isSaved ? [1, 0] : [0, 1]);
  // A page's user may click on while it closes, and tries again after a failure.
  button?.callback?.(closeNothing);
  // After a success the closed window ignores the click, so one call remains. After a failure the
  // click saves again, which makes two.
  expect(savePlanification).toHaveBeenCalledTimes(isSaved ? 1 : 2);
});
