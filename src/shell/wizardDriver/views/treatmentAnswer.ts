import { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { replace } from "../../../foundation/lists/editing.js";
import { setPropertyValue, toObservable } from "../../../foundation/model/Observable.js";
import { buildWithProperties, convertTimeStampFormatToDate } from "../../../foundation/model/Prototype.js";
import { Ngap } from "../../../records/acts/ngap/Ngap.js";
import { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { TreatmentInterval } from "../../../records/prescriptions/treatments/TreatmentInterval.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import { convertDateFromNative } from "./convertDateFromNative.js";
import type { Answered } from "./ShowPWCommand.js";
import type { CareView, TreatmentView } from "./treatmentData.js";

/** Its `ngap`s and `intervals` are plain data. */
export type TreatmentData = Answered<TreatmentView>;

export function updateTreatment(model: TreatmentJPCModel, data: TreatmentData): void {
  const missing = (["intervals", "cares"] as const).find((name) => !Array.isArray(data[name]));
  if (missing) throw new ArgumentException(`La réponse de la vue ne contient pas la liste « ${missing} ».`);
  updateExecution(model, data);
  updatePeriod(model.treatment, data);
  updateIncreases(model, data);
  setPropertyValue(model.treatment, "Reminder", data.reminder);
  updateRhythm(model, data.intervals);
  // The rules of the acts are read at the first session.
  model._applyPlanning();
  updateCares(model.treatment, data.cares);
}

/** When the treatment is saved, a linked record wins over its identifier: none may stay behind. */
function updateExecution(model: TreatmentJPCModel, data: TreatmentData): void {
  const { treatment } = model;
  if (!model.uiIsCareBeginHpDisabled() && data.careBeginHpId !== treatment.CareBeginHpId) {
    setPropertyValue(treatment, "CareBeginHpId", data.careBeginHpId);
    model.updateCareBeginHp();
  }
  if (treatment.Zone && treatment.Zone.Id !== data.zoneId) treatment.Zone = null;
  setPropertyValue(treatment, "ZoneId", data.zoneId);
  setPropertyValue(treatment, "CareLocation", data.careLocation);
  setPropertyValue(treatment, "CareComment", data.careComment);
}

/** The type comes first: at its change the model proposes dates, over which the answered ones win. */
function updatePeriod(treatment: Treatment, data: TreatmentData): void {
  const wasInSessions = treatment.isRdvCareDurationType();
  setPropertyValue(treatment, "CareDurationType", data.careDurationType);
  setPropertyValue(treatment, "CareDuration", data.careDuration);
  // Sessions have dates of their own, but the view sends back the period that it had before them.
  const isFormer = treatment.isRdvCareDurationType() && !wasInSessions;
  setPropertyValue(treatment, "CareBeginDate", isFormer ? null : convertDateFromNative(data.careBeginDate));
  setPropertyValue(treatment, "CareEndDate", isFormer ? null : convertDateFromNative(data.careEndDate));
}

function updateIncreases(model: TreatmentJPCModel, data: TreatmentData): void {
  const { treatment } = model;
  setPropertyValue(treatment, "CareOnPublicHoliday", data.careOnPublicHoliday);
  setPropertyValue(treatment, "IncreaseOnFirstSaturday", data.increaseOnFirstSaturday);
  setPropertyValue(treatment, "IncreaseOnPublicHolidayDisabled", data.doNotApplyIncreaseOnPublicHoliday);
  setPropertyValue(treatment, "EhpadSupplement", data.ehpadSupplement);
  setPropertyValue(treatment, "MciPalliativeSupport", data.mciPalliativeSupport);
  model.set("automaticMauAddingAllowed", data.autoriseMauAutomaticAdding);
  model.set("automaticMciAddingAllowed", data.autoriseMciAutomaticAdding);
  model.set("automaticMieMipAddingAllowed", data.autoriseMieAutomaticAdding);
}

/** Without intervals the rhythm stays as it is. Sessions only have dates, not the rhythm that the view still sends back. */
function updateRhythm(model: TreatmentJPCModel, intervals: readonly TreatmentInterval[]): void {
  const types = new Set(intervals.map(({ IntervalType }) => IntervalType));
  if (types.size > 1) throw new InvalidOperationException("Impossible de déterminer le type des intervals");
  const { treatment, treatmentIntervalConfig: rhythm } = model;
  const isInSessions = treatment.isRdvCareDurationType();
  const rebuilt = intervals
    .filter(({ IntervalType }) => !isInSessions || IntervalType === CareIntervalType.CalendarDates)
    .map((interval) => buildWithProperties(interval, TreatmentInterval));
  const isOutdated = isInSessions && rhythm.mode !== CareIntervalType.CalendarDates;
  if (rebuilt.length || isOutdated) rhythm.initWithTreatmentIntervals(rebuilt);
}

/** The acts that the answer leaves out come last, flagged for the server to delete. */
function updateCares(treatment: Treatment, answers: readonly CareView[]): void {
  const answered = new Set(answers.map((data, index) => updateCare(treatment, data, index)));
  const others = treatment.TreatmentCares.filter((care) => !answered.has(care));
  for (const care of others) care.flagAsDeleted();
  replace(treatment.TreatmentCares, [...answered, ...others]);
  treatment.splitCares();
}

function findCare(treatment: Treatment, id: string | null): TreatmentCare {
  if (!id) return toObservable(Object.assign(new TreatmentCare(), { Id: Guid.newGuid() }));
  const care = treatment.TreatmentCares.find(({ Id }) => Id === id);
  if (!care) throw new InvalidOperationException(`Impossible de retrouver l'acte identifié par ${id}`);
  return care;
}

function updateCare(treatment: Treatment, data: CareView, index: number): TreatmentCare {
  const care = findCare(treatment, data.id);
  care.Hour = convertTimeStampFormatToDate(data.hour);
  const { NgapId } = care;
  // First, since the act's rule resets much of what follows.
  applyAct(care, data.ngap, treatment);
  care.CostQualifier = data.costQualifier;
  care.ExcessAmount = data.excessAmount;
  // The view doesn't show a holiday increase, so it can't take one away.
  if (data.nightIncrease) care.IncreaseCode = FixedIncreaseCode.Night;
  else if (care.isNightFixedIncrease()) care.IncreaseCode = FixedIncreaseCode.None;
  care.AutomaticInvoicingRatio = data.invoicingRatio == null;
  care.InvoicingRatio = data.invoicingRatio ?? null;
  care.LineNumber = index + 1;
  care.AgreementRequired = data.ap;
  // The view doesn't show how often a stored act is given.
  if (care.NgapId !== NgapId || !care.Counting) care.Counting = 1;
  care.AldRelated = data.ald;
  care.BsiDistribution = data.bsiDistribution;
  care.isDeleted = false;
  return care;
}

/** An act that was keyed in by its code, which a phone can't do, keeps its quotation. */
function applyAct(care: TreatmentCare, data: object | null, treatment: Treatment): void {
  const keyedIn = care.WithoutNgapTreatmentCareInfo;
  if (data) {
    const ngap = buildWithProperties(data, Ngap);
    care.setNgap(ngap, ngap.toDayInForce(treatment.getFirstCareDate()));
  } else if (!keyedIn || keyedIn.isDeleted)
    throw new InvalidOperationException("Un acte du traitement n'a pas d'acte NGAP.");
}
