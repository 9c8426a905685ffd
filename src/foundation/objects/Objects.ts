import { isObservableObject } from "../../platform/isObservableObject.js";
import { memberNames } from "./members.js";

/**
 * Deep equality. Functions are all equal, a missing member equals null, and a computed one counts like a field.
 * Objects of two classes can only be equal where both have the same methods.
 */
export function isEquals(first: unknown, second: unknown): boolean {
  if (first === second) return true;
  if (first == null || second == null) return (first ?? second) == null;
  if (typeof first === "function") return typeof second === "function";
  if (typeof first !== "object" || typeof second !== "object") return false;
  if (first instanceof Date || second instanceof Date) {
    return first instanceof Date && second instanceof Date && first.getTime() === second.getTime();
  }
  if (Array.isArray(first) || Array.isArray(second)) {
    if (!Array.isArray(first) || !Array.isArray(second) || first.length !== second.length) return false;
    return first.every((item, i) => isEquals(item, second[i]));
  }
  // What screens listen to is never taken for another.
  if (isObservableObject(first) || isObservableObject(second)) return false;
  const isSameClass = Object.getPrototypeOf(first) === Object.getPrototypeOf(second);
  const namesOf = (object: object) =>
    isSameClass ? memberNames(object) : [...memberNames(object), ...declaredNames(object)];
  const names = new Set([...namesOf(first), ...namesOf(second)]);
  return [...names].every((name) => isEquals(Reflect.get(first, name), Reflect.get(second, name)));
}

/** The names of all that the classes of an object declare, methods included. */
function declaredNames(object: object): string[] {
  const prototype: object | null = Object.getPrototypeOf(object);
  if (!prototype || prototype === Object.prototype) return [];
  return [...Object.getOwnPropertyNames(prototype), ...declaredNames(prototype)];
}

/** The same for equal contents, whatever the order of the fields. */
export function getHashCode(value: unknown): number {
  if (value === undefined || typeof value === "function") return 0;
  const content = typeof value === "object" ? hashObject(value ?? {}) : hashText(String(value));
  return content + hashText(typeof value);
}

const hashText = (text: string): number => {
  let hash = 0;
  for (let i = 0; i < text.length; i++) hash = (Math.imul(hash, 31) + text.charCodeAt(i)) | 0;
  return hash;
};

const hashObject = (object: object): number =>
  Object.entries(object).reduce((sum, [name, value]) => sum + hashText(name + getHashCode(value)), 0);

/**
 * Copies the source's data onto the target, computed members included, and returns the names copied. Functions
 * stay behind, and children are shared. A member that the target can only read keeps its value.
 */
export function copyProperties(
  source: object,
  target: object,
  names: readonly string[] = memberNames(source),
  excludedNames: readonly string[] = [],
): string[] {
  const copied: string[] = [];
  for (const name of names) {
    const value: unknown = Reflect.get(source, name);
    if (typeof value === "function" || excludedNames.includes(name)) continue;
    Reflect.set(target, name, value);
    copied.push(name);
  }
  return copied;
}
