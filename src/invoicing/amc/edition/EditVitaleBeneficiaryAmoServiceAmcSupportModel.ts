import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { EditAmcSupportModelBase } from "./EditAmcSupportModelBase.js";
import type { Validated } from "./validation/steps.js";

/** Shows Vitale data that hold only a beneficiary's AMO service, of which nothing can be edited. */
export class EditVitaleBeneficiaryAmoServiceAmcSupportModel extends EditAmcSupportModelBase {
  override validateInputs(onValidated: Validated): void {
    onValidated(new ModelInputsValidationResult(true));
  }
}
