import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";
import { identifySupportAsNew } from "./identifySupportAsNew.js";

/** An insurer's answer to a request for cover (PEC) holds for one prescription, which then gets a record of its own. */
export function ownCopyIfAnswered(support: AmcSupportBase | null | undefined): AmcSupportBase | null {
  if (!support?.PecResponsePresentation) return support ?? null;
  const copy = buildWithProperties(support, getInstanceOf(support));
  identifySupportAsNew(copy);
  return copy;
}
