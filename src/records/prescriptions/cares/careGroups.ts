import type { GroupByItem } from "../../../foundation/lists/GroupByItem.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { min, orderBy } from "../../../foundation/lists/ordering.js";
import type { Treatment } from "../treatments/Treatment.js";
import type { TreatmentCare } from "./TreatmentCare.js";

/** The acts by time of day, in the order in which the hours were entered. Those without an hour go together. */
export function groupByPassage(cares: readonly TreatmentCare[]): GroupByItem<Date | null, TreatmentCare>[] {
  const passages = groupBy(cares, (care) => care.getTimeOfDay());
  return orderBy(passages, ({ items }) => min(items, (care) => care.LineNumber ?? null));
}

/** The acts that carry a physiotherapy assessment, and the others. */
export const splitByAssessment = (cares: readonly TreatmentCare[]): Pick<Treatment, "bdks" | "actes"> => ({
  bdks: cares.filter((care) => care.BDK),
  actes: cares.filter((care) => !care.BDK),
});
