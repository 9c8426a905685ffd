import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { BalSv } from "./BalSv.js";

/** Links a professional to a mailbox. */
export class BalSvHp extends MedicalObject {
  HpId?: string | null;
  BalSvId?: string | null;
  /** Only its identity travels. */
  BalSv?: BalSv | null;

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    // A mailbox lists its links and a link can point back to its mailbox, so writing both would go
    // round in a circle. Other names follow the inherited rule.
    return name !== "BalSv" && super._isPropertySerializable(name, bag);
  }

  override ctorMappings(received: object): CtorMappings {
    // The class is taken from engine because BalSv.js already imports this module; the import
    // above is for the type only.
    return { ...super.ctorMappings(received), BalSv: new CtorMappingInfoObject(engine.BalSv) };
  }
}
