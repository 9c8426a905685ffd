import { SuccessAsyncIterator } from "../../../../foundation/iterators/SuccessAsyncIterator.js";
import type { InputProblem } from "../../../../records/core/InputProblem.js";
import { ModelInputsValidationResult } from "../../../../services/popups/ModelInputsValidationResult.js";
import type { EditAmcSupportModelBase as Model } from "../EditAmcSupportModelBase.js";

export type Validated = (result: ModelInputsValidationResult) => void;

/** What a check finds. Null and true pass; false fails without a message, because the user was just asked or told. */
export type Finding = ModelInputsValidationResult | InputProblem | boolean | null;

export type Step = (report: (finding: Finding) => void) => void;

export function keepOutcome(model: Model, finding: Finding): ModelInputsValidationResult {
  model.modelIVR = toResult(finding);
  return model.modelIVR;
}

/** Runs the steps up to the first failure. One that throws fails with the box of its error. */
export function runSteps(model: Model, steps: readonly Step[], callback: Validated): void {
  new SuccessAsyncIterator().iterate(
    steps,
    (step, next) => step((finding) => next(keepOutcome(model, finding))),
    (result) => callback(keepOutcome(model, result)),
  );
}

function toResult(finding: Finding): ModelInputsValidationResult {
  if (finding === null || typeof finding === "boolean") return new ModelInputsValidationResult(finding ?? true);
  return "success" in finding ? finding : new ModelInputsValidationResult(...finding);
}
