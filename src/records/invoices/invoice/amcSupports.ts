import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { isFseWithVitale, isSecureInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { reportError } from "../../../foundation/exceptions/reportError.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { engine } from "../../../shared.js";
import type { AmcSpecificityInfos } from "../../amc/rights/AmcSpecificityInfos.js";
import type { AmcSupportBase } from "../../amc/support/AmcSupportBase.js";
import type { Invoice } from "./Invoice.js";

/** The complementary to work with: the invoice's, completed by the card's. It may be a new object at each call. */
export function getMergedAmcSupport(this: Invoice): AmcSupportBase | null {
  if (!this.AmcSupport) return null;
  return engine.AmcSupportManager.buildMergedAmcSupport(
    this.AmcSupport,
    this.Patient?.getVitale() ?? null,
    this.isAmoSupportFromADRiUsable(),
    this.getAmcRightsReferenceDate(),
  );
}

/** The public scheme (CMU-C, AME, ACS) of the merged support at the reference date; null without a support. */
export function getAmcSpecificityInfos(this: Invoice): AmcSpecificityInfos | null {
  return this.getMergedAmcSupport()?.getAmcSpecificityInfos(this.getAmcRightsReferenceDate()) ?? null;
}

/** The same, or null where its rights are neither open nor forced. */
export function getOpenAmcSpecificity(this: Invoice, support = this.getMergedAmcSupport()): AmcSpecificityInfos | null {
  const date = this.getAmcRightsReferenceDate();
  const specificity = support?.getAmcSpecificityInfos(date);
  return specificity?.isRightsOpened(date, this.amcRightsForcing) ? specificity : null;
}

export function isOriginalVitaleCardAmcSupport(this: Invoice): boolean {
  if (!isFseWithVitale(this.SecureType)) return false;
  return this.getPatientVitaleCard()?.VitaleBeneficiary?.isComplementaryInVitale() === true;
}

/** The complementary as the card holds it. One that came from ADRi isn't compared with the card. */
export function getOriginalVitaleCardAmcSupport(
  this: Invoice,
  inUse: AmcSupportBase | null | undefined,
): AmcSupportBase | null {
  if (inUse?.isVitaleADRiAmcSupport() || !this.isOriginalVitaleCardAmcSupport()) return null;
  return this.getPatientVitaleCard()?.toVitaleAmcSupport(true) ?? null;
}

/** In single management both parts travel in one FSE, so both must come from ADRi. */
export function isVitaleADRiAmcSupportUsable(this: Invoice): boolean {
  if (!this.AmcSupport?.isVitaleADRiAmcSupport()) return false;
  return !this.AmcSupport.isSingleManagement() || this.isAmoSupportFromADRiUsable();
}

/** The complementary to take in place of ADRi's. One whose rights have ended is offered too: they can be forced. */
export function getADRiSubstituableAmcSupport(this: Invoice): AmcSupportBase | null {
  if (this.AmcSupport && !this.AmcSupport.isVitaleADRiAmcSupport()) return this.AmcSupport;
  const isCardUsable = isSecureInvoicing(this.SecureType) && !this.isAmoSupportFromADRiUsable();
  const onCard = isCardUsable ? this.Patient?.VitaleAmcSupport : null;
  const isCardOpen = onCard?.isRightsOpened(this.getAmcRightsReferenceDate());
  const substitute = isCardOpen ? onCard : (this.Patient?.AttestationAmcSupport ?? onCard);
  return substitute?.withAmoSupport(this.AmoSupport) ?? null;
}

export function isAnyADRiSubstituableAmcSupport(this: Invoice): boolean {
  return this.getADRiSubstituableAmcSupport() !== null;
}

/** Where that complementary comes from, as the end of "Appliquer la complémentaire de la". */
export function getADRiSubstituableAmcSupportText(this: Invoice): string {
  const substitute = this.getADRiSubstituableAmcSupport();
  if (!substitute) return "";
  if (substitute === this.AmcSupport) return "prescription";
  return substitute.isVitaleCardAmcSupport() ? "carte Vitale" : "fiche Patient";
}

type Support = AmcSupportBase | null | undefined;

/** With its identifier: without a support, the server would keep the one that the identifier names. */
export function setAmcSupport(this: Invoice, support: Support): void {
  this.AmcSupport = support;
  this.AmcSupportId = support?.Id ?? null;
}

/** Whether the invoice's own complementary is basic AME, its rights open or not. */
export function isAmeBSupport(this: Invoice): boolean {
  return this.AmcSupport?.getAmcSpecificityInfos(this.getAmcRightsReferenceDate()).isAmeB() === true;
}

/** Whether basic AME pays: its rights are open or forced. */
export function isUnderAmeB(this: Invoice): boolean {
  return this.getOpenAmcSpecificity()?.isAmeB() ?? false;
}

/**
 * Takes the complementary that the user changed. Where that changes the AMO part (basic AME) or calls for a split, the
 * AMO phase runs again; the callback gets all the invoices that then stand for this one.
 */
export function applyAmcSupport(
  this: Invoice,
  support: Support,
  oldSupport: Support,
  billingContext: BillingContext,
  callback: (success: boolean, invoices: Invoice[]) => void,
): void {
  let isAmoPartStale: boolean;
  try {
    isAmoPartStale = changeAmcSupport(this, support ?? null, oldSupport ?? null);
  } catch (error) {
    reportError(error, () => callback(false, [this]));
    return;
  }
  if (isAmoPartStale) engine.AmoPhaseRerun.rerunAmoPhase([this], billingContext, callback);
  else callback(true, [this]);
}

/** Answers whether the AMO phase must run again. */
function changeAmcSupport(invoice: Invoice, support: AmcSupportBase | null, old: AmcSupportBase | null): boolean {
  const date = invoice.getAmcRightsReferenceDate();
  const [wasAmeB, isAmeB] = [old, support].map((other) => other?.getAmcSpecificityInfos(date).isAmeB() === true);
  if (!support || !old || !support.isSameComplementary(old, date)) {
    // What the user accepted for one complementary doesn't hold for another.
    invoice.amcRightsForcing = false;
    invoice.setAmcRightsReferenceDate(null, null);
  }
  invoice.setAmcSupport(support);
  invoice.removeInvoiceLevelAmcDomainForcingIndicators();
  invoice.resetPhaseAmc();
  if (support) adaptThirdPaying(invoice, support);
  const isRequalified = invoice.applyAmeBQualifiers(invoice.isUnderAmeB());
  return isRequalified || wasAmeB !== isAmeB || invoice.isSplitDueToComplementary();
}

/** Single management calls for third paying, unless the complementary's own answer says otherwise. */
function adaptThirdPaying(invoice: Invoice, support: AmcSupportBase): void {
  const switchMode = () => invoice.applyAmcConventionSelectionAction(AmcConventionSelectionAction.OtherThirdPayingMode);
  if (!invoice.AmcPayingThird && support.isSingleManagement()) switchMode();
  if (!support.isPecThirdPayingModeCompatible(invoice.AmcPayingThird)) switchMode();
}

/** Qualifies the lines of an invoice that enters or leaves basic AME, and answers whether any has changed. */
export function applyAmeBQualifiers(this: Invoice, isAmeB: boolean): boolean {
  const before = this.InvoiceItems.map((line) => line.QualifierCode);
  for (const line of this.InvoiceItems) {
    if (isAmeB) line.enterAmeB();
    else line.leaveAmeB();
  }
  return this.InvoiceItems.some((line, i) => line.QualifierCode !== before[i]);
}
