import * as Guid from "../../../foundation/identifiers/Guid.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import type { MedicalObject } from "../../core/MedicalObject.js";
import type { AmcSupportBase } from "./AmcSupportBase.js";

/** An insurer's answer to a request for cover (PEC) holds for one prescription, which then gets a record of its own. */
export function ownCopyIfAnswered(support: AmcSupportBase | null | undefined): AmcSupportBase | null {
  if (!support?.PecResponsePresentation) return support ?? null;
  const copy = asNewRecord(buildWithProperties(support, getInstanceOf(support)));
  if (copy.AmcSupportFormula) copy.AmcSupportFormulaId = asNewRecord(copy.AmcSupportFormula).Id;
  return copy;
}

const asNewRecord = <T extends MedicalObject>(record: T): T =>
  Object.assign(record, { Id: Guid.newGuid(), TimeStampDatas: null });
