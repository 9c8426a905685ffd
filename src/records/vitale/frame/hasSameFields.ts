import { isSameValue } from "../../../foundation/objects/comparer.js";

/** Whether two records agree on plain fields. Dates count by their instant, and all absent values are alike. */
export const hasSameFields = <T>(record: T, other: T, names: readonly (keyof T)[]): boolean =>
  names.every((name) => isSameValue(record[name], other[name]));
