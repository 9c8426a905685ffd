import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";

const typeNameOf = (value: unknown) => (value == null ? String(value) : value.constructor.name);

/** Binds a function to its object and its first arguments. Only the host's code calls it, hence the checks. */
export function proxy(fn: unknown, thisArg: unknown, ...first: unknown[]): (...values: unknown[]) => unknown {
  if (typeof fn !== "function") throw new ArgumentTypeException("Function", typeNameOf(fn), "fn");
  if (!(thisArg instanceof Object)) throw new ArgumentTypeException("Object", typeNameOf(thisArg), "thisArg");
  return fn.bind(thisArg, ...first);
}
