import { WithLocality } from "./WithLocality.js";
import { WithZone } from "./WithZone.js";

/** A record with a locality and a tour of its own, which may differ from the locality's. */
export class WithZoneAndLocality extends WithLocality(WithZone) {}
