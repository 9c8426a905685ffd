/*
 * Plays the patient step against simulated server answers, from the choice of a patient to the
 * validation that writes it on the prescription. Four of the five tests start from choose, which
 * leaves a patient loaded and, depending on the situation, either accepted or waiting for an
 * answer in a dialog. They then press buttons, answer requests and look at what the done callback
 * received. The last test drives the tab's controller instead, with a fake in place of the call
 * that opens the patient list.
 */
import { expect, test, vi } from "vitest";
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { stored } from "../../../records/prescriptions/prescriptions.fixture.js";
import { globals } from "../../../shared.js";
import { aRunContext } from "../../stack/run.fixture.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { InvoiceStepSelectPatientJumper } from "./InvoiceStepSelectPatientJumper.js";
import { ISSelectPatientModel } from "./ISSelectPatientModel.js";
import type { PatientListPopupPageContext } from "./PatientListPopupPageContext.js";
import { SelectPatientPageController } from "./SelectPatientPageController.js";

/**
 * The given values are spread last, so they override the stored patient. The markup in the name
 * lets a test see whether the description escapes it.
 */
function choose(values: object) {
  const practice = openSteps();
  const player = StepPlayer.push(
    new InvoiceStepSelectPatientJumper(),
    aRunContext(InvoiceStepMode.CreatingPrescription),
  );
  const model = player.model(ISSelectPatientModel);
  const done = vi.fn();
  model.applySelectedPatientFromList("P7", true, done);
  practice.request("GetItem").reply({ Data: { ...stored("P7"), LastName: "<b>Roy", ...values } });
  return { ...practice, player, model, done };
}

test("the chosen patient reaches the prescription with the validation", () => {
  const { player, model, done } = choose({});
  expect(done.mock.calls).toEqual([[true]]);
  // Choosing alone leaves the prescription's PatientId unset; validate writes it below.
  expect([model.context.vitaleReadDuringPrescriptionEditing, model.prescription.PatientId]).toEqual([true, undefined]);
  expect(model.uiGetPatientDescriptionHtml()).toMatch(/<strong>&lt;B&gt;ROY/i);
  expect(player.validate()).toEqual([true]);
  expect(model.prescription.PatientId).toBe("P7");
});

test("a dead patient is only selected once the user has seen the date", () => {
  const { model, done, alert, host, player } = choose({
    Situation: ePatientSituation.Dead,
    DeathDate: "2021-03-02T14:05:00",
  });
  expect(alert().message).toContain("date du décès du <strong>02/03/2021 14:05</strong>.");
  host.press("Changer de patient");
  // Refusing calls done with false and leaves nobody selected, which is why the validation that
  // follows asks for a patient.
  expect([done.mock.calls, model.isPatientSelected()]).toEqual([[[false]], false]);
  player.validate();
  expect(alert().title).toBe("Patient requis");
});

test("a reactivated patient takes the new stamp; after a failure nobody is selected", () => {
  const { model, done, host, request } = choose({ Situation: ePatientSituation.Inactive });
  host.press("Repasser à l'état actif");
  request("ReactivePatient").fail(500);
  host.press("Ok");
  expect([done.mock.calls, model.isPatientSelected()]).toEqual([[[false]], false]);

  // The failure leaves the model usable: the same patient can be chosen again.
  model.applySelectedPatientFromList("P7", false, done);
  request().reply({ Data: { ...stored("P7"), Situation: ePatientSituation.Inactive } });
  host.press("Repasser à l'état actif");
  expect(request().params).toEqual({ _patientId: "P7" });
  request().reply({ Data: "v2" });
  expect(model.getSelectedPatient()?.TimeStampDatas).toBe("v2");
  // Only the stamp has changed on the patient held here, so the description still carries the
  // inactive mark.
  expect(model.uiGetPatientDescriptionHtml()).toContain("Patient marqué inactif.");
});

test("a failed load keeps the former selection", () => {
  const { model, done, host, request, alert } = choose({});
  model.applySelectedPatientFromList("P8", false, done);
  request().fail(500);
  expect(alert().title).toBe("Erreur lors du chargement du patient");
  host.press("Ok");
  // The true comes from choose, which selected P7; the false belongs to P8, whose failed load
  // leaves P7 in place.
  expect([done.mock.calls, model.getSelectedPatient()?.Id]).toEqual([[[true], [false]], "P7"]);
});

test("the tab opens the list where nobody is selected, and closes it on a choice", () => {
  const { request } = openSteps();
  const openPopup = vi.fn();
  // The fake inherits from the real manager and replaces openPopup alone, so the other members
  // stay reachable.
  vi.stubGlobal("ThePopupManager", Object.assign(Object.create(globals.ThePopupManager), { openPopup }));
  const player = StepPlayer.push(
    new InvoiceStepSelectPatientJumper(),
    aRunContext(InvoiceStepMode.CreatingPrescription),
  );
  const tab = new SelectPatientPageController(player.screen.jumper);
  // The fields are filled by hand, with an empty form, and must be there before init runs.
  Object.assign(tab, { _form: [], _model: player.model(ISSelectPatientModel) });
  tab.init();

  const list: PatientListPopupPageContext = openPopup.mock.lastCall?.[0];
  const close = vi.fn();
  // Plays the user's choice in the list: the row is set on the list's model first, then onSelected
  // gets the function that closes the list.
  list.model = { Id: "P7" };
  list.onSelected?.(close);
  request("GetItem").reply({ Data: stored("P7") });
  expect([close.mock.lastCall?.[0], tab._model.getSelectedPatient()?.Id]).toEqual([true, "P7"]);
});
