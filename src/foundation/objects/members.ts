type Accessors = ReadonlyMap<string, PropertyDescriptor>;

const noAccessors: Accessors = new Map();
const accessorsByPrototype = new WeakMap<object, Accessors>();

/**
 * The names of an object's data, for copying, cloning, comparing, sending and building: its own fields in the
 * order in which they were set, then the readable accessors of its class and bases, which no native function lists.
 */
export function memberNames(object: object): string[] {
  const names = Object.keys(object).filter(isSafe);
  for (const [name, accessor] of accessorsOf(object)) {
    if (accessor.get && !Object.hasOwn(object, name)) names.push(name);
  }
  return names;
}

/** The accessor that an object's class, or the nearest of its bases, declares under a name. */
export const findAccessor = (object: object, name: string): PropertyDescriptor | null =>
  accessorsOf(object).get(name) ?? null;

/** Whether a value can go there: an accessor may have no setter, and a method is never replaced by a value. */
export function isSettable(target: object, name: string): boolean {
  const accessor = findAccessor(target, name);
  return accessor ? accessor.set !== undefined : typeof (target as Record<string, unknown>)[name] !== "function";
}

/** Sets a member whose setter may refuse the value. The member then keeps what its setter left. */
export function trySetMember(
  target: object,
  name: string,
  value: unknown,
  onRefused?: (error: unknown, target: object, name: string) => void,
): void {
  try {
    (target as Record<string, unknown>)[name] = value;
  } catch (error) {
    onRefused?.(error, target, name);
  }
}

/** A parsed text may hold a field of this name; setting it on an object would replace the object's class. */
const isSafe = (name: string) => name !== "__proto__";

function accessorsOf(object: object): Accessors {
  const prototype: object | null = Object.getPrototypeOf(object);
  if (!prototype || prototype === Object.prototype) return noAccessors;
  const known = accessorsByPrototype.get(prototype);
  if (known) return known;

  const own = Object.entries(Object.getOwnPropertyDescriptors(prototype)).filter(([, { get, set }]) => get || set);
  const inherited = [...accessorsOf(prototype)].filter(([name]) => !Object.hasOwn(prototype, name));
  const accessors = new Map([...own, ...inherited]);
  accessorsByPrototype.set(prototype, accessors);
  return accessors;
}
