/*
 * Gives the agenda's print settings the parameter type under which the inherited code handles
 * them.
 */
import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { ParameterBase } from "../ParameterBase.js";

/** How the agenda is printed. */
export class AgendaPrintParameter extends ParameterBase {
  getParameterType(): ParameterType {
    return ParameterType.AgendaPrintParameter;
  }
}
