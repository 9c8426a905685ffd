import { Mutnum } from "../../../codes/amc/Mutnum.js";
import type { ModelObject } from "../../../foundation/model/ModelObject.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import type { BaseClass } from "../../../platform/BaseClass.js";

/** Gives a record the number of a complementary organisation (mutual number). */
export function MutnumClient<B extends BaseClass<ModelObject>>(Base: B) {
  abstract class WithMutnum extends Base {
    _originalMutnum = "";

    /** The name under which the number travels. */
    get Mutnum(): string {
      return this.getOriginalMutnum();
    }

    set Mutnum(number: string | null | undefined) {
      this.setOriginalMutnum(number);
    }

    /** The name that screens bind. */
    get uiMutnum(): string {
      return this.getOriginalMutnum();
    }

    set uiMutnum(number: string | null | undefined) {
      this.setOriginalMutnum(number);
    }

    setOriginalMutnum(number: string | null | undefined): void {
      this._originalMutnum = number ?? "";
    }

    /** The number as it was read or entered; only this one tells basic from complementary AME. */
    getOriginalMutnum(): string {
      return this._originalMutnum;
    }

    getDisplayableMutnum(): string {
      return Mutnum.toStandardMutnum(this.getOriginalMutnum());
    }

    uiGetDisplayableMutnum(): string {
      return this.getDisplayableMutnum();
    }

    uiGetDisplayableMutnumAndDescription(): string {
      const number = this.getDisplayableMutnum();
      const name = Mutnum.toName(number);
      return (name ? `${number} (${name})` : number).trim();
    }

    /** An organisation that the server knows travels by its identifier alone. */
    override _isPropertySerializable(name: string, bag: ValueBag): boolean {
      if (name === "Amc" && Reflect.get(this, "AmcId") != null) return false;
      return super._isPropertySerializable(name, bag);
    }
  }
  return WithMutnum;
}
