/*
 * Checks which zone wins when several records name one.
 */
import { expect, test } from "vitest";
import { eZoneOrigin, eZoneOriginHelper } from "./eZoneOrigin.js";

type Zones = Parameters<typeof eZoneOriginHelper.getZoneOriginInfo>;

// Each row gives the zones in the order locality, patient, treatment, appointment, then the
// expected origin and name. An empty string, null and undefined all count as no zone.
test.each<[Zones, eZoneOrigin, string]>([
  [["L", "P", "T", "R"], eZoneOrigin.Rdv, "R"],
  [["L", "P", "T", ""], eZoneOrigin.Treatment, "T"],
  [["L", "P", null, ""], eZoneOrigin.Patient, "P"],
  [["L", "", null, ""], eZoneOrigin.Locality, "L"],
  [["", null, "", undefined], eZoneOrigin.None, ""],
])("of the zones %j, the most specific one applies", (zones, origin, zone) => {
  expect(eZoneOriginHelper.getZoneOriginInfo(...zones)).toMatchObject({ zoneOrigin: origin, zoneName: zone });
});
