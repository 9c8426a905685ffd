import { ownCopyOf } from "../../core/sharedSupports.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

/** An insurer's answer to a request for cover (PEC) holds for one prescription, which then gets a record of its own. */
export function ownCopyIfAnswered(support: AmcSupportBase | null | undefined): AmcSupportBase | null {
  return support?.PecResponsePresentation ? ownCopyOf(support) : (support ?? null);
}
