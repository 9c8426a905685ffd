import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { isElectronicInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { isDefined } from "../../../foundation/enums/Enum.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { globals } from "../../../shared.js";
import type { Invoice } from "./Invoice.js";

/** Whether the pricing services (STS) compute the complementary part, as opposed to the engine's own formulas. */
export function isAmcPricingBySts(this: Invoice): boolean {
  if (globals.KelmConfig.stsParams.IsStsDeactivated || !isElectronicInvoicing(this.SecureType)) return false;
  if (!isDefined(AmcFlowType, this.AmcFlowType))
    throw new InvalidEnumException("svEnums.AmcFlowType", this.AmcFlowType);
  if (!this.isElectronicAmcFlow()) return false;
  return this.amcConvention ? !this.amcConvention.StsDeactivated : this.isCmuCOrCoordinatedAcsTpi();
}

/** The complementaries that the STS price without a convention, provided that their rights are open. */
export function isCmuCOrCoordinatedAcsTpi(this: Invoice): boolean {
  return this.getOpenAmcSpecificity()?.isCmuC() === true || this.isAcsTpiFlowByCoordinatedPayment();
}

export function isStsPricingExecuted(this: Invoice): boolean {
  return this._stsPricingExecuted;
}

export function setStsPricingExecution(this: Invoice): void {
  this._stsPricingExecuted = true;
}

export function isBySoftPricingExecuted(this: Invoice): boolean {
  return this._bySoftPricingExecuted;
}

export function setBySoftPricingExecution(this: Invoice): void {
  this._bySoftPricingExecuted = true;
}

/** The complementary part is to be priced again, by the STS or by the engine. */
export function resetStsPricingExecution(this: Invoice): void {
  this._stsPricingExecuted = false;
  this._bySoftPricingExecuted = false;
}

export function updateWithStsPricing(this: Invoice): void {
  this.stsBuffer?.updateInvoiceWithStsPricing(this);
}

export function removeAllStsBuffer(this: Invoice): void {
  for (const line of this.InvoiceItems) line.stsBuffer = null;
  this.stsBuffer = null;
}

export function removeStsVersion(this: Invoice): void {
  this.StsIdentifier = "";
  this.StsVersion = "";
}
