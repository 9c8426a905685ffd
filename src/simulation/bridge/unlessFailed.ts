import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import { globals } from "../../shared.js";
import type { UpdateCallback } from "../user/StepMockerBaseG.js";

/** Goes on once the simulated user has filled a screen in. Nobody could read the box of a failure, so it is thrown. */
export const unlessFailed =
  (goOn: () => void): UpdateCallback =>
  (failure) => {
    if (!failure) return goOn();
    globals.tracer.log(failure.message);
    if (globals.KelmConfig.tsRuntimeMode !== TsRuntimeMode.FullHtml) throw new Exception(failure.message).asMarkup();
  };
