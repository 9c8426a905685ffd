import { distinct } from "../../../foundation/lists/querying.js";
import { NgapNamesNurseHelper as names } from "./NgapNamesNurseHelper.js";

/** The ranking knows these from its derogations, not from a speciality's table. */
const derogationGroups = [
  names.AtplePleNgapNames,
  names.AtpluPluNgapNames,
  names.AtpugcPugcNgapNames,
  names.ScapoRsupoCfrdpoNgapNames,
  names.ScapoRsupoNgapNames,
  names.ScapoCfrdpoNgapNames,
  names.ScpapoRsupoCfrdpoNgapNames,
  names.ScpapoRsupoNgapNames,
  names.ScpapoCfrdpoNgapNames,
  names.Prcc19Tac19NgapNames,
  names.Prcc19Taic19NgapNames,
  names.Prcc19Taid19NgapNames,
];

/** The acts that an act's notes name as cumulating with it at full rate. */
export function findFullRateCompanions(ngapName: string, table: ReadonlyMap<string, readonly string[]>): string[] {
  const holdsAct = (list: readonly string[]) => list.includes(ngapName);
  const inGroups = derogationGroups.filter(holdsAct).flat();
  const own = [...(table.get(ngapName) ?? []), ...inGroups.filter((name) => name !== ngapName)];
  // An act without an entry of its own is told of the lists that name it.
  return distinct(own.length ? own : [...table.values()].filter(holdsAct).flat());
}
