/*
 * Gives a record a tour, its identity and a copy of its name. The user's choice reaches the three
 * fields through `updateZone`; data received from outside is rebuilt by the mappings, after which
 * the copy is refreshed from the tour.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { selectPlace } from "./selectPlace.js";
import { Zone } from "./Zone.js";

/** A record that belongs to a care tour. */
export class WithZone extends MedicalObject {
  /** Only its identity travels. */
  Zone?: Zone | null;
  ZoneId?: string | null;
  /** A copy, for the lists that don't load the tour. */
  ZoneName?: string | null;

  static $$selectNewZone(record: WithZone, callback?: (zone: Zone) => void): void {
    selectPlace("Zone", (zone) => {
      record.updateZone(zone);
      callback?.(zone);
    });
  }

  /**
   * Null clears the identity and the copy along with the tour, so that none of them outlives it.
   */
  updateZone(this: WithZone, zone: Zone | null): void {
    setPropertyValue(this, "Zone", zone);
    setPropertyValue(this, "ZoneId", zone?.Id ?? null);
    setPropertyValue(this, "ZoneName", zone?.Name ?? null);
  }

  override _isPropertySerializable(name: string, bag: ValueBag): boolean {
    return name !== "Zone" && super._isPropertySerializable(name, bag);
  }

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), Zone: new CtorMappingInfoObject(Zone) };
  }

  override finalizeCtorMappings(): void {
    super.finalizeCtorMappings();
    // Only a loaded tour replaces the copy; otherwise the name received is kept.
    if (this.Zone) this.ZoneName = this.Zone.Name;
  }
}
