import { distinct } from "../../../foundation/lists/querying.js";
import { derogationSets } from "./derogationSets.js";

/** The acts that an act's notes name as cumulating with it at full rate. */
export function findFullRateCompanions(ngapName: string, table: ReadonlyMap<string, readonly string[]>): string[] {
  const holdsAct = (list: readonly string[]) => list.includes(ngapName);
  const inSets = derogationSets.filter(holdsAct).flat();
  const own = [...(table.get(ngapName) ?? []), ...inSets.filter((name) => name !== ngapName)];
  // An act without an entry of its own is told of the lists that name it.
  return distinct(own.length ? own : [...table.values()].filter(holdsAct).flat());
}
