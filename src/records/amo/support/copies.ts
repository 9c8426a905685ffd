import { RiskType } from "../../../codes/amo/RiskType.js";
import type { Amo } from "../Amo.js";
import type { AmoSupportBase } from "./AmoSupportBase.js";
import { copyFields } from "./copyFields.js";
import * as IChildBirthDatasHelper from "./IChildBirthDatasHelper.js";

export function applySmgInfos(this: AmoSupportBase, other: AmoSupportBase): void {
  copyFields(other, this, ["SmgAmount", "smgAmountZeroConfirmed", "SmgSupport", "smgSupportEditionInvoiceStep"]);
}

export function applyMaternityInfos(this: AmoSupportBase, other: AmoSupportBase): void {
  IChildBirthDatasHelper.apply(other, this);
}

/** Takes what the user entered from the support that this one replaces on an invoice. */
export function applyPrescriptionInfos(
  this: AmoSupportBase,
  other: AmoSupportBase,
  riskType: RiskType | null | undefined,
): void {
  this.applySmgInfos(other);
  this.applyMaternityInfos(other);
  // These risks have a fund of their own, which only the other support holds.
  const hasOwnFund = riskType === RiskType.WorkAccident || riskType === RiskType.FreeCare;
  if (hasOwnFund || isSameFund(this.Amo, other.Amo)) this.Amo = other.Amo;
}

/** The other record then serves better: it has been completed for invoicing. */
function isSameFund(own: Amo | null, other: Amo | null): boolean {
  if (!own || !other || !own.getAmoCode() || own.getAmoCode() !== other.getAmoCode()) return false;
  return own.isNew() || (own.Name != null && own.Name.toLowerCase() === other.Name?.toLowerCase());
}
