import { refuseText } from "../exceptions/refuseText.js";
import type { Constructor } from "./CtorMapping.js";
import { IdentityTable } from "./IdentityTable.js";
import { ObjectBuilder } from "./ObjectBuilder.js";

export { convertTimeStampFormatToDate } from "./receivedTexts.js";

/**
 * Builds a model object, with all that it holds, from a reply of the server or the host. A model object as the
 * source is copied, down to the children that `ctorMappings` names. Without a source the object keeps its defaults.
 */
export function buildWithProperties<T extends object>(
  source: object | null | undefined,
  Class: Constructor<T>,
  sortProperties = true,
  identities = new IdentityTable(),
): T {
  if (!source) return new Class();
  refuseText(source, Class.name);
  identities.references.addSource(source);
  return new ObjectBuilder(identities).build(source, Class, sortProperties);
}

/** Sets what was received, if anything, on an object that stays the same instance. */
export function addProperties(source: object | null | undefined, target: object): void {
  if (!source) return;
  const identities = new IdentityTable();
  identities.references.addSource(source);
  new ObjectBuilder(identities).fill(target, source, true);
}
