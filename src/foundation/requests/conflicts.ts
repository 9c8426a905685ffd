import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { buildWithProperties } from "../model/Prototype.js";
import { memberNames, trySetMember } from "../objects/members.js";
import { ConcurrencyContext } from "./ConcurrencyContext.js";
import { ResultStatus } from "./ResultStatus.js";
import { type DataClass, rebuildDatas } from "./rebuildDatas.js";
import type { SaveResult } from "./SaveResult.js";

type ForcedRecord = readonly [name: string, record: object];

/** The only parameter of a forced save. The conflicts of several records can't be settled at once. */
export function getForcedRecord(params: object | null | undefined): ForcedRecord {
  const [first, ...others] = Object.entries(params ?? {});
  if (!first || others.length) throw cannotForce("lorsque le nombre de paramètres de l'url est supérieure à 1");
  if (Array.isArray(first[1])) throw cannotForce("pour une liste d'objet à sauvegarder");
  return first;
}

const cannotForce = (reason: string) =>
  new InvalidOperationException(
    `Actuellement, le forçage de la mise à jour en cas d'erreur d'accès concurrentiel n'est pas implémenté ${reason}.`,
  );

/**
 * Reads the conflict that a failed save reports, and gives it if a forced save may settle it. The result has
 * already read a conflict that has a stamp: that one is left to the user.
 */
export function readConflict(result: SaveResult, dataClass: DataClass | undefined): ConcurrencyContext | null {
  const isStamped = result.ConcurrencyContext !== null;
  if (isConflict(result.Item)) result.ConcurrencyContext = buildWithProperties(result.Item, ConcurrencyContext);
  result.Item = null;

  const conflict = result.ConcurrencyContext;
  if (!conflict?.ServerItem) return null;
  const Class = typeof dataClass === "object" ? dataClass[0] : dataClass;
  const { ServerItem } = conflict;
  if (Class) conflict.ServerItem = rebuildDatas(ServerItem, Array.isArray(ServerItem) ? [Class] : Class);
  return !isStamped && result.Status === ResultStatus.ConcurrencyAccessUpdated ? conflict : null;
}

/** A refused save may also return its record, which describes no conflict. */
const isConflict = (item: unknown): item is object =>
  ["EntityName", "EntityState", "ServerItem"].some((name) => name in Object(item));

/**
 * Gives the server's copy the record's values, and the parameter to save it with. The copy keeps its identity
 * and its version: with the record's version it would conflict again.
 */
export function overwriteServerItem(conflict: ConcurrencyContext, [parameter, record]: ForcedRecord): object {
  const { EntityName, ServerItem } = conflict;
  const kept = ["Id", "TimeStamp", "TimeStampDatas"];
  const keptParts = ["Id", "Ts", "Us", "Dt"].map((suffix) => EntityName + suffix);
  const isKept = (name: string) =>
    name.startsWith("_") || kept.includes(name) || keptParts.some((part) => name.includes(part));

  for (const item of [ServerItem].flat() as object[]) {
    for (const name of memberNames(item)) {
      const value = Reflect.get(record, name);
      if (value !== undefined && !isKept(name)) trySetMember(item, name, value);
    }
  }
  return { [parameter]: ServerItem };
}
