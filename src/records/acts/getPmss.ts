import { orderBy } from "../../foundation/lists/ordering.js";

/** The monthly social-security ceiling in force at a date. */
export function getPmss<T extends { readonly ApplicationDate?: Date | null }>(
  pmsses: readonly T[],
  refDate: Date,
): T | null {
  const begun = pmsses.filter(({ ApplicationDate }) => ApplicationDate != null && ApplicationDate <= refDate);
  return orderBy(begun, ({ ApplicationDate }) => ApplicationDate).at(-1) ?? null;
}
