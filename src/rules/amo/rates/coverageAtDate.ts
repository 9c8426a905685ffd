/*
 * Decides which coverage an act has on a given date, either a code read from the Vitale data or
 * the text of its support, and wraps it in a CoverageInfos. initCoverageInfos does so for the
 * reference date, and cloneAtItemDate does it again on a copy for the act's own day. Callers ask
 * mayLookAtItemDate before they make that copy, as the method doesn't check it.
 */
import { isAmoRateAtCareDateAllowed } from "../../../codes/amo/isAmoRateAtCareDateAllowed.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { isSecureInvoicing } from "../../../codes/secureTypes/secureTypeRequirements.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { required } from "../../../foundation/objects/required.js";
import { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import * as CdcSvRuleExceptionBuilder from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePatientException } from "../../../records/ruleFailures/ruleFailureKinds.js";
import * as vitaleReadTests from "../../../records/vitale/vitaleReadTests.js";
import { CoverageInfos } from "./CoverageInfos.js";
import type { InvoiceItemInfos } from "./InvoiceItemInfos.js";

/** Whether the coverage is a code of the Vitale data, rather than the support's text. */
export function isVitaleCoverageUsed(this: InvoiceItemInfos): boolean {
  const { secureType, useVitaleCoverage } = this.circumstances;
  return vitaleReadTests.isVitaleCoverageUsed(secureType, useVitaleCoverage, this.isAmoSupportFromADRi());
}

export function initCoverageInfos(this: InvoiceItemInfos): void {
  this.amoSupportCoverageInfos = this.getNewCoverageInfos(this.amoSupport);
  // Both fields start as the same object, so a change made through one shows in the other.
  // cloneAtItemDate later replaces the current one alone.
  this.currentCoverageInfos = this.amoSupportCoverageInfos;
}

export function getNewCoverageInfos(
  this: InvoiceItemInfos,
  support: AmoSupport | null,
  date: Date = this.refDate,
): CoverageInfos {
  if (this.isVitaleCoverageUsed()) return readVitaleCoverage(this, support, date);
  // On a paper sheet that the patient pays in full, the fund settles the rate: the professional needn't know it.
  const { secureType, amoThirdPaying, amcThirdPaying } = this.circumstances;
  // As soon as one of the two third-party payments applies, the rate matters and the coverage is
  // no longer optional.
  const isOptional = secureType === SecureType.Paper && !amoThirdPaying && !amcThirdPaying;
  // An empty text counts as missing, hence || rather than ??. The default text stands in on an
  // optional sheet; elsewhere the text stays empty, so that no coverage is made up.
  const text = support?.AmoCoverageText || (isOptional ? AmoCoverage.DefaultAmoCoverageText : "");
  return new CoverageInfos(support, date, text);
}

/** On a secure invoice the card's regime decides, not that within its coverage code. */
export function mayLookAtItemDate(this: InvoiceItemInfos): boolean {
  const regimeCode = isSecureInvoicing(this.circumstances.secureType) ? this.vitaleRegimeCode : this.amoRegimeCode;
  // allowCheckBestRate can forbid the second look for any regime.
  return this.allowCheckBestRate && isAmoRateAtCareDateAllowed(regimeCode);
}

/** The same act, with its rights judged on its own day. */
export function cloneAtItemDate(this: InvoiceItemInfos): InvoiceItemInfos {
  const copy = this.clone();
  // The time is dropped, so that rights are judged by whole days. The support stays the same; what
  // changes is the date at which it is read.
  copy.refDate = datePart(this.invoiceItemDate);
  copy.currentCoverageInfos = this.getNewCoverageInfos(this.amoSupport, copy.refDate);
  return copy;
}

function readVitaleCoverage(infos: InvoiceItemInfos, support: AmoSupport | null, date: Date): CoverageInfos {
  const beneficiary = required(required(infos.circumstances, "vitale"), "VitaleBeneficiary");
  // This first reading leaves maternity aside. Its code is the reference that the second reading
  // is compared with.
  const cardCode = beneficiary.getVitaleCoverage(date)?.getCoverageCode();
  // The loose comparison catches null and undefined but lets a coverage code of 0 through.
  if (cardCode == null) {
    const message =
      `Il n'existe pas de période de couverture en carte Vitale pour la date du ${Dates.getDefaultDateText(date)}.` +
      "<br/><br/>Veuillez relire la carte Vitale en présence d'une carte PS (CPS, CPE...).";
    throw CdcSvRuleExceptionBuilder.build(CdcSvRulePatientException, infos.circumstances.invoice, null, message);
  }
  const maternityEnd = support?.ChildBirthAtOtherDate ? support.MaternityRiskEndDate : null;
  // If the second reading finds no period, the code of the first one stands.
  const code = beneficiary.getVitaleCoverage(date, maternityEnd)?.getCoverageCode() ?? cardCode;
  // The last argument is true only when the maternity end date led to another code. If the card
  // gives the same code with and without that date, it is false.
  return new CoverageInfos(support, date, code, infos.isAldForcingAlreadyAccepted, code !== cardCode);
}
