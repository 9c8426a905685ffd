import { isObservableObject } from "../../platform/isObservableObject.js";
import { memberNames } from "./members.js";

/**
 * Deep equality. Functions are all equal, a missing member equals null, and a computed one counts like a field.
 * Objects of two classes can only be equal where both have the same methods.
 */
export const isEquals = (first: unknown, second: unknown): boolean => areEqual(first, second, new Map());

/** The objects that each object has been compared with so far. */
type Compared = Map<object, Set<object>>;

function areEqual(first: unknown, second: unknown, compared: Compared): boolean {
  if (first === second) return true;
  if (first == null || second == null) return (first ?? second) == null;
  if (typeof first === "function") return typeof second === "function";
  if (typeof first !== "object" || typeof second !== "object") return false;
  if (first instanceof Date || second instanceof Date) {
    return first instanceof Date && second instanceof Date && first.getTime() === second.getTime();
  }
  // A child may point back to its parent. The first comparison of a pair finds any difference.
  const partners = compared.get(first) ?? new Set();
  if (partners.has(second)) return true;
  compared.set(first, partners.add(second));
  return haveEqualContents(first, second, compared);
}

function haveEqualContents(first: object, second: object, compared: Compared): boolean {
  if (first instanceof Map && second instanceof Map) return areEqual([...first], [...second], compared);
  if (first instanceof Set && second instanceof Set) return areEqual([...first], [...second], compared);
  if (Array.isArray(first) || Array.isArray(second)) {
    if (!Array.isArray(first) || !Array.isArray(second) || first.length !== second.length) return false;
    return first.every((item, i) => areEqual(item, second[i], compared));
  }
  // What screens listen to is never taken for another.
  if (isObservableObject(first) || isObservableObject(second)) return false;
  const isSameClass = Object.getPrototypeOf(first) === Object.getPrototypeOf(second);
  const namesOf = (object: object) =>
    isSameClass ? memberNames(object) : [...memberNames(object), ...declaredNames(object)];
  const names = new Set([...namesOf(first), ...namesOf(second)]);
  return [...names].every((name) => areEqual(Reflect.get(first, name), Reflect.get(second, name), compared));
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
