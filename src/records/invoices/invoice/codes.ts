import { DefaultAmoCode } from "../../../codes/amo/DefaultAmoCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { isFseWithVitale } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { div } from "../../../foundation/objects/division.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Amo } from "../../amo/Amo.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { ownCopyOf } from "../../core/sharedSupports.js";
import type { Invoice } from "./Invoice.js";

const { None, Disease, Maternity, WorkAccident, FreeCare, Prevention } = RiskType;
const enumName = "svEnums.RiskType";

type Support = AmoSupport | null | undefined;

/** The risks that the patient's own fund covers. */
const isAffiliationRisk = isOneOf(Disease, Maternity, Prevention);

export function getCodeAld(this: Invoice): number {
  return div(this.CoverageCode, 10000).q;
}

export function getCodeSituation(this: Invoice): number {
  return div(this.CoverageCode, 10000).r;
}

export function getAmo(this: Invoice): Amo | null {
  return this.AmoSupport?.Amo ?? null;
}

export function isPrivacyAccident(this: Invoice): boolean {
  return this.RiskType === Disease && !Dates.isNullOrEmpty(this.PrivacyAccidentDate);
}

/** Moves the invoice to a risk of the patient's own fund, and so to that fund. */
export function setRiskType(this: Invoice, risk: RiskType): void {
  if (risk === Disease && this.RiskType !== Disease) this.PrivacyAccidentDate = emptyDate();
  this.RiskType = risk;
  if (!isAffiliationRisk(risk)) throw new InvalidEnumException(enumName, risk);

  const support = this.AmoSupport;
  const amo = this.Patient?.AmoSupport?.Amo ?? null;
  if (!support || support.Amo?.getAmoCode() === amo?.getAmoCode()) return;
  // The support is the prescription's, and may be another invoice's.
  this.takeAmoSupport(Object.assign(ownCopyOf(support), { Amo: amo, AmoId: amo?.Id ?? null }));
}

/** The complementary follows, since it takes its scheme and its fund from this support. */
export function takeAmoSupport(this: Invoice, support: AmoSupport): void {
  this.AmoSupport = support;
  this.AmoSupportId = support.Id;
  this.AmcSupport &&= this.AmcSupport.withAmoSupport(support);
}

/** The nine digits of the organisation that pays for the invoice's risk, were it to use this support. */
export function getRiskAmoCode(this: Invoice, support: Support): string | null {
  if (this.RiskType === FreeCare) return DefaultAmoCode.FreeCareAmo;
  const vitale = this.getInvoiceUsableVitaleSupport(support);
  const affiliationCode = () => (vitale ?? support?.Amo)?.getAmoCode() ?? null;
  if (isAffiliationRisk(this.RiskType)) return affiliationCode();
  if (this.RiskType !== WorkAccident) throw new InvalidEnumException(enumName, this.RiskType);

  if (this.TreatmentWorkAccident?.AmoCode) return this.TreatmentWorkAccident.AmoCode;
  const onCard = isFseWithVitale(this.SecureType) ? vitale?.VitaleWorkAccident?.AmoCode : null;
  // A card without a fund for work accidents holds zeros.
  return onCard && /[^0]/.test(onCard) ? onCard : affiliationCode();
}

/** The invoice's support names another organisation for these two risks. */
const isPatientAskedFirst = chooseBy<RiskType, boolean>(enumName, {
  [None]: false,
  [Disease]: false,
  [Maternity]: false,
  [Prevention]: false,
  [FreeCare]: true,
  [WorkAccident]: true,
});

/** The fund to which the insured belongs. */
export function getAffiliateAmoForADRiRequest(this: Invoice): Amo | null {
  const vitale = isFseWithVitale(this.SecureType) ? this.getInvoiceUsableVitaleSupport() : null;
  const amos = vitale ? [vitale.toAmo()] : [this.getAmo(), this.Patient?.AmoSupport?.Amo];
  if (!vitale && isPatientAskedFirst(this.RiskType)) amos.reverse();
  return amos.find((amo) => !Strings.isNullOrWhiteSpace(amo?.RegimeCode)) ?? null;
}
