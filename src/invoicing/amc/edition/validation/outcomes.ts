import { runSteps, type Step, type ValidateCallback } from "../../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../../services/popups/ModelInputsValidationResult.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";

/** For a check that answers true or false. False fails without a message, because the user was just asked or told. */
export const reportTo =
  (report: ValidateCallback) =>
  (goesOn: boolean): void =>
    report(new ModelInputsValidationResult(goesOn));

const keptIn =
  (model: Model, report: ValidateCallback): ValidateCallback =>
  (result) => {
    model.modelIVR = result;
    report(result);
  };

/** The model holds the outcome of each step in turn, then that of the run. */
export function runAndKeep(model: Model, steps: readonly Step[], callback: ValidateCallback): void {
  const keeping = steps.map<Step>((step) => (report) => step(keptIn(model, report)));
  runSteps(keeping, keptIn(model, callback));
}
