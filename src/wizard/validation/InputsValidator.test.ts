/*
 * Checks the base class of the validators on its own: how it finds its mode, what a cancellation
 * returns, how the note about the prescription is added, and how an operation is run again.
 * Results are compared through outcomeOf, which yields "silent" for a failure without a box and
 * otherwise the title of its box.
 */
import { expect, test, vi } from "vitest";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode } from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { aPrescription } from "../../records/prescriptions/prescriptions.fixture.js";
import { failure, silentFailure } from "../../services/popups/inputsValidation.js";
import { runOf } from "./contexts.fixture.js";
import { InputsValidator } from "./InputsValidator.js";
import { outcomeOf } from "./treatments/validators.fixture.js";

const { forSaving, forInvoicing, forSilentInvoicing, stepValidation, editingValidation } =
  PrescriptionValidationInputsMode;

test("the mode comes from a number or from the wizard's run, and from nothing else", () => {
  const correcting = new InputsValidator(runOf(InvoiceStepMode.CreatingPrescriptionWithValidation));
  // At least for invoicing, yet not after a correction: of the three invoicing modes, that leaves
  // forInvoicingOnlyValidation.
  expect(correcting._isAtLeastForInvoicing()).toBe(true);
  expect(correcting._isAtLeastForInvoicingAfterPrescriptionCorrection()).toBe(false);
  expect(new InputsValidator(runOf(InvoiceStepMode.EditingAmcSupport))._isForSaving()).toBe(true);
  // The cast gets an object past the type check that is neither a number nor a context, so the
  // constructor has to refuse it at run time.
  expect(() => new InputsValidator({} as never)).toThrow("arg0 n'est ni du type");
});

test.each([
  [forSaving, "silent"],
  [stepValidation, "silent"],
  [forInvoicing, "Opération annulée"],
  [forSilentInvoicing, "Opération annulée"],
  [editingValidation, "InvalidEnumException"],
])("a cancellation in mode %i is %s", (mode, outcome) => {
  expect(outcomeOf(new InputsValidator(mode)._getCancelValidationResult())).toBe(outcome);
});

test("the note follows a message where it is allowed, and is never read as a format", () => {
  const prescription = aPrescription();
  // Percent signs in both the name and the message would show up as changed text if either were
  // used as a format.
  Object.assign(prescription.Patient ?? {}, { LastName: "100%d" });
  const note = prescription.getValidatorComplementaryMessageInfos();
  const validator = new InputsValidator(forInvoicing, true);
  // An empty message leaves the note alone, without blank lines before it.
  expect(validator._addPrescriptionInfos("", prescription)).toBe(note);
  const result = validator._completeInvalidMessageWithPrescriptionInfos(failure("", "50%l", "T"), prescription);
  expect(result.invalidMsgBoxInfo?.message).toBe(`50%l\n\n${note}`);
  expect(outcomeOf(validator._completeInvalidMessageWithPrescriptionInfos(silentFailure(), prescription))).toBe(
    "silent",
  );
  expect(new InputsValidator(forInvoicing, false)._addPrescriptionInfos(null, prescription)).toBe("");
});

test("a check keeps the way to restart, and a restart marks the record that the answer changed", () => {
  const validator = new InputsValidator(forSaving);
  const prescription = aPrescription();
  // Returns the flag as it is during the run, which proves that the record is marked before the
  // operation restarts, not afterwards.
  const restart = vi.fn(() => prescription.medicalObjectUpdatedForSavingToServer);
  validator._initValidate(restart);
  // Called without a function, as a check does, this must not drop the restart given just before.
  validator._initValidate();
  validator._restartValidate();
  validator._restartValidate(prescription);
  expect(restart.mock.results.map(({ value }) => value)).toEqual([false, true]);
});
