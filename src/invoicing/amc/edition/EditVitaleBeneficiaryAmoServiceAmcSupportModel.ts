import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";

/** Shows Vitale data that hold only a beneficiary's AMO service, of which nothing can be edited. */
export class EditVitaleBeneficiaryAmoServiceAmcSupportModel extends EditAmcSupportModelBase {
  override validateInputs(onValidated: ValidateCallback): void {
    onValidated(new ModelInputsValidationResult(true));
  }
}
