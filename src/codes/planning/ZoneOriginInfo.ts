import { engine } from "../../shared.js";
import type { eZoneOrigin } from "./eZoneOrigin.js";

/** The zone (care tour) of an appointment, and which record it comes from. */
export class ZoneOriginInfo {
  constructor(
    public zoneOrigin: eZoneOrigin | null,
    public zoneName: string,
  ) {}

  getZoneOriginText(): string {
    return this.zoneOrigin === null ? "" : engine.eZoneOriginHelper.toText(this.zoneOrigin);
  }

  buildZoneCmbPlaceholder(): string {
    return this.zoneOrigin ? `${this.zoneName} par défaut (${this.getZoneOriginText()})` : "Sélectionnez une tournée";
  }
}
