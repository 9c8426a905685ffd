/*
 * Turns received data into instances of a given class, after checking that a list arrives exactly
 * where one is announced. Each item then goes through `rebuild`, which reads dates, lets plain
 * values pass and builds the other objects.
 */
import { toAnyDate } from "../dates/serverDates.js";
import { ArgumentTypeException } from "../exceptions/ArgumentTypeException.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import type { Constructor } from "../model/CtorMapping.js";
import { IdentityTable } from "../model/IdentityTable.js";
import { buildWithProperties } from "../model/Prototype.js";

/** The class of received data, also `String`, `Number` or `Boolean`. `[Patient]` stands for a list of patients. */
export type DataClass = Constructor | readonly [Constructor];

/**
 * The plain types come first, so that `Number` gives `number` and not its wrapper object;
 * `[Number]` then gives `number[]`.
 */
export type Rebuilt<C> = C extends typeof String | typeof Number | typeof Boolean
  ? ReturnType<C>
  : C extends readonly [infer Item]
    ? Rebuilt<Item>[]
    : C extends Constructor<infer T>
      ? T
      : unknown;

/** Builds objects from received data; a record that several items of a list hold is one instance. */
export function rebuildDatas<const C extends DataClass>(data: unknown, type: C): Rebuilt<C> | null {
  if (data == null) return null;
  // A new table for each call: instances are shared within one list, not between two replies.
  const identities = new IdentityTable();
  const isList = Array.isArray(data);
  if (typeof type === "function") {
    if (isList) throw new ArgumentTypeException(type.name, "Array");
    return rebuild(data, type, identities) as Rebuilt<C>;
  }
  if (!isList) throw new ArgumentTypeException("Array", typeof data);
  return data.map((item) => rebuild(item, type[0], identities)) as Rebuilt<C>;
}

function rebuild(item: unknown, Class: Constructor, identities: IdentityTable): unknown {
  if (typeof item === "string" && Class === Date) return toDate(item);
  // Plain values aren't converted: "3" stays a string even under `Number`. A missing item becomes
  // null.
  if (typeof item !== "object" || item === null || item instanceof Date) return item ?? null;
  return buildWithProperties(item, Class, true, identities);
}

function toDate(text: string): Date {
  const date = toAnyDate(text);
  if (!date) throw new InvalidOperationException(`Impossible d'obtenir une date à partir de ${text}`);
  return date;
}
