import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import type { ValueBag } from "../../../foundation/model/ValueBag.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { MedicalObject } from "../../core/MedicalObject.js";
import type { Hp } from "./Hp.js";
import { Replacement } from "./Replacement.js";

const clientMembers: readonly string[] = ["PhysicalHp", "HolderHp", "Initials", "FullName"];

/**
 * An executing pair: the holder in whose name acts are invoiced, and the professional who performs them.
 * A titular who works for themselves is on both sides.
 */
export class HpExecute extends MedicalObject {
  PhysicalHpId?: string | null;
  HolderHpId?: string | null;
  PhysicalHp?: Hp | null;
  HolderHp?: Hp | null;
  PhysicalHpFullName?: string | null;
  HolderHpFullName?: string | null;
  /** The initials of who executes. */
  Name?: string | null;
  Initials?: string | null;
  readonly AgendaColor: string = "#FF0000";
  IsCpsReaded = false;
  IsInactivePhysicalHp = false;
  IsInactiveHolderHp = false;
  IsFictionalPhysicalHp = false;
  IsSubstitutePhysicalHp = false;
  IsSubstituteWithCpsPhysicalHp = false;
  Replacements?: Replacement[] | null;
  private _fullName: string | null = null;

  /** A name that was written holds, whatever becomes of the pair. */
  get FullName(): string | null {
    if (!Strings.isNullOrWhiteSpace(this._fullName)) return this._fullName;
    if (this.PhysicalHpFullName == null) return null;
    if (this.isTitular()) return this.PhysicalHpFullName;
    return this.HolderHpId == null ? null : `${this.PhysicalHpFullName} rpl. ${this.HolderHpFullName ?? ""}`;
  }

  set FullName(name: string | null) {
    this._fullName = name;
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return !clientMembers.includes(name) && super._isPropertySerializable(name, bag);
  }

  override ctorMappings(): CtorMappings {
    return {
      PhysicalHp: new CtorMappingInfoObject(engine.Hp),
      HolderHp: new CtorMappingInfoObject(engine.Hp),
      Replacements: new CtorMappingInfoArray(Replacement),
    };
  }

  /** The professionals don't lead back to their pairs, so that an invoice holds no cycle. */
  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    for (const hp of [this.HolderHp, this.PhysicalHp]) {
      if (!hp) continue;
      hp.HpExecuteHolders = null;
      hp.HpExecutePhysicals = null;
    }
  }

  override toString(): string {
    return this.HolderHp?.getDescription() ?? super.toString();
  }

  isTitular(): boolean {
    return (this.PhysicalHpId ?? null) === (this.HolderHpId ?? null);
  }

  isSubstitute(): boolean {
    return !this.isTitular();
  }

  toStringPhysicalHpState(): string {
    return this.IsInactivePhysicalHp ? "- Inactif" : "";
  }
}
