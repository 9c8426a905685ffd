/*
 * Groups the lists that a search reads together. They can't be changed through this type, but
 * their rows can, and the search writes operator codes on them.
 */
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcCorrespondence } from "../../../records/amc/normedFiles/AmcCorrespondence.js";
import type { AmcGrouping } from "../../../records/amc/normedFiles/AmcGrouping.js";

/** The three tables, once they are loaded. */
export interface NormedTables {
  readonly conventions: readonly AmcConvention[];
  readonly groupings: readonly AmcGrouping[];
  readonly correspondences: readonly AmcCorrespondence[];
}
