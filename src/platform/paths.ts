import { notifyChange } from "./changes.js";

export type Members = Record<string, unknown>;

export type Names<T> = keyof T & string;

/** The object that a member holds. */
export type Child<T, Name extends keyof T> = NonNullable<T[Name]>;

/** The first step of a path such as "Treatments[0].Ngap", and what follows it. */
function cutPath(path: string): [name: string, rest: string] {
  const [, name = path, rest = ""] = /^\[?([^.[\]]+)\]?\.?(.*)$/.exec(path) ?? [];
  return [name, rest];
}

/** The member at a path, or undefined where something on the way is missing. */
export function readPath(target: unknown, path: string): unknown {
  const [name, rest] = cutPath(path);
  const value = (target as Members | null | undefined)?.[name];
  return rest ? readPath(value, rest) : value;
}

/**
 * Writes the member at a path. `write` answers whether it changed something; then every object on the way
 * tells its own listeners, the innermost first, each with the path from itself on.
 */
export function writePath(target: object, path: string, write: (holder: Members, name: string) => boolean): boolean {
  const [name, rest] = cutPath(path);
  const holder = target as Members;
  const changed = rest ? writePath(holder[name] as object, rest, write) : write(holder, name);
  if (changed) notifyChange(target, path);
  return changed;
}

/** Assigns a member, and answers whether that changed it. */
export function assignMember(holder: Members, name: string, value: unknown): boolean {
  if (holder[name] === value) return false;
  holder[name] = value;
  return true;
}
