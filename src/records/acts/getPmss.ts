import { orderBy } from "../../foundation/lists/ordering.js";
import type { Pmss } from "./prices/Pmss.js";

/** The monthly social-security ceiling in force at a date. */
export function getPmss(pmsses: readonly Pmss[], refDate: Date): Pmss | null {
  const begun = pmsses.filter(({ ApplicationDate }) => ApplicationDate != null && ApplicationDate <= refDate);
  return orderBy(begun, ({ ApplicationDate }) => ApplicationDate).at(-1) ?? null;
}
