/*
 * Checks how stored prescriptions are loaded, prepared and deleted, with replies given by hand and
 * message boxes answered by pressing their buttons. Much of it is about the callback: it must come
 * once, with the right arguments, and not before the user has closed what is shown. The lists of
 * sent requests prove the opposite cases, where nothing more may be asked of the server.
 */
import { describe, expect, test, vi } from "vitest";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import { ItemStatus } from "../../../codes/runtime/ItemStatus.js";
import { ResultStatus } from "../../../foundation/requests/ResultStatus.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { aPatient } from "../../../records/people/people.fixture.js";
import { ManyTreatmentCare } from "../../../records/prescriptions/cares/ManyTreatmentCare.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { openWorkflows } from "../workflows.fixture.js";
import { deletePrescriptions } from "./deleting.js";
import {
  chargePrescription,
  getPrescriptionAndNextRdvInfosForPatient,
  getPrescriptionToCopy,
  getPrescriptionToEdit,
} from "./loading.js";

const { EditPrescription, RenewPrescription, StopPrescription } = ePrescriptionEditingMode;

/**
 * Sends the request and returns before any reply, so each test decides what the server answers.
 */
function load(EditingMode = EditPrescription) {
  const workflows = openWorkflows();
  const callback = vi.fn();
  getPrescriptionToEdit({ EditingMode, PrescriptionId: "p1" }, callback);
  return { ...workflows, callback };
}

describe("loading for the wizard", () => {
  test("is repeated after an error when the user says so", () => {
    const { server, request, host, alert, callback } = load();
    request().fail(500, "panne");
    // Closes the error itself. The offer to try again is a second box, which appears after this
    // one.
    host.press("Ok");
    expect(alert().title).toBe("Erreur de chargement de la prescription");
    host.press("Oui");
    request().reply({ Data: { Id: "p1" }, ItemStatus: ItemStatus.ReadOnly });

    // The repeated request must equal the first one, and the callback must not hear of the failed
    // attempt.
    const sent = { _gettingInfo: { EditingMode: 2, PrescriptionId: "p1" } };
    expect(server.sent.map(({ url, params }) => [url, params])).toEqual(
      Array(2).fill(["Prescription/GetPrescriptionToEdit", sent]),
    );
    expect(callback.mock.calls).toEqual([[true, expect.any(Prescription), ItemStatus.ReadOnly]]);
  });

  // The buttons are the boxes the user has to close, in order. An error takes two, the message and
  // the refused retry; a deleted prescription takes one, since trying again can't help; a success
  // with neither data nor message takes none and fails at once.
  test.each([
    ["an error that isn't tried again", { Status: ResultStatus.Error }, ["Ok", "Non"]],
    ["a deleted prescription", { Status: ResultStatus.ConcurrencyAccessDeleted, Message: "Supprimée" }, ["Ok"]],
    ["a success without data", { Data: null }, []],
    ["a refused login", { Message: "Authorization has been denied for this request." }, ["Ok"]],
  ])("fails once after %s", (_, reply, buttons) => {
    const { request, host, alerts, callback } = load();
    request().reply(reply);
    for (const button of buttons) {
      // Checked before each press: a failure is reported after the last box, not while one is
      // still open.
      expect(callback).not.toHaveBeenCalled();
      host.press(button);
    }
    expect(alerts()).toHaveLength(buttons.length);
    expect(callback.mock.calls).toEqual([[false, null, null]]);
  });

  // The reply is a success, so the failure comes from preparing the record. It must end like a
  // failed load, and not leave the callback uncalled.
  test("fails after showing a mode that can't be prepared", () => {
    const { request, host, callback } = load(StopPrescription);
    request().reply({ Data: { Id: "p1" } });
    host.press("Ok");
    expect(callback.mock.calls).toEqual([[false, null, null]]);
  });

  test("lets the user read the server's message first", () => {
    const { request, host, callback } = load();
    request().reply({ Data: { Id: "p1" }, Message: "Acte supprimé" });
    expect(callback).not.toHaveBeenCalled();
    host.press("Ok");
    expect(callback.mock.calls[0]?.[0]).toBe(true);
  });

  // Ten days from 1 March end on 10 March, as the first day counts. The second treatment has the
  // same duration but brings its own end, 5 March, which stays in both states. Only the state
  // NewFromSketApplication gets the missing end worked out.
  test.each([
    [ePrescriptionState.NewFromSketApplication, day("10/03/2021")],
    [ePrescriptionState.EditedFromTarvoOlva, undefined],
  ])("in the state %i, a missing end date becomes %s", (State, end) => {
    const { request, callback } = load();
    const tenDays = { CareBeginDate: "2021-03-01T00:00:00", CareDuration: 10, CareDurationType: CareDurationType.Days };
    const Treatments = [
      { ...tenDays, TreatmentCares: [{ AllowanceCode: "AMI" }] },
      { ...tenDays, CareEndDate: "2021-03-05T00:00:00" },
    ];
    request().reply({ Data: { Id: "p1", State, Treatments } });
    const prescription: Prescription = callback.mock.calls[0]?.[1];
    expect(prescription.Treatments.map(({ CareEndDate }) => CareEndDate)).toEqual([end, day("05/03/2021")]);
    // Nested rows must become records with methods too, not remain plain objects from the reply.
    expect(prescription.Treatments[0]?.TreatmentCares[0]).toBeInstanceOf(ManyTreatmentCare);
  });

  // The renewal remembers where it came from in originalPrescriptionId and gets another Id, so
  // saving it can't be mistaken for a change to p1. The callback has two arguments here: the item
  // status isn't passed on.
  test("makes a new record of a renewal", () => {
    const { request } = openWorkflows();
    const callback = vi.fn();
    getPrescriptionToCopy("p1", callback, RenewPrescription);
    request().reply({ Data: { Id: "p1" } });
    const renewal = expect.objectContaining({ originalPrescriptionId: "p1", Id: expect.not.stringMatching("p1") });
    expect(callback.mock.calls).toEqual([[true, renewal]]);
  });
});

test("a prescription is only requested when its identifier is given", () => {
  const { server, request } = openWorkflows();
  const onLoaded = vi.fn();
  chargePrescription("p1", onLoaded);
  expect(request().params).toEqual({ id: "p1", copy: false });
  request().reply({ Data: { Id: "p1" } });
  // Passes the record just loaded back in. It comes straight back to the callback, so the count of
  // sent requests stays at one.
  chargePrescription(onLoaded.mock.calls[0]?.[0], onLoaded);
  expect(onLoaded.mock.calls).toEqual(Array(2).fill([expect.any(Prescription)]));
  expect(server.sent).toHaveLength(1);
});

test("a patient's details arrive also without the server's success flag", () => {
  const { request } = openWorkflows();
  const onLoaded = vi.fn();
  // Throws to the caller before anything is sent, so the request examined below belongs to the
  // second call.
  expect(() => getPrescriptionAndNextRdvInfosForPatient(aPatient({ Id: "" }), onLoaded)).toThrow("L'identifiant");
  getPrescriptionAndNextRdvInfosForPatient(aPatient({ Id: "a" }), onLoaded);
  expect(request().params).toEqual({ _patientId: "a", _numberOfPrescriptions: -1, _dateRdv: null });
  request().reply({ Data: { Count: 2 } });
  expect(onLoaded.mock.calls).toEqual([[expect.objectContaining({ Count: 2 })]]);
});

// In the first run a is deleted, b is refused and c is never tried. In the second, a is reported
// as already deleted, which counts as done, and b and c follow: five requests, but one outcome per
// run.
test("a deletion stops at the first refusal, and a second attempt passes those that are gone", () => {
  const { server, request } = openWorkflows();
  const outcomes: boolean[] = [];
  const start = () =>
    deletePrescriptions(["a", "b", "c"], "Annulation...", (result) => outcomes.push(result.isSuccess()));
  start();
  // Each reply makes the next deletion start, so request() finds a new one on every turn of the
  // loop.
  for (const reply of [{}, { DeleteStatus: ResultStatus.Error }]) request().reply(reply);
  start();
  for (const reply of [{ DeleteStatus: ResultStatus.ConcurrencyAccessDeleted }, {}, {}]) request().reply(reply);
  expect(server.sent.map(({ params }) => params.id)).toEqual(["a", "b", "a", "b", "c"]);
  expect(outcomes).toEqual([false, true]);
});
