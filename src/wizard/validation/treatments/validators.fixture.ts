import { first, last } from "../../../foundation/lists/elements.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import type { openPractice } from "../../../simulation/practice/practice.fixture.js";

export type Practice = ReturnType<typeof openPractice>;

/** A prescription with its one treatment and its first act. */
export async function prescribed(practice: Practice, ...args: Parameters<Practice["prescribe"]>) {
  const prescription = await practice.prescribe(...args);
  const treatment = first(prescription.Treatments);
  return { prescription, treatment, cares: treatment.TreatmentCares, care: first(treatment.TreatmentCares) };
}

/** The title of a failure's box, or else "valid" or "silent". */
export const outcomeOf = ({ success, invalidMsgBoxInfo }: InputsValidationResult): string =>
  success ? "valid" : (invalidMsgBoxInfo?.title ?? "silent");

/** Receives results as a screen does: it shows the box of each failure, whose buttons `host.press` then presses. */
export function screen() {
  const results: InputsValidationResult[] = [];
  return {
    callback(result: InputsValidationResult): void {
      results.push(result);
      if (!result.success) result.showInvalidMsgBox();
    },
    outcomes: () => results.map(outcomeOf),
    message: () => last(results).invalidMsgBoxInfo?.message,
    property: () => last(results).invalidModelProperty,
  };
}
