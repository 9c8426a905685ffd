/*
 * Starts the wizards as a host would and follows them on a fixture phone, where a test answers
 * requests, presses alert buttons and reads which views were shown. The order of views is the main
 * evidence: a step that is refused adds no view of its own, and a run that can't load its
 * prescription shows the cancelled view alone.
 */
import { expect, test } from "vitest";
import { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import { editPrescription } from "../../wizard/workflows/prescriptions/editing.js";
import { openPhone, prescriber } from "../wizardDriver/phone.fixture.js";
import {
  DaxoEngineConsultPrescription,
  DaxoEngineEditPrescription,
  DaxoEngineStartInvoicing,
  DaxoEngineStartPrescription,
} from "./WizardEntries.js";

const summary = "PW_PrescriptionSummary";

test("the header of a blank patient's prescription can be entered with the default settings", async () => {
  const phone = openPhone();
  phone.config.prescriptionParams = new PrescriptionParameter();
  DaxoEngineStartPrescription();
  await phone.jump("PW_EditPrescriptionHeader");
  expect(phone.titles()).toEqual([]);
  await phone.validate({ prescriptionDate: "2021-03-01T00:00:00", prescriber });
  expect(phone.views()).toEqual([summary, "PW_EditPrescriptionHeader", summary]);
});

test("invoicing without a patient shows the summary, which a jump can't leave", async () => {
  const phone = openPhone();
  DaxoEngineStartInvoicing();
  expect(phone.titles()).toEqual([]);
  await phone.jump("PW_EditPrescriptionHeader");
  await phone.press("Ok");
  expect(phone.views()).toEqual([summary, summary]);
});

test("editing by identifier first asks what is invoiced already", () => {
  const phone = openPhone();
  DaxoEngineEditPrescription("P1");
  expect(phone.actions()).toEqual(["GetTreatmentsEditableLevel"]);
});

const noLevels = { Data: [] };

// The replies are the answers given before the request that fails. An edit asks for the levels
// first and then for the prescription, so no reply fails the levels and one reply fails the
// loading. A consultation doesn't ask for levels, so its first request is already the loading.
test.each([
  ["edited", "its levels can't be read", DaxoEngineEditPrescription, []],
  ["edited", "it can't be loaded", DaxoEngineEditPrescription, [noLevels]],
  ["consulted", "it can't be loaded", DaxoEngineConsultPrescription, []],
])("a prescription that is to be %s ends the run where %s", async (_purpose, _reason, open, replies) => {
  const phone = openPhone();
  open("P1");
  for (const reply of replies) phone.request().reply(reply);
  phone.request().fail(500);
  await phone.press("Ok");
  if (phone.alert().buttonsText.includes("Non")) await phone.press("Non");
  expect(phone.views()).toEqual(["PW_PrescriptionCanceled"]);
});

test("where a correction within a run can't start, that run goes on with its own view", async () => {
  const phone = openPhone();
  await phone.create();
  // Not awaited here, because the promise settles only after the replies and button presses below;
  // awaiting it at once would block the test.
  const ended = editPrescription("P1", true);
  phone.request("GetTreatmentsEditableLevel").reply(noLevels);
  phone.request("GetPrescriptionToEdit").fail(500);
  await phone.press("Ok");
  await phone.press("Non");
  expect([await ended, phone.view().view]).toEqual([false, summary]);
});
