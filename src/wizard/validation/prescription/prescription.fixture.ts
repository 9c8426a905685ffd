import { settled } from "../../../../test/settled.fixture.js";
import {
  PrescriptionValidationInputsMode,
  PrescriptionValidationInputsModeHelper,
} from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { first } from "../../../foundation/lists/elements.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { screen } from "../treatments/validators.fixture.js";
import { PrescriptionInputsValidator } from "./PrescriptionInputsValidator.js";

const { forSaving } = PrescriptionValidationInputsMode;

/** A complete paper prescription of the simulated practice, a validator as the end of a run builds it, and a screen. */
export async function entered(
  mode = forSaving,
  values: Partial<Prescription> = {},
  visits: Record<string, string[]> = { "08:00": ["AMI 1"] },
) {
  const practice = openPractice();
  const prescription = await practice.prescribe(visits, {
    days: 3,
    withCps: true,
    values: { IsolatedCare: false, ...values },
  });
  const withNote = PrescriptionValidationInputsModeHelper.isForInvoicingLike(mode);
  const validator = new PrescriptionInputsValidator(mode, withNote, practice.editingContext);
  const shown = screen();
  /** The rules over the whole prescription answer on a later turn. */
  const settle = async () => {
    await settled();
    return shown.outcomes();
  };
  return {
    ...practice,
    ...shown,
    prescription,
    treatment: first(prescription.Treatments),
    validator,
    /** Both give all the outcomes so far. */
    validate() {
      validator.validatePrescription(prescription, shown.callback);
      return settle();
    },
    press(button: string) {
      practice.host.press(button);
      return settle();
    },
  };
}

export type Entered = Awaited<ReturnType<typeof entered>>;
