export * from "./Locality.js";
export * from "./WithZone.js";
export * from "./WithZoneAndLocality.js";
export * from "./Zone.js";
