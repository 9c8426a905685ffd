/*
 * Builds the treatment and care records of a simulated prescription. `buildCare` turns one act and
 * one visit into a care, reading the act's rule for the first day of care. `buildDailyTreatment`
 * then takes the finished cares, puts them in a treatment with a single every-day interval, and
 * links and numbers them. Until that second step a care made here has had neither `TreatmentId`
 * nor `LineNumber` set.
 */
import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { FixedIncreaseCode } from "../../codes/acts/FixedIncreaseCode.js";
import { QualifierCode } from "../../codes/acts/QualifierCode.js";
import { Ratio } from "../../codes/acts/Ratio.js";
import { CareDurationType } from "../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../codes/prescriptions/CareIntervalType.js";
import type { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { addDays } from "../../foundation/dates/arithmetic.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { first } from "../../foundation/lists/elements.js";
import type { Ngap } from "../../records/acts/ngap/Ngap.js";
import type { NgapRule } from "../../records/acts/ngap/NgapRule.js";
import { BDK } from "../../records/people/medicalFile/BDK.js";
import type { HpExecute } from "../../records/people/professionals/HpExecute.js";
import { TreatmentCare } from "../../records/prescriptions/cares/TreatmentCare.js";
import { Treatment } from "../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../records/prescriptions/treatments/TreatmentInterval.js";
import { TreatmentCareInfos } from "./TreatmentCareInfos.js";

/** An act outside the nomenclature can't be invoiced without a fee. */
const defaultHnFee = 10;

/** Care on every day, holidays included, and without the increases that would be added by themselves. */
export function buildDailyTreatment(
  location: CareLocationType,
  begin: Date,
  days: number,
  hpExecute: HpExecute,
  cares: TreatmentCare[],
): Treatment {
  const treatment = new Treatment();
  treatment.Id = Guid.newGuid();
  treatment.CareBeginDate = begin;
  // The last day counts as a day of care: 3 days from 10/03 end on 12/03, not 13/03.
  treatment.CareEndDate = addDays(begin, days - 1);
  treatment.CareBeginHp = hpExecute;
  treatment.CareBeginHpId = hpExecute.Id;
  treatment.CareDurationType = CareDurationType.Days;
  treatment.CareDuration = days;
  treatment.CareLocation = location;
  treatment.CareOnPublicHoliday = true;
  treatment.IncreaseOnPublicHolidayDisabled = true;
  treatment.MauAddingDisabled = true;
  treatment.MciAddingDisabled = true;
  // Comes after the treatment's `Id` is set, because the interval copies it.
  treatment.TreatmentIntervals = [buildDailyInterval(treatment)];
  treatment.TreatmentCares = cares;
  // The given cares are changed in place and numbered from 1 in the order of the list, so the
  // caller's order decides the lines.
  cares.forEach((care, index) => {
    care.TreatmentId = treatment.Id;
    care.LineNumber = index + 1;
  });
  return treatment;
}

function buildDailyInterval(treatment: Treatment): TreatmentInterval {
  const interval = new TreatmentInterval();
  interval.Id = Guid.newGuid();
  interval.TreatmentId = treatment.Id;
  interval.IntervalType = CareIntervalType.AllDays;
  interval.IntervalInDays = 1;
  return interval;
}

export function buildCare(ngap: Ngap, visit: TreatmentCareInfos, begin: Date): TreatmentCare {
  const rule = ngap.getProperRule(begin);
  const ratio = imposedRatio(visit, rule);
  const care = new TreatmentCare();
  care.Id = Guid.newGuid();
  care.Hour = visit.rdvHour;
  care.CareDuration = 30;
  care.NgapId = ngap.Id;
  care.ngap = ngap;
  care.AllowanceCode = rule.defaultAllowanceCode;
  care.AgreementRequired = rule.AgreementRequired ?? false;
  care.AldQuestionAsked = true;
  // `AutomaticInvoicingRatio` tells a default from a choice: with no imposed ratio the care holds
  // `Ratio.Free` and true, while a visit that asks for `Ratio.Free` gives the same ratio with
  // false.
  care.InvoicingRatio = ratio ?? Ratio.Free;
  care.AutomaticInvoicingRatio = ratio == null;
  care.Counting = 1;
  care.CostQualifier = visit.qualifierCode ?? QualifierCode.None;
  // A visit's amount of 0 is kept, since only a missing one falls through to the default. So an HN
  // act costs 10 without an amount and 0 when the visit says 0.
  care.ExcessAmount = visit.excessAmount ?? (first(rule.getAllowanceCodes()) === AllowanceCode.HN ? defaultHnFee : 0);
  care.ExtraVisitCount = 0;
  care.IfdCode = ngap.getDefaultIfdCode(begin);
  care.IncreaseCode = visit.increaseCode ?? FixedIncreaseCode.None;
  care.BDK = TreatmentCareInfos.isBdk(visit)
    ? Object.assign(new BDK(), { InvoicingDate: visit.bdkInvoiceDate, Type: visit.bdkType })
    : null;
  return care;
}

/** Without one, the act's rank in its visit decides. */
function imposedRatio(visit: TreatmentCareInfos, rule: NgapRule): Ratio {
  // The visit's own ratio wins even for a BDK that isn't to be invoiced; the rule's default comes
  // last.
  const isUninvoicedAssessment = TreatmentCareInfos.isBdk(visit) && !visit.bdkToInvoice;
  return visit.invoicingRatio ?? (isUninvoicedAssessment ? Ratio.NotToInvoice : rule.DefaultRatio);
}
