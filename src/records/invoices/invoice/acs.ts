/*
 * Answers the ACS questions about an invoice: which flow the user wished for, whether the
 * complementary is an ACS contract, whether its rights are open, and whether a convention must be
 * found for it. Each function takes the invoice as `this` and works when called as its method. The
 * wished flow is the only state written here; the rest is worked out on each call from the
 * supports and the AMC rights reference date, so an answer can change when either does.
 */
import { BeneficiaryAmoServiceCodeHelper } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { type eAcsTpiFlowType, eAcsTpiFlowTypeHelper } from "../../../codes/amc/eAcsTpiFlowType.js";
import { isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { RightsPeriod } from "../../amc/rights/RightsPeriod.js";
import type { Invoice } from "./Invoice.js";

export function getDesiredAcsTpiFlowType(this: Invoice): eAcsTpiFlowType | null {
  return this._desiredAcsTpiFlowType ?? null;
}

export function setDesiredAcsTpiFlowType(this: Invoice, flow: eAcsTpiFlowType | null | undefined): void {
  // An undefined flow is stored as it comes, but the getter turns it into null, so callers see one
  // form of "no wish".
  this._desiredAcsTpiFlowType = flow;
}

export function isAcsTpiFlowByCoordinatedPaymentDesired(this: Invoice): boolean {
  return eAcsTpiFlowTypeHelper.isAcsTpiFlowByCoordinatedPaymentDesired(this._desiredAcsTpiFlowType);
}

export function isAcsTpiFlowBySvStandard(this: Invoice): boolean {
  return eAcsTpiFlowTypeHelper.isAcsTpiFlowBySvStandard(this._desiredAcsTpiFlowType);
}

export function isAcsTpi(this: Invoice): boolean {
  // Holds for a contract whose rights are closed too; `isAcsTpiRightsOpened` asks for the open
  // one. A missing specificity gives false.
  return this.getAmcSpecificityInfos()?.isAcsTpi() === true;
}

export function isAcsTpiRightsOpened(this: Invoice): boolean {
  return this.getOpenAmcSpecificity()?.isAcsTpi() === true;
}

export function isAcsTpiFlowByCoordinatedPayment(this: Invoice): boolean {
  const date = this.getAmcRightsReferenceDate();
  const support = this.getMergedAmcSupport();
  return support?.isAcsTpiFlowByCoordinatedPayment(date, this.amcRightsForcing, this.AmcFlowType) === true;
}

/** Any ACS, also without a TPi contract: the service keyed in on the AMO support counts before the card's. */
export function isAcsBeneficiaryRightsOpened(this: Invoice): boolean {
  if (this.isAcsTpiRightsOpened()) return true;
  if (!this.AmoSupport) return false;
  const { isAcs } = BeneficiaryAmoServiceCodeHelper;
  const date = this.getAmcRightsReferenceDate();
  const service = this.AmoSupport.toBeneficiaryAmoServiceInfos();
  // An ACS service keyed in settles the matter even when its rights are closed: the result is then
  // false and the card is not looked at.
  if (service && isAcs(service.serviceCode)) return service.isRightsOpened(date);
  // The card only counts in a mode that bills with it; in any other mode `onCard` is null and the
  // answer is false.
  const onCard = isFseWithVitale(this.SecureType) ? this.getInvoiceUsableVitaleSupport()?.VitaleBeneficiary : null;
  if (!onCard || !isAcs(onCard.BeneficiaryAmoServiceCode)) return false;
  return new RightsPeriod(onCard.BeneficiaryAmoServiceBegin, onCard.BeneficiaryAmoServiceEnd).isInPeriod(date);
}

/** Judged on the support as it was entered, not on its merge with the card. */
export function isAmcConventionRequired(this: Invoice): boolean {
  if (!this.AmcSupport) return false;
  return this.AmcSupport.isAmcConventionRequiredForInvoicing(
    this.getAmcRightsReferenceDate(),
    this.amcRightsForcing,
    this.AmcFlowType,
    this._desiredAcsTpiFlowType,
  );
}
