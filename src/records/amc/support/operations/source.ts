/*
 * Tells where a support's data come from, and keeps that source in agreement with the support's
 * class. The questions read `RightsSupportType` and leave its meaning to
 * `RightsSupportTypeHelper`. The setter checks the class before it stores a new source.
 */
import type { RightsSupportType } from "../../../../codes/amc/RightsSupportType.js";
import { RightsSupportTypeHelper } from "../../../../codes/amc/RightsSupportTypeHelper.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import { engine } from "../../../../shared.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

export function isVitaleCardAmcSupport(this: AmcSupportBase): boolean {
  return RightsSupportTypeHelper.isVitaleCardAmcSupport(this.RightsSupportType);
}

export function isVitaleADRiAmcSupport(this: AmcSupportBase): boolean {
  return RightsSupportTypeHelper.isVitaleADRiAmcSupport(this.RightsSupportType);
}

export function isVitaleSourceAmcSupport(this: AmcSupportBase): boolean {
  return RightsSupportTypeHelper.isVitaleSourceAmcSupport(this.RightsSupportType);
}

/** From an attestation, on the patient's file or on a prescription. */
export function isEnteredAmcSupport(this: AmcSupportBase): boolean {
  // Both functions are called apart from the helper, so they can't rely on it as `this`.
  const { isPatientAmcSupport, isPrescriptionAmcSupport } = RightsSupportTypeHelper;
  return isPatientAmcSupport(this.RightsSupportType) || isPrescriptionAmcSupport(this.RightsSupportType);
}

/** A source goes with a class: to change it, clone the support into the other class. */
export function _setRightsSupportType(this: AmcSupportBase, type: RightsSupportType): void {
  // The check comes first: when it throws, the support keeps the source it had.
  checkClass(this, type);
  this._rightsSupportType = type;
}

function checkClass(support: object, type: RightsSupportType): void {
  // An `AmcSupportFromServer` may take any source, as it is exempt from the match between class
  // and type.
  if (support instanceof engine.AmcSupportFromServer) return;
  const Class = RightsSupportTypeHelper.toAmcSupportClass(type);
  // `instanceof` also accepts a class derived from the expected one.
  if (Class && support instanceof Class) return;
  // Two failures share the exception: the type has a class that the support doesn't belong to, or
  // the type leads to no class at all.
  const problem = Class
    ? `à la propriété « RightsSupportType » est incompatible avec un objet de classe « ${support.constructor.name} »`
    : "n'a pas permis de déterminer la classe héritant « AmcSupportBase » correspondante";
  throw new InvalidOperationException(
    `La valeur « ${type} (${RightsSupportTypeHelper.toShortText(type)}) » du paramètre « _rightsSupportType » ${problem}.`,
  );
}
