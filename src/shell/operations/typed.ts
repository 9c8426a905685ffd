import type { Constructor } from "../../foundation/model/CtorMapping.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";

/** A host passes either a record of the engine or its plain data. Null gives a new record. */
export const typed = <T extends object>(value: object | null | undefined, Class: Constructor<T>): T =>
  value instanceof Class ? value : buildWithProperties(value, Class);
