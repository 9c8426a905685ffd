import { NullReferenceException } from "../exceptions/NullReferenceException.js";

/** A member that may be absent, and without which the operation has no meaning. */
export function required<T extends object, Name extends keyof T & string>(holder: T, name: Name): NonNullable<T[Name]> {
  const child = holder[name];
  if (child == null) throw new NullReferenceException(`La propriété ${name} vaut null.`);
  return child;
}
