import { InputsValidationResult } from "./InputsValidationResult.js";

/** What the validation of a whole model reports. */
export class ModelInputsValidationResult extends InputsValidationResult {}
