/*
 * Builds a new tour or locality for each test; the values given replace the defaults, null
 * included.
 */
import { Locality } from "./Locality.js";
import { Zone } from "./Zone.js";

export const aZone = (values: Partial<Zone> = {}): Zone =>
  Object.assign(new Zone(), { Id: "zone-1", Name: "nord", PriorityLevel: 1 }, values);

export const aLocality = (values: Partial<Locality> = {}): Locality =>
  Object.assign(new Locality(), { Id: "locality-1", ZipCode: "42000", Name: "SAINT-JEAN" }, values);
