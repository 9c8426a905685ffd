import type { ValueBag } from "../../foundation/model/ValueBag.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { isDeletionFlagSent } from "./deletion.js";

/** A record that editing flags instead of removing it from its list, so that the server hears of its deletion. */
export class WithIsDeletedMedicalObject extends MedicalObject {
  static readonly WithIsDeletedMedicalObjectProperties = { isDeleted: "isDeleted" } as const;

  isDeleted?: boolean;

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return super._isPropertySerializable(name, bag) || (name === "isDeleted" && isDeletionFlagSent());
  }
}
