/*
 * Compares the engine's list functions with plain JavaScript that does the same work on the same
 * 100,000 items. Both benchmarks share `acts`, so neither side may change it.
 */
import { groupBy } from "../../src/foundation/lists/groupBy.js";
import { orderBy } from "../../src/foundation/lists/ordering.js";
import { type Benchmark, ratioOf } from "./Benchmark.js";

/**
 * The factor and the prime modulus scatter the numbers without repeating one: item 1 gets 7919,
 * hence "patient 919" and day 254 of the year. Amounts are thus unique, while patients and dates
 * repeat often enough to form groups.
 */
const acts = Array.from({ length: 100_000 }, (_, i) => {
  const number = (i * 7919) % 100_003;
  return { amount: number, patient: `patient ${number % 1000}`, date: new Date(2024, 0, number % 365, 8) };
});

export const ordering: Benchmark = {
  name: "ordering 100,000 items by number, text and date, against the native sort",
  limit: 2,
  // The native sort works in place, so each yardstick sorts a copy.
  measure: () =>
    ratioOf(
      () => [orderBy(acts, (act) => act.amount), orderBy(acts, (act) => act.patient), orderBy(acts, (act) => act.date)],
      () => [
        [...acts].sort((a, b) => a.amount - b.amount),
        [...acts].sort((a, b) => (a.patient < b.patient ? -1 : a.patient > b.patient ? 1 : 0)),
        [...acts].sort((a, b) => a.date.getTime() - b.date.getTime()),
      ],
    ),
};

export const grouping: Benchmark = {
  name: "grouping 100,000 items by text and date, against a loop that fills a map",
  limit: 2,
  measure: () =>
    ratioOf(
      () => [groupBy(acts, (act) => act.patient), groupBy(acts, (act) => act.date)],
      () => [fillMap((act) => act.patient), fillMap((act) => act.date.getTime())],
    ),
};

/**
 * A map compares dates as objects, so the caller passes their time as the key.
 */
function fillMap(keySelector: (act: (typeof acts)[number]) => unknown) {
  const groups = new Map<unknown, typeof acts>();
  for (const act of acts) {
    const key = keySelector(act);
    const group = groups.get(key);
    if (group) group.push(act);
    else groups.set(key, [act]);
  }
  return groups;
}
