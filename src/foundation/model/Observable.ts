import { isObservableObject } from "../../platform/isObservableObject.js";
import { ObservableArray } from "../../platform/ObservableArray.js";
import { ObservableObject, WithChanges } from "../../platform/ObservableObject.js";
import { assignMember, type Child, type Members, type Names, writePath } from "../../platform/paths.js";
import { InvalidOperationException } from "../exceptions/InvalidOperationException.js";
import { replace } from "../lists/editing.js";
import { findAccessor, memberNames } from "../objects/members.js";
import { formatText } from "../texts/formatText.js";

type Copies = Map<object, object>;

/**
 * An observable copy of an object or list and of what its public members hold. Each object is copied once,
 * whatever leads to it, and keeps its class; what is already observable stays itself, and null gives an empty object.
 */
export function toObservable(value?: null): ObservableObject;
export function toObservable<T>(value: readonly T[]): ObservableArray<T>;
export function toObservable<T extends object>(value: T): T & ObservableObject;
export function toObservable(value?: object | null): unknown {
  if (value == null) return new ObservableObject();
  const copies: Copies = new Map();
  const result = copyOf(value, copies);
  // Private members keep their objects, except those that a public member led to.
  for (const copy of copies.values()) followPrivateMembers(copy as Members, copies);
  return result;
}

function copyOf(value: unknown, copies: Copies): unknown {
  if (!isRecordOrList(value) || isObservableObject(value)) return value;
  const known = copies.get(value);
  if (known) return known;

  if (Array.isArray(value)) {
    const list = new ObservableArray<unknown>();
    copies.set(value, list);
    for (const item of value) list.push(copyOf(item, copies));
    return list;
  }
  const copy: Members = Object.create(observablePrototype(Object.getPrototypeOf(value)));
  copies.set(value, copy);
  for (const name of memberNames(value)) copyMember(value as Members, copy, name, copies);
  return copy;
}

function copyMember(source: Members, copy: Members, name: string, copies: Copies): void {
  const isField = Object.hasOwn(source, name);
  if (isPrivate(name)) {
    if (isField) copy[name] = source[name];
  } else if (isField) {
    copy[name] = copyOf(source[name], copies);
  } else if (findAccessor(source, name)?.set) {
    // The class brings the accessor; copying its value is enough for the private field behind it.
    copyOf(tryRead(source, name), copies);
  }
}

function followPrivateMembers(copy: Members, copies: Copies): void {
  for (const name of Object.keys(copy).filter(isPrivate)) copy[name] = copies.get(copy[name] as object) ?? copy[name];
}

const isPrivate = (name: string) => name.startsWith("_");

/** Dates, promises, tables and the like are values of their own. */
const isRecordOrList = (value: unknown): value is object =>
  Array.isArray(value) || Object.prototype.toString.call(value) === "[object Object]";

function tryRead(source: Members, name: string): unknown {
  try {
    return source[name];
  } catch {
    return null;
  }
}

const observableMembers = Object.entries(Object.getOwnPropertyDescriptors(WithChanges(Object).prototype));
const observablePrototypes = new WeakMap<object, object>();

/** Adds the observable members to a class for its copies; members that the class has itself stay. */
function observablePrototype(prototype: object): object {
  const known = observablePrototypes.get(prototype);
  if (known) return known;
  const added = Object.fromEntries(observableMembers.filter(([name]) => !(name in prototype)));
  const extended = Object.create(prototype, added);
  observablePrototypes.set(prototype, extended);
  return extended;
}

const notAList =
  "La valeur actuelle de la propriété « {0} » sur l'objet de classe « {1} » n'est pas un tableau " +
  "alors que la valeur à affecter à cette propriété est un tableau.";

/**
 * Writes a member, of an observable object or not, and tells the listeners. A list given to a member that holds
 * a list replaces its content, so that the list keeps its own listeners.
 */
export function setPropertyValue<T extends object, A extends Names<T>>(target: T, name: A, value: T[A]): void;
export function setPropertyValue<T extends object, A extends Names<T>, B extends Names<Child<T, A>>>(
  target: T,
  path: `${A}.${B}`,
  value: Child<T, A>[B],
): void;
export function setPropertyValue<
  T extends object,
  A extends Names<T>,
  B extends Names<Child<T, A>>,
  C extends Names<Child<Child<T, A>, B>>,
>(target: T, path: `${A}.${B}.${C}`, value: Child<Child<T, A>, B>[C]): void;
export function setPropertyValue(target: object, path: string, value: unknown): void {
  writePath(target, path, (holder, name) => {
    const current = holder[name];
    if (!Array.isArray(value) || current == null || current === value) return assignMember(holder, name, value);
    if (!Array.isArray(current))
      throw new InvalidOperationException(formatText(notAList, path, holder.constructor.name));
    replace(current, value);
    return true;
  });
}
