import { expect, test } from "vitest";
import { PrescriptionParameter } from "../../records/settings/PrescriptionParameter.js";
import { openPhone, prescriber } from "../wizardDriver/phone.fixture.js";
import { DaxoEngineEditPrescription, DaxoEngineStartInvoicing, DaxoEngineStartPrescription } from "./WizardEntries.js";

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
