/*
 * Takes the birth fields of an AMO support into a model where they can be changed, and copies them
 * back through the shared helper once the validator accepts them.
 */
import * as IChildBirthDatasHelper from "../../../records/amo/support/IChildBirthDatasHelper.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { AmoSupportModelBase } from "./AmoSupportModelBase.js";

/** A birth on another date than planned, which moves the end of the maternity exemption. */
export class EditMaternityOtherDateModel extends AmoSupportModelBase {
  ChildBirthAtOtherDate = this._amoSupport.ChildBirthAtOtherDate;
  ChildBirthRealDate = this._amoSupport.ChildBirthRealDate;
  MaternityRiskEndDate = this._amoSupport.MaternityRiskEndDate;

  override validateInputs(callback: ValidateCallback): void {
    const result = this._getAmoSupportInputsValidator().validateChildBirth(this);
    // The copy comes before the callback, so a caller told of success finds the new dates on the
    // support.
    if (result.success) IChildBirthDatasHelper.apply(this, this._amoSupport);
    callback(result);
  }
}
