/*
 * Adds to a base class a locality, its identity, and copies of its name, postcode and tour name. A
 * choice made by the user goes through `updateLocality`, which sets all five fields together; a
 * rebuild from received data refreshes the copies in `finalizeCtorMappings`. The methods call
 * `super`, so the mixin can be stacked on a base that has mappings of its own.
 */
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { setPropertyValue } from "../../foundation/model/Observable.js";
import type { ValueBag } from "../../foundation/model/ValueBag.js";
import * as Strings from "../../foundation/texts/Strings.js";
import type { BaseClass } from "../../platform/BaseClass.js";
import { globals } from "../../shared.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import type { MedicalObject } from "../core/MedicalObject.js";
import { Locality } from "./Locality.js";
import { selectPlace } from "./selectPlace.js";

/** Gives a record a locality: `class Amo extends WithLocality(MedicalObject)`. */
export function WithLocality<Base extends BaseClass<MedicalObject>>(base: Base) {
  abstract class Located extends base {
    Locality?: Locality | null;
    LocalityId?: string | null;
    // Copies, for the lists that don't load the locality.
    LocalityName?: string | null;
    LocalityZC?: string | null;
    LocalityZoneName?: string | null;

    /**
     * The callback runs after the update, so it finds the record already filled in.
     */
    static selectNewLocality(record: Pick<Located, "updateLocality">, callback?: (locality: Locality) => void): void {
      selectPlace("Locality", (locality) => {
        record.updateLocality(locality);
        callback?.(locality);
      });
    }

    localityDescription(): string {
      return [this.LocalityZC, this.LocalityName].filter((part) => !Strings.isNullOrWhiteSpace(part)).join(" - ");
    }

    updateLocality(locality: Locality | null): void {
      // Null means that there is no locality, and an empty text that it has no tour. The loaded
      // tour's name wins over the copy.
      const zoneName = locality && (locality.Zone?.Name ?? locality.ZoneName ?? "");
      // `setPropertyValue` announces the change to listeners, which a plain assignment wouldn't
      // do.
      setPropertyValue(this, "Locality", locality);
      setPropertyValue(this, "LocalityId", locality?.Id ?? null);
      setPropertyValue(this, "LocalityName", locality?.Name ?? null);
      setPropertyValue(this, "LocalityZC", locality?.ZipCode ?? null);
      setPropertyValue(this, "LocalityZoneName", zoneName);
    }

    /** A phone's host wants the locality itself; from a web page only its identity travels. */
    override _isPropertySerializable(name: string, bag: ValueBag): boolean {
      if (name === "Locality" && globals.KelmConfig.isInHtml) return false;
      return super._isPropertySerializable(name, bag);
    }

    override ctorMappings(received: object): CtorMappings {
      return { ...super.ctorMappings(received), Locality: new CtorMappingInfoObject(Locality) };
    }

    override finalizeCtorMappings(): void {
      super.finalizeCtorMappings();
      // Without the object, the copies received stay as they are: they are all that a list has to
      // show.
      if (!this.Locality) return;
      this.LocalityName = this.Locality.Name;
      this.LocalityZC = this.Locality.ZipCode;
      // A locality received without its tour leaves the copied tour name alone.
      if (this.Locality.Zone) this.LocalityZoneName = this.Locality.Zone.Name;
    }
  }
  return Located;
}
