import type { ModelObject } from "../../../foundation/model/ModelObject.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import type { BaseClass } from "../../../platform/BaseClass.js";

/** Gives a record the identifier of its beneficiary, which the server only takes when there is one. */
export function WithBeneficiaryId<B extends BaseClass<ModelObject>>(Base: B) {
  abstract class OfBeneficiary extends Base {
    VitaleBeneficiaryId: string | null = null;

    override _isPropertySerializable(name: string, bag: ValueBag): boolean {
      if (name === "VitaleBeneficiaryId" && this.VitaleBeneficiaryId == null) return false;
      return super._isPropertySerializable(name, bag);
    }
  }
  return OfBeneficiary;
}
