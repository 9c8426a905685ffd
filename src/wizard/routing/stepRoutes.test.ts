/*
 * Runs the step routes on a wizard without screens and a real prescription. The helper hands the
 * wizard its context and loads it before a test leaves a step; the tests then compare the pushed
 * steps, the progress and the prescription's support.
 */
import { expect, test } from "vitest";
import { AmoSupportedCareType as CareType } from "../../codes/amo/AmoSupportedCareType.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { aRunContext, EmptyStep, openWizardPractice, ScreenlessWizard } from "../stack/run.fixture.js";
import { showNextJumper } from "./stepRoutes.js";

async function runWith(amoSupportedCareType: CareType) {
  const { prescribe } = openWizardPractice();
  const prescription = await prescribe({ "08:00": ["AMI 4"] }, { values: { amoSupportedCareType } });
  const wizard = new ScreenlessWizard();
  const context = aRunContext(InvoiceStepMode.CreatingPrescription, prescription);
  wizard._invoiceStepContext = context;
  context.loadTreatmentEditingContext(() => {});
  return { wizard, context, leave: (step: number) => showNextJumper(context, wizard, new EmptyStep(step)) };
}

test.each([
  [CareType.Other, [20, 40, 42, 51, 85, 170, 250]],
  [CareType.WorkAccident, [20, 40, 42, 51, 85, 90, 170, 250]],
  [CareType.FreeCare, [20, 40, 42, 51, 85, 110, 170, 250]],
])("the route of care type %s", async (careType, route) => {
  const { wizard, context, leave } = await runWith(careType);
  // The last step is only expected to open, so it isn't left: leaving 10 opens 20, and leaving 170
  // opens 250.
  for (const step of [10, ...route.slice(0, -1)]) {
    context.currentTreatment.amoSupportedCareType = careType;
    leave(step);
  }
  expect(wizard.steps).toEqual(route);
  // Steps 90 and 110 add no progress: the longer routes end on the same sum as the one without
  // them.
  expect(context.progressionPercent).toBeCloseTo(700 / 11);
});

test.each([
  [false, null, 85],
  [true, "S", null],
])("free care gets its own copy of the patient's support, unless that had it (%s)", async (SmgSupport, id, step) => {
  const { context, leave } = await runWith(CareType.FreeCare);
  const prescription = context.currentTreatment;
  const shared = Object.assign(prescription.Patient?.AmoSupport ?? {}, stored("S"), { SmgSupport });
  Object.assign(prescription, { AmoSupport: shared });
  leave(85);
  const own = prescription.AmoSupport;
  // In the first row the support now has a null Id, no longer the patient's "S", so this second
  // pass must not copy it again.
  leave(85);
  expect(prescription.AmoSupport).toBe(own);
  expect([own?.Id, own?.smgSupportEditionInvoiceStep]).toEqual([id, step]);
  expect(shared).toMatchObject({ ...stored("S"), smgSupportEditionInvoiceStep: null });
});
