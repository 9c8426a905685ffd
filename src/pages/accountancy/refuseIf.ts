import { type Check, failure } from "../../services/popups/inputsValidation.js";

/** The test only runs when the checks before it have passed, so it may rely on them. */
export const refuseIf =
  (isWrong: () => boolean, property: string, message: string, title: string): Check =>
  () =>
    isWrong() ? failure(property, message, title) : null;
