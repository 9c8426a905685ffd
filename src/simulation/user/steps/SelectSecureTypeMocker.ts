/*
 * Sets the secure type of the prescription and reports success. If the entry is stopped over that
 * type, stopped decides whether the scenario may accept it: an obsolete regime makes it a normal
 * end, and anything else throws.
 */
import { RegimeCodeHelper } from "../../../codes/amo/RegimeCode.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { SelectSecureTypeModel } from "../../../wizard/steps/secureType/SelectSecureTypeModel.js";
import type { Assertions } from "../Assertions.js";
import { StepMockerBaseG, type UpdateCallback } from "../StepMockerBaseG.js";

interface Options {
  secureType: SecureType;
  assert?: Assertions | null;
  onObsoleteRegimeCode?: (() => void) | null;
}

export class SelectSecureTypeMocker extends StepMockerBaseG<SelectSecureTypeModel, Options> {
  getStep(): InvoiceStep {
    return InvoiceStep.SelectSecureType;
  }

  updateModel(model: SelectSecureTypeModel, report: UpdateCallback): void {
    model.prescription.SecureType = this.options.secureType;
    report(null);
  }

  /** The only refusal that a scenario may expect is that of a dissolved regime. */
  override stopped(model: SelectSecureTypeModel): void {
    const regime = model.getObsoleteRegimeCode();
    // A true answer from isRegimeNoStillExisting means that the regime is gone. A code that the
    // model calls obsolete but the helper doesn't confirm is therefore refused, as is a missing
    // code.
    if (regime == null || !RegimeCodeHelper.isRegimeNoStillExisting(regime)) {
      throw new InvalidOperationException(
        "Arrêt anormal de la saisie de la prescription suite à l'invalidation du mode de sécurisation de la prescription.",
      );
    }
    // This assertion can't fail: it puts the expected stop on record. It is optional, like the
    // callback after it.
    this.options.assert?.ok(
      true,
      `Arrêt normal de la saisie de la prescription suite à l'invalidation du mode de sécurisation de la prescription car le régime d'affiliation du patient n'existe plus : régime ${regime} - ${RegimeCodeHelper.toText(regime)}`,
    );
    this.options.onObsoleteRegimeCode?.();
  }
}
