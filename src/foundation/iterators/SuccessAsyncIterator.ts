import type { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { engine } from "../../shared.js";
import { toMessageBoxInfo } from "../exceptions/toMessageBoxInfo.js";
import { AsyncIterator } from "./AsyncIterator.js";
import type { Success } from "./Success.js";

/** Runs steps until one fails; an exception ends the run as a failed validation that carries its message box. */
export class SuccessAsyncIterator<R extends Success = InputsValidationResult> extends AsyncIterator<
  R | InputsValidationResult
> {
  protected isSuccess(result: Success): boolean {
    return result.success;
  }

  protected fromException(error: unknown): InputsValidationResult {
    return new engine.InputsValidationResult(toMessageBoxInfo(error));
  }
}
