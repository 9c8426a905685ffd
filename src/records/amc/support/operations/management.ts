import { AmcManagementType, AmcManagementTypeHelper } from "../../../../codes/amc/AmcManagementType.js";
import { eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../../../../codes/amc/eAcsTpiFlowType.js";
import { isOneOf } from "../../../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import type { AmoSupport } from "../../../amo/support/AmoSupport.js";
import { AmcManagementContext } from "../AmcManagementContext.js";
import type { AmcSupportBase } from "../AmcSupportBase.js";

const needsAttestation = isOneOf(
  AmcManagementType.AttestationRequired,
  AmcManagementType.AttestationRequiredElseSingle,
  AmcManagementType.AttestationRequiredElseNoAmc,
);

/** Computes what the support holds and how it is managed: call it last, and again after any change to either support. */
export function setAmoSupport(this: AmcSupportBase, amoSupport: AmoSupport | null | undefined): void {
  this._amoSupport = amoSupport ?? null;
  this.amoSupportSetted = true;
  this.setDesiredAcsTpiFlowType(eAcsTpiFlowType.None);
}

/** Computes the types again for an invoice's ACS flow; an invoice that chose none follows the practice's setting. */
export function setDesiredAcsTpiFlowType(this: AmcSupportBase, flow: eAcsTpiFlowType | null | undefined): void {
  const context = new AmcManagementContext(this, eAcsTpiFlowTypeHelper.effectiveFlow(flow));
  this._desiredAcsTpiFlowType = flow ?? eAcsTpiFlowType.None;
  this.DataType = context.amcDataType;
  this.ContentType = context.amcSupportContentType;
  this._computedManagementType = context.amcManagementType;
  if (!this.isEnteredAmcSupport()) this.ManagementType = context.amcManagementType;
}

export function getAmoSupport(this: AmcSupportBase): AmoSupport | null {
  return this._amoSupport;
}

export function isAmoSupportSetted(this: AmcSupportBase): boolean {
  return this.amoSupportSetted;
}

export function checkIfAmoSupportSetted(this: AmcSupportBase): void {
  if (this.amoSupportSetted) return;
  throw new InvalidOperationException("Le support AMO du support AMC n'a pas été affecté par « setAmoSupport ».");
}

export function getComputedManagementType(this: AmcSupportBase): AmcManagementType {
  return this._computedManagementType;
}

/** The complementary part goes to its insurer in a DRE. */
export function isSeparateManagement(this: AmcSupportBase): boolean {
  this.checkIfAmoSupportSetted();
  return AmcManagementTypeHelper.isSeparateManagement(this.getComputedManagementType());
}

/** The complementary part goes to the mandatory insurer in the FSE. */
export function isSingleManagement(this: AmcSupportBase): boolean {
  this.checkIfAmoSupportSetted();
  return AmcManagementTypeHelper.isSingleManagement(this.getComputedManagementType());
}

/** Only a paper attestation can tell which of the two it is. */
export function isManagementTypeAttestationRequired(this: AmcSupportBase): boolean {
  this.checkIfAmoSupportSetted();
  return needsAttestation(this.getComputedManagementType());
}
