import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";

/** What a check finds; null when it has nothing to say. */
export type Problem = InputsValidationResult | null;
