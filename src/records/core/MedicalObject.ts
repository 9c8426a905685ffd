import type { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { missingFilterValue } from "../../foundation/enums/missingFilterValue.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { ModelObject } from "../../foundation/model/ModelObject.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";

/** The server fills these and wants none of them back. */
const serverMembers: readonly string[] = ["UserStamp", "MedicalType", "ContainsHealthData"];

/** Base of everything that the server stores. */
export class MedicalObject extends ModelObject {
  /** The server gives it, or `newGuid` where a new record must be told apart before it is saved. */
  Id: string | null = null;
  TimeStamp: Date | null = null;
  /** The version that the record was read in; the server refuses to save over a later one. */
  TimeStampDatas: string | null = null;
  UserStamp: string | null = null;
  MedicalType: eMedicalType | null = null;
  ContainsHealthData: boolean | null = null;

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    if (serverMembers.includes(name) || (name === "Id" && Guid.isNullOrEmpty(this.Id))) return false;
    return super._isPropertySerializable(name, bag);
  }

  /** Whether the server doesn't know the record yet. */
  isNew(): boolean {
    return !this.TimeStampDatas || !this.Id || Guid.isEmpty(this.Id);
  }

  /** The text by which lists find the record; the records that lists show give their own. */
  getFilterValue(): string | null | undefined {
    return missingFilterValue(this);
  }

  isReadOnly(): boolean {
    return false;
  }
}
