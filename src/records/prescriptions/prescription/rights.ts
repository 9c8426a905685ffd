/*
 * Determines the days on which a prescription's mandatory (AMO) and complementary (AMC) rights are
 * judged, whether they are open then, and whether they give third paying. The functions take the
 * prescription as this and call each other through it as its methods. The regime and the range of
 * care days lead to a reference date, that date to open or closed rights, and those to the third
 * paying answers. Nothing is stored: each call computes again from the current values, so an
 * answer can change as soon as a date, a support or the secure type does.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import type { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import {
  type AmoRightsReferenceDateInfo,
  AmoRightsReferenceDateTypeHelper,
} from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { RegimeCode } from "../../../codes/amo/RegimeCode.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { max, min } from "../../../foundation/lists/ordering.js";
import { DateRange } from "../../../foundation/objects/DateRange.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import type { TreatmentEditingContext } from "../../../invoicing/referenceData/TreatmentEditingContext.js";
import { BeneficiaryAmoServiceInfos } from "../../amo/BeneficiaryAmoServiceInfos.js";
import * as rightsReferenceDates from "../../amo/rightsReferenceDates.js";
import { firstRealDate } from "../firstRealDate.js";
import type { Prescription } from "./Prescription.js";

/** Null when unknown. A secured invoice takes it from the card, and so has none without one. */
export function getRegimeCode(this: Prescription): string | null {
  // The || also turns an empty code into null, so that callers can fall back on the general regime
  // with ??.
  if (!SecureTypeHelper.isSecureInvoicing(this.SecureType)) return this.AmoSupport?.Amo?.RegimeCode || null;
  const vitale = this.getVitaleCardAndADRi();
  // The patient's file only fills in for a card that lacks the code. It never replaces a missing
  // card.
  return (vitale && (vitale.RegimeCode || this.Patient?.AmoSupport?.Amo?.RegimeCode)) || null;
}

/** From the first day of the treatments to the last. */
export function getCareDateRange(this: Prescription): DateRange {
  // Empty dates are left out so they can't become a limit of the range. A treatment with a begin
  // but no end still counts for its begin.
  const dates = (name: "CareBeginDate" | "CareEndDate") =>
    this.getNotDeletedTreatments().flatMap(({ [name]: date }) => (Dates.isNullOrEmpty(date) ? [] : [date]));
  return new DateRange(min(dates("CareBeginDate")), max(dates("CareEndDate")));
}

/**
 * The entered values are passed along with defaults that fill their gaps. A missing begin becomes
 * the prescription date, or today without one, and a missing end becomes the begin: care from 5
 * March without an end gives 5 March to 5 March.
 */
export function getAmoRightsReferenceDateInfo(this: Prescription): AmoRightsReferenceDateInfo {
  const cares = this.getCareDateRange();
  const defaultDate = firstRealDate(this.PrescriptionDate);
  const defaultBegin = cares.min ?? defaultDate;
  return AmoRightsReferenceDateTypeHelper.getAmoRightsReferenceDateInfo(
    this.PrescriptionDate,
    cares,
    this.IsolatedCare,
    this.getRegimeCode() ?? RegimeCode.General,
    defaultDate,
    new DateRange(defaultBegin, cares.max ?? defaultBegin),
  );
}

export function getAmoRightsReferenceDate(this: Prescription): Date {
  return this.getAmoRightsReferenceDateInfo().refDate;
}

export function getAmcRightsReferenceDate(this: Prescription): Date {
  // This replaces null only. An empty date passes through and is caught by firstRealDate at the
  // end, which falls back on today.
  const prescriptionDate = this.PrescriptionDate ?? dateNow();
  const cares = this.getCareDateRange();
  const date = rightsReferenceDates.getAmcRightsReferenceDate(
    prescriptionDate,
    cares.min,
    cares.max,
    this.IsolatedCare ?? false,
    this.getRegimeCode() ?? RegimeCode.General,
    this.getAmcSupport()?.ManagementType ?? AmcManagementType.None,
  );
  return firstRealDate(date, prescriptionDate);
}

export function getAmcRightsReferenceDateType(this: Prescription, amcRefDate: Date): AmcRightsReferenceDateType {
  const cares = this.getCareDateRange();
  return rightsReferenceDates.getAmcRightsReferenceDateType(amcRefDate, this.PrescriptionDate, cares.min, cares.max);
}

/** Only a card or the rights service can show them closed. Free medical care (SMG) needs none. */
export function isAmoRightsOpened(this: Prescription): boolean {
  // These cases are settled before any date or card is looked at, so they also hold for an
  // incomplete prescription.
  if (this.RiskType === RiskType.FreeCare || !this.isElectronicSecureType()) return true;
  const date = this.getAmoRightsReferenceDate();
  // This must come before the degraded mode, which would otherwise hide a closed answer: rights
  // until 31 December 2024 are closed for a prescription of 1 March 2025 even in that mode.
  if (this.AmoSupport && this.isAmoSupportFromADRiUsable())
    return this.AmoSupport.isADRiRightsOpened(date, this.getAmcSupport());
  if (this.isSvDegradedSecureType()) return true;
  return this.getPatientVitale()?.VitaleBeneficiary?.isAmoRightsOpened(date) ?? false;
}

export function isAmcRightsOpened(this: Prescription, refDate?: Date | null): boolean {
  const date = refDate ?? this.getAmcRightsReferenceDate();
  // A complementary support has the last word, even when it says closed, since ?? passes on only
  // null or undefined. The keyed-in service counts just where there is no support.
  return this.getAmcSupport()?.isRightsOpened(date) ?? keyedInMutual(this)?.isRightsOpened(date) ?? false;
}

/** The service that stands for a complementary, or grants third paying, in the AMO data that the user keyed in. */
export function getKeyedInAmoServiceInfos(this: Prescription): BeneficiaryAmoServiceInfos | null {
  return this.AmoSupport ? new BeneficiaryAmoServiceInfos(this.AmoSupport) : null;
}

export function getVitaleBeneficiaryAmoServiceInfos(this: Prescription): BeneficiaryAmoServiceInfos | null {
  const beneficiary = this.getVitaleCardAndADRi()?.VitaleBeneficiary;
  return beneficiary ? new BeneficiaryAmoServiceInfos(beneficiary) : null;
}

export function isAcsTpi(this: Prescription): boolean {
  return (this.getAmcSpecificityInfos() ?? keyedInMutual(this))?.isAcsTpi() ?? false;
}

/**
 * Unlike isAcsTpi, this takes the keyed-in service unfiltered, because keyedInMutual leaves out
 * the service of those who left the CMU-C.
 */
export function isCmuOutgoing(this: Prescription): boolean {
  return (this.getAmcSpecificityInfos() ?? this.getKeyedInAmoServiceInfos())?.isCmuOutgoing() ?? false;
}

/** Who has left the CMU-C keeps the AMO's third paying for a time. */
export function isPotentiallyAmoThirdPaying(this: Prescription): boolean {
  const fromVitale = this.isVitaleDatasUsable() ? this.getVitaleBeneficiaryAmoServiceInfos() : null;
  // The keyed-in service comes first. If it matches, its period alone decides, even where the
  // card's would be open.
  const service = [this.getKeyedInAmoServiceInfos(), fromVitale].find((infos) => infos?.isCmuOutgoing());
  return service?.isRightsOpened(this.getAmoRightsReferenceDate()) ?? false;
}

/** Whether the law grants the patient third paying on the complementary part. */
export function isAmcThirdPayingRightFul(this: Prescription): boolean {
  return (this.getComplementaryCareType() !== null || this.isAcsTpi()) && this.isAmcRightsOpened();
}

/** The same for the mandatory part, which also has it where the AMO pays in full. */
export function isAmoThirdPayingRightFul(
  this: Prescription,
  context: TreatmentEditingContext,
  ignoreRightsPeriod = false,
): boolean {
  // The flag skips the period of the mandatory rights only; the complementary ones are still
  // checked at their own date.
  if (!ignoreRightsPeriod && !this.isAmoRightsOpened()) return false;
  if (this.isAmcThirdPayingRightFul() || this.isFullyCoveredRisk()) return true;
  // A rate that can't be found compares as undefined and so grants nothing.
  return this.RiskType === RiskType.Disease && this.getCoverageAmoRatesInfos(context)?.amoRate === 100;
}

/**
 * Keeps the service only if it stands for a complementary, and gives null otherwise, so callers
 * can chain it with ?. and ??.
 */
function keyedInMutual(prescription: Prescription): BeneficiaryAmoServiceInfos | null {
  const service = prescription.getKeyedInAmoServiceInfos();
  return service?.isMutualInBeneficiaryAmoService() ? service : null;
}
