import { isObservableObject } from "../../platform/isObservableObject.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import type { Constructor } from "../model/CtorMapping.js";
import { toObservable } from "../model/Observable.js";
import { isSettable, memberNames, trySetMember } from "./members.js";

/**
 * Gives the target the members of the source, in the order of their names and through the target's setters. Both
 * then share what the members hold, except that an observable list becomes a plain one.
 */
export function memberwiseCopy(source: object, target: object, excludedNames: readonly string[] = []): void {
  for (const name of memberNames(source).sort()) {
    if (excludedNames.includes(name) || !isSettable(target, name)) continue;
    const value: unknown = Reflect.get(source, name);
    if (typeof value !== "function") trySetMember(target, name, value instanceof ObservableArray ? [...value] : value);
  }
}

/** An object of the given class with the members of the source, observable if the source is. */
export function memberwiseClone<T extends object>(
  source: object,
  Class: Constructor<T>,
  excludedNames?: readonly string[],
): T {
  const clone = new Class();
  memberwiseCopy(source, clone, excludedNames);
  return isObservableObject(source) ? toObservable(clone) : clone;
}
