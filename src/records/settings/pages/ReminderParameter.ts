import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { addProperties } from "../../../foundation/model/Prototype.js";
import { ParameterBase } from "../ParameterBase.js";

/** The user's preferences of any kind. */
export class ReminderParameter extends ParameterBase {
  getParameterType(): ParameterType {
    return ParameterType.ReminderParameter;
  }

  /** Calls back whatever the outcome; a failure is shown first. */
  save(callback: () => void): void {
    ParameterBase._saveParams("Parameter/SaveReminderParameter", this, (result) => {
      if (!result.isSuccess()) return result.showError(() => callback());
      addProperties(result.Item, this);
      callback();
    });
  }
}
