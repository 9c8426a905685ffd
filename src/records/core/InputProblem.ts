import type { ModelInputsValidationResult } from "../../services/popups/ModelInputsValidationResult.js";
import { engine } from "../../shared.js";

/** What is wrong with one field of a form. */
export type InputProblem = readonly [property: string, message: string, title: string];

export const toValidationResult = (problem: InputProblem | null): ModelInputsValidationResult =>
  problem ? new engine.ModelInputsValidationResult(...problem) : new engine.ModelInputsValidationResult(true);
