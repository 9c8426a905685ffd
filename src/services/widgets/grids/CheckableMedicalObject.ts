import type { MedicalObject } from "../../../records/core/MedicalObject.js";
import { CheckableObject } from "./CheckableObject.js";

/** A checkable row whose `id` is its record's. */
export class CheckableMedicalObject<Item extends MedicalObject = MedicalObject> extends CheckableObject<Item> {}

// The base's constructor writes its default before the record is attached, so that never reaches the record.
Object.defineProperty(CheckableMedicalObject.prototype, "id", {
  get(this: Partial<CheckableMedicalObject>): string {
    return this.item?.Id ?? "";
  },
  set(this: Partial<CheckableMedicalObject>, id: string) {
    if (this.item) this.item.Id = id;
  },
});
