import { ParameterType } from "../../../codes/runtime/ParameterType.js";
import { OutsideKelmConfigParameter } from "./OutsideKelmConfigParameter.js";

/** The weather shown on the home page. */
export class WeatherParameter extends OutsideKelmConfigParameter {
  getParameterType(): ParameterType {
    return ParameterType.WeatherParameter;
  }
}
