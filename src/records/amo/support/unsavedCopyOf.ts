import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import { identifyAsNew } from "../../core/identifyAsNew.js";
import type { AmoSupport } from "./AmoSupport.js";

/**
 * A support for an invoice to change, which the server takes neither for the stored one nor for a change to it. It
 * needs an `Id`: a request writes it once, and the invoices that are split off only name it.
 */
export function unsavedCopyOf(
  support: AmoSupport,
  Class: Constructor<AmoSupport> = getInstanceOf(support),
): AmoSupport {
  const copy = buildWithProperties(support, Class);
  identifyAsNew(copy);
  return toObservable(copy);
}
