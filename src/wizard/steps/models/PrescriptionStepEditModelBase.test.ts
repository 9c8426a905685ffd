/*
 * Checks what a validation leaves on the prescription when it ends in a refusal, a success or a
 * question. The helper starts a validation with a mocked check, then changes the prescription as a
 * check would and hands back the function through which the check reports. Each test reports one
 * or more results and looks at the fields afterwards.
 */
import { expect, test, vi } from "vitest";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { anAmoSupport, aPrescription } from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { aRunContext } from "../../stack/run.fixture.js";
import { PrescriptionStepEditModel } from "./PrescriptionStepEditModel.js";

const refusal = new InputsValidationResult(false);
/**
 * The callback at the end is what makes the model take this failure for a question rather than a
 * refusal.
 */
const question = new InputsValidationResult("", "?", "?", MessageBoxButtons.YesNo, MessageBoxIcon.Question, () => {});

/** A validation whose check has changed the secure type and not reported yet. */
function validating(isInHtml = false) {
  // Set before the model is built, because its constructor only relays the prescription's changes
  // when this is on.
  newPractice().config.isInHtml = isInHtml;
  const entered = aPrescription({ SecureType: SecureType.Paper, AmoSupport: anAmoSupport() });
  const context = aRunContext(InvoiceStepMode.CreatingPrescription, entered);
  const prescription = context.currentTreatment;
  const check = vi.fn();
  const model = new PrescriptionStepEditModel(context, prescription, check);
  // Takes the snapshot while the type is still Paper. The mock returns without reporting, so the
  // validation stays open.
  model.validateInputs(() => {});
  prescription.SecureType = SecureType.SV_Visite;
  // The model calls the check with the prescription first and the reporting callback second.
  const report: (result: InputsValidationResult) => void = check.mock.calls[0]?.[1];
  return { model, prescription, report };
}

test("a failure undoes what the check wrote on the prescription, not inside its children, and tells the page", () => {
  const { model, prescription, report } = validating(true);
  const fields: string[] = [];
  model.bind("change", ({ field }) => fields.push(field));
  prescription.createdPrescription = true;
  // The snapshot holds the same child object, so this write is in both and survives the refusal.
  Object.assign(prescription.AmoSupport ?? {}, { SmgSupport: true });
  report(refusal);
  const { SecureType: type, createdPrescription, AmoSupport } = prescription;
  expect([type, createdPrescription, AmoSupport?.SmgSupport]).toEqual([SecureType.Paper, undefined, true]);
  expect(fields).toContain("prescription.SecureType");
});

test("a success keeps it", () => {
  const { model, prescription, report } = validating();
  report(new InputsValidationResult(true));
  expect([prescription.SecureType, model._savedPrescriptionPropertyValues]).toEqual([SecureType.SV_Visite, null]);
});

test("an answer outlives the next question, but not a refusal", () => {
  const { prescription, report } = validating();
  report(question);
  // Stands for the user's answer to the first question. That question has already restored the
  // prescription once, so the second one leaves it alone.
  prescription.amoThirdPayingForcingRefused = true;
  report(question);
  expect(prescription.amoThirdPayingForcingRefused).toBe(true);
  // A refusal restores even after questions, back to the snapshot taken before the first of them.
  report(refusal);
  expect(prescription.amoThirdPayingForcingRefused).toBe(false);
});
