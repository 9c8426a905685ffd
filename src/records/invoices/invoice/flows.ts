/*
 * Tells from an invoice's two flow types and its two third-paying flags which insurers are
 * involved, whether the AMC part travels electronically and what the care sheet claims as third
 * paying. The flags are written through setters that accept real booleans and nothing else, and
 * the answers are worked out from the current fields at each call. The last functions deal with
 * single management, where the AMC flag depends on the AMO flag and one payment covers both parts.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { InvoicingFlowType, InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import { ReimbursementScope } from "../../../codes/invoices/ReimbursementScope.js";
import { FseDreStateHelper } from "../../../codes/transmission/FseDreState.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import { single } from "../../../foundation/lists/elements.js";
import { round } from "../../../foundation/texts/amounts.js";
import type { Invoice } from "./Invoice.js";

const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre } = AmcFlowType;

const isWithoutAmc = isOneOf(None, NoAmcFlow);
/**
 * A flow type in neither this list nor the one above still has a complementary, but not an
 * electronic one.
 */
const isElectronic = isOneOf(InFse, InFseByCoordinatedManagement, InDre);

/** Whether a care sheet, electronic or on paper, goes to the mandatory insurer. */
export function isAmoFlow(this: Invoice): boolean {
  return InvoicingFlowTypeHelper.isFseAtLeast(this.FlowType) || InvoicingFlowTypeHelper.isFspAtLeast(this.FlowType);
}

export function hasComplementary(this: Invoice): boolean {
  return !isWithoutAmc(this.AmcFlowType);
}

/**
 * The same function under a second name, so a change to one changes both.
 */
export const isAmcFlow = hasComplementary;

export function isElectronicAmcFlow(this: Invoice): boolean {
  return isElectronic(this.AmcFlowType);
}

/** Recomputes nothing, like its counterpart. */
export function setAmoThirdPaying(this: Invoice, flag: boolean): void {
  this.AmoPayingThird = checkedFlag(flag);
}

export function setAmcThirdPaying(this: Invoice, flag: boolean): void {
  this.AmcPayingThird = checkedFlag(flag);
}

/** A host's text "false" would count as third paying. */
function checkedFlag(flag: unknown): boolean {
  if (typeof flag === "boolean") return flag;
  // Null and undefined have no constructor to name, so both are reported as "null"; the text
  // "false" is reported as String.
  throw new ArgumentTypeException("Boolean", flag?.constructor.name ?? "null", "flag");
}

export function getAmcThirdPayingService(this: Invoice): AmcThirdPayingService {
  return this.AmcPayingThird ? AmcThirdPayingService.ThirdPaying : AmcThirdPayingService.OffThirdPaying;
}

/** The care sheet says nothing of a complementary part that is claimed apart. */
export function getReimbursementScope(this: Invoice): ReimbursementScope {
  const { isDreAtLeast, isDrpAtLeast } = InvoicingFlowTypeHelper;
  // The AMC flag counts only while the flow has reached neither the DRE nor the DRP level. With
  // both flags set, such a flow gives TpAmoAmc, and a flow with a DRE gives TpAmoOnly.
  const isAmc = this.AmcPayingThird && !isDreAtLeast(this.FlowType) && !isDrpAtLeast(this.FlowType);
  if (this.AmoPayingThird) return isAmc ? ReimbursementScope.TpAmoAmc : ReimbursementScope.TpAmoOnly;
  return isAmc ? ReimbursementScope.TpAmc : ReimbursementScope.NoTp;
}

export function isAmcThirdPayingInSigleManagementForbidden(this: Invoice): boolean {
  // Comparing with true makes an invoice without a merged AMC support count as allowed.
  return this.AmcPayingThird && !this.AmoPayingThird && this.getMergedAmcSupport()?.isSingleManagement() === true;
}

export function getForbiddenAmcThirdPayingInSigleManagementTitle(this: Invoice): string {
  return "Tiers-payant AMC impossible sans tiers-payant AMO";
}

export function getForbiddenAmcThirdPayingInSigleManagementMessageHtml(this: Invoice): string {
  return (
    "Il n'est <strong>pas possible</strong> de pratiquer le <strong>tiers-payant AMC</strong> en gestion unique <strong>sans</strong> pratiquer le <strong>tiers-payant AMO</strong>.<br /><br />" +
    "La <strong>facture</strong> est actuellement <strong>en hors tiers-payant AMO</strong>."
  );
}

/** In single management one payment covers both parts, so a short one means that the complementary hasn't paid. */
export function isFseInSingleManagementTypeWithAmcPartNotPaid(this: Invoice): boolean {
  if (this.FlowType !== InvoicingFlowType.Fse_Only || !this.AmoPayingThird || !this.AmcPayingThird) return false;
  const { Status, PayementValue } = single(this.FseDres);
  // Both sides are rounded to cents, or a sum such as 0.1 + 0.2 would exceed a payment of 0.3.
  // With an AMO part of 16.10 and an AMC part of 6.90, a paid 16.10 is below 23.00 and gives true;
  // a missing value counts as 0.
  return FseDreStateHelper.isPaid(Status) && round(PayementValue ?? 0, 2) < round(this.TotalAmo + this.TotalAmc, 2);
}
