import type { Constructor } from "../model/CtorMapping.js";

/** The class of an object, to build another of its kind. An observable copy has the class of its original. */
export const getInstanceOf = <T extends object>(value: T): Constructor<T> => value.constructor as Constructor<T>;
