import { setPropertyValue } from "../../foundation/model/Observable.js";
import { ValueBag } from "../../foundation/model/ValueBag.js";
import type { Members } from "../../platform/paths.js";
import { ParameterBase } from "./ParameterBase.js";

const identityMembers: readonly string[] = ["Id", "MachineName", "ParameterOwner", "TimeStamp", "TimeStampDatas"];

/** Settings that the user can set back to their defaults. */
export abstract class ParameterWithDefault extends ParameterBase {
  /** Takes the values of another record, the missing ones too, and stays the same stored record. */
  initWith(other: ParameterWithDefault): void {
    for (const name of this._getPropertyNames()) {
      const value: unknown = Reflect.get(other, name);
      if (identityMembers.includes(name) || !this._isPropertySerializable(name, new ValueBag(value, name))) continue;
      setPropertyValue(this as Members, name, value);
    }
  }
}
