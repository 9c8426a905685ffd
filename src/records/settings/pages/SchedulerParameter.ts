/*
 * Gives the scheduler's settings their parameter type and a direct save, which passes the whole
 * result on to the caller.
 */
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import type { SaveResult } from "../../../foundation/requests/SaveResult.js";
import { ParameterBase } from "../ParameterBase.js";
import { OutsideKelmConfigParameter } from "./OutsideKelmConfigParameter.js";

/** The scheduler saves its settings itself: they have no page. */
export class SchedulerParameter extends OutsideKelmConfigParameter {
  getParameterType(): ParameterType {
    return ParameterType.SchedulerParameter;
  }

  /**
   * This method shows no failure and copies nothing back from the saved item; both are left to the
   * callback.
   */
  save(callback: (result: SaveResult<SchedulerParameter>) => void): void {
    ParameterBase._saveParams<SchedulerParameter>("Parameter/SaveSchedulerParameter", this, callback);
  }
}
