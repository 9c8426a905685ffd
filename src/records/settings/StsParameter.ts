import { ParameterType } from "../../codes/runtime/ParameterType.js";
import { globals } from "../../shared.js";
import { ParameterBase } from "./ParameterBase.js";

/** Settings of the services that price the complementary part (STS). */
export class StsParameter extends ParameterBase {
  /** No invoice is priced by STS. */
  IsStsDeactivated = false;
  AskConfirmationBeforeStsAmcPricing = false;
  /** Shows the diagnoses of the comment level too. */
  IsStsCommentVisible = false;
  /** Shows the label of an AMC formula with the formula. */
  IsStsAmcFormulaTextVisible = false;

  static override show(): void {
    ParameterBase._showParamsPopup(
      "Parameter/StsParameter",
      "Parameter/SaveStsParameter",
      globals.KelmConfig.stsParams,
    );
  }

  getParameterType(): ParameterType {
    return ParameterType.StsParameter;
  }
}
