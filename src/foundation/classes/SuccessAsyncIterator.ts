import type { InputsValidationResult } from "../../services/popupModel/InputsValidationResult.js";
import { engine } from "../../shared.js";
import { toMessageBoxInfo } from "../exceptions/toMessageBoxInfo.js";
import { AsyncIterator } from "./AsyncIterator.js";
import type { Success } from "./Success.js";

type Outcome = Success & Partial<InputsValidationResult>;

/** Runs steps until one fails; an exception ends the run as a failed validation that carries its message box. */
export class SuccessAsyncIterator extends AsyncIterator<Outcome> {
  protected isSuccess(result: Outcome): boolean {
    return result.success;
  }

  protected fromException(error: unknown): Outcome {
    return new engine.InputsValidationResult(toMessageBoxInfo(error));
  }
}
