/*
 * Plays the server, the user and the wizard against the editing workflows, and against the check
 * before invoicing that is built on them. The fixture holds back replies and the wizard's end, so
 * a test can look at the wait popup and the calls between two steps. Where a workflow awaits
 * something before its next request, the test has to let promises settle first, or there is no
 * request to answer yet.
 */
import { describe, expect, test } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { ItemStatus } from "../../../codes/runtime/ItemStatus.js";
import { pushAndOpenWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../../shared.js";
import { openWorkflows } from "../workflows.fixture.js";
import { editOrConsult, editPrescription, editPrescriptionFromRtcId } from "./editing.js";
import { editToVerifyForInvoicingPrescriptions, getPrescriptionIdsFromRtcIds } from "./verifying.js";

/**
 * The wizard must receive these rows just as the reply carried them, so the tests compare against
 * the same constant.
 */
const levels = [{ TreatmentId: "t1", EditableLevel: 0 }];

describe("editing", () => {
  test("closes the caller's wait popup until the wizard has ended", async () => {
    const { request, wizard, endWizard } = openWorkflows();
    globals.TheWaitPopupManager.openPopup("Facturation...");
    const isSaved = editPrescription("p1", true);
    request().reply({ Data: levels });
    expect(wizard.editPrescription).toHaveBeenCalledWith("p1", levels, true, expect.any(Function));
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
    endWizard(true);
    expect(await isSaved).toBe(true);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(true);
  });

  // The caller's message is still stacked while its popup is closed. A request that starts and
  // ends during the entry must not bring that message back over the wizard; after the entry it
  // may.
  test("isn't covered by the caller's wait popup after a request of its own", async () => {
    const { request, endWizard } = openWorkflows();
    const { TheWaitPopupManager } = globals;
    // Starts a wait and returns what ends it. The returned function looks up end when it is
    // called, so it uses the close function received by then and not the empty initial one.
    const wait = () => {
      let end = () => {};
      pushAndOpenWaitPopup<[]>(
        "...",
        () => {},
        (close) => (end = close),
      );
      return () => end();
    };
    const endInvoicing = wait();
    // As the alert does from which she edits.
    TheWaitPopupManager.closePopup();
    const isSaved = editPrescription("p1", true);
    request().reply({ Data: levels });
    // A whole wait, begun and ended at once while the wizard is open.
    wait()();
    expect(TheWaitPopupManager.isOpen()).toBe(false);
    endWizard(true);
    await isSaved;
    // The same short wait after the entry: now the caller's message, still stacked, shows again
    // when it ends, until endInvoicing removes it.
    wait()();
    expect(TheWaitPopupManager.isOpen()).toBe(true);
    endInvoicing();
    expect(TheWaitPopupManager.isOpen()).toBe(false);
  });

  // In both rows the first request fails. For the care that is the search for its prescription, so
  // the levels are never requested; in either case the promise resolves after the message is
  // closed, and doesn't reject.
  test.each([
    ["the levels", () => editPrescription("p1", false)],
    ["the prescription of a care", () => editPrescriptionFromRtcId("c1", false)],
  ])("gives false when the request for %s fails", async (_, start) => {
    const { request, host, wizard } = openWorkflows();
    const isSaved = start();
    request().fail(500, "panne");
    host.press("Ok");
    expect(await isSaved).toBe(false);
    expect(wizard.editPrescription).not.toHaveBeenCalled();
  });

  test("gives false when the wizard can't start", async () => {
    const { request, host, alert, wizard } = openWorkflows();
    // Throws while the reply with the levels is being read, long after editPrescription has
    // returned its promise. The error must therefore be caught in the resumed callback to be shown
    // and to give false.
    wizard.editPrescription.mockImplementation(() => {
      throw new Error("cassé");
    });
    const isSaved = editPrescription("p1", false);
    request().reply({ Data: levels });
    expect(alert().message).toContain("cassé");
    host.press("Ok");
    expect(await isSaved).toBe(false);
  });

  // After the failed start, another popup is closed and opened before the caller ends its own
  // wait. That end must still leave no popup open, which fails if the aborted entry keeps a hold
  // on the popup.
  test("that can't start leaves the caller's wait popup to the caller, who opens it again and closes it", async () => {
    const { request, host, wizard } = openWorkflows();
    const { TheWaitPopupManager } = globals;
    wizard.editPrescription.mockImplementation(() => {
      throw new Error("cassé");
    });
    let endInvoicing = () => {};
    pushAndOpenWaitPopup<[]>(
      "Facturation...",
      () => {},
      (close) => (endInvoicing = close),
    );
    const isSaved = editPrescription("p1", true);
    request().reply({ Data: levels });
    host.press("Ok");
    await isSaved;
    // As the question of a later rule does.
    TheWaitPopupManager.closePopup();
    TheWaitPopupManager.openPopup("Chargement...");
    endInvoicing();
    expect(TheWaitPopupManager.isOpen()).toBe(false);
  });

  test("finds the prescription of a planned care", async () => {
    const { request, wizard, endWizard } = openWorkflows();
    const isSaved = editPrescriptionFromRtcId("c1", true);
    expect(request().params).toEqual({ _rdvTreatmentCareId: "c1" });
    request().reply({ Data: "p1" });
    // The levels are requested only after the awaited identifier has arrived, which takes a turn
    // of the promise queue.
    await settled();
    request().reply({ Data: levels });
    endWizard(true);
    expect(await isSaved).toBe(true);
    // The fourth argument, the wizard's callback, is cut off, as it is a new function for every
    // call.
    expect(wizard.editPrescription.mock.calls[0]?.slice(0, 3)).toEqual(["p1", levels, true]);
  });

  test("only consults what is read-only", async () => {
    const { request, wizard, endWizard } = openWorkflows();
    const consulted = editOrConsult("p1");
    // No wizard end is played for this one: a consultation resolves without waiting for the user.
    request().reply({ Data: { Id: "p1" }, ItemStatus: ItemStatus.ReadOnly });
    expect(await consulted).toBe(true);

    const edited = editOrConsult("p2");
    request().reply({ Data: { Id: "p2" }, ItemStatus: ItemStatus.None });
    await settled();
    request().reply({ Data: levels });
    // For an editable prescription the answer is the wizard's own, so leaving without saving gives
    // false although loading succeeded.
    endWizard(false);
    expect(await edited).toBe(false);
    expect(wizard.consultPrescription.mock.calls).toEqual([["p1"]]);
  });
});

describe("the check before invoicing", () => {
  // Starts the check at once and returns the pending outcome with the tools to drive it; opened
  // lists the identifiers in the order in which the wizard got them.
  function check(...ids: string[]) {
    const workflows = openWorkflows();
    const outcome = editToVerifyForInvoicingPrescriptions(ids);
    // Plays one pass through the wizard. The first wait lets the check send its request for the
    // levels, the second lets it put its next question, so that a button can be pressed right
    // after run.
    const run = async (isSaved: boolean) => {
      await settled();
      workflows.request().reply({ Data: levels });
      workflows.endWizard(isSaved);
      await settled();
    };
    return { ...workflows, outcome, run, opened: () => workflows.wizard.editPrescription.mock.calls.map(([id]) => id) };
  }

  // Three prescriptions take four passes: a is saved and 2 remain, b isn't saved and is opened
  // again, then b is saved and 1 remains. After c nothing is left, so there is no fourth question.
  test("counts down, and returns to a prescription that wasn't saved", async () => {
    const { run, host, alerts, outcome, opened } = check("a", "b", "c");
    await run(true);
    host.press("Vérifier la  prescription suivante");
    await run(false);
    host.press("Revenir à la vérification");
    await run(true);
    host.press("Vérifier la dernière prescription");
    await run(true);
    expect(await outcome).toBe(true);
    expect(opened()).toEqual(["a", "b", "b", "c"]);
    expect(alerts().map(({ title }) => title)).toEqual([
      "Encore 2 prescriptions à vérifier",
      "Revenir à la vérification de la prescription ?",
      "Encore une dernière prescription à vérifier",
    ]);
  });

  // A saved first prescription leads to the question about the next one, an unsaved one to the
  // question about returning. Both offer this way out, and b is never opened.
  test.each([true, false])("ends when the user would rather invoice later (saved: %s)", async (isSaved) => {
    const { run, host, outcome, opened } = check("a", "b");
    await run(isSaved);
    host.press("Facturer ce patient plus tard");
    expect(await outcome).toBe(false);
    expect(opened()).toEqual(["a"]);
  });

  // The keys follow the question, not the reply: c2 comes first although the server lists c1
  // first, and the repeated c2 gives one entry. Two cares may share a prescription, so p1 appears
  // twice among the values.
  test("maps planned cares to prescriptions in the order asked, or to null after a failure", async () => {
    const { request, host } = openWorkflows();
    const found = getPrescriptionIdsFromRtcIds(["c2", "c1", "c2"]);
    request().reply({ Data: { c1: "p1", c2: "p1" } });
    const map = await found;
    expect([map?.getKeys(), map?.getValues()]).toEqual([
      ["c2", "c1"],
      ["p1", "p1"],
    ]);

    const failed = getPrescriptionIdsFromRtcIds(["c1"]);
    request().fail(500);
    host.press("Ok");
    expect(await failed).toBeNull();
  });
});
