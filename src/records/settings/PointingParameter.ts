/*
 * Keeps one record of pointing settings in the configuration and opens the shared editing popup on
 * it. Loading, copying and saving are left to ParameterBase.
 */
import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { globals } from "../../shared.js";
import { type EditionCallback, ParameterBase } from "./ParameterBase.js";

/** The pointing settings; only their page and the server read them. */
export class PointingParameter extends ParameterBase {
  /**
   * The callback gets true after a successful save and false after a cancel; it may be left out.
   */
  static override show(onEdited?: EditionCallback | null): void {
    globals.KelmConfig.pointingParams ??= new PointingParameter();
    const settings = globals.KelmConfig.pointingParams;
    ParameterBase._showParamsPopup(
      "Parameter/PointingParameter",
      "Parameter/SavePointingParameter",
      settings,
      onEdited,
    );
  }

  getParameterType(): ParameterType {
    return ParameterType.PointingParameter;
  }
}
