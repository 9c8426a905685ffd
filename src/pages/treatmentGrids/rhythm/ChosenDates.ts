/*
 * Keeps the list of planned days in the treatment model in step with what the user picks. A new
 * day passes two questions in turn, about holidays and about leaving the care period, and is
 * inserted only if neither is refused. The questions may be answered later, so results travel
 * through callbacks. The list itself lives in the model, and adding or removing a day also makes
 * the model recompute the care period.
 */
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { datePart, equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { notifyChange } from "../../../platform/changes.js";
import { RdvItem } from "../../../records/planning/agenda/RdvItem.js";
import { startOf } from "../../../records/prescriptions/treatments/rhythms.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { TreatmentJPCModel } from "../../../wizard/steps/treatment/TreatmentJPCModel.js";
import type { PeriodBound } from "./dayQuestions.js";
import { askToAllowHolidays, askToLeavePeriod, checkHolidayYearLoaded } from "./dayQuestions.js";

/** The days of a treatment that are chosen in a calendar: in order, each once. The care period follows them. */
export class ChosenDates {
  /** The ends of the care period that the user has agreed to move. */
  private readonly consents = new Set<PeriodBound>();

  constructor(private readonly model: TreatmentJPCModel) {}

  /**
   * Read from the model at each use and never stored here, because the model can replace the list
   * as well.
   */
  get entries(): readonly RdvItem[] {
    return this.model.treatmentIntervalConfig.newPlannedRdvs;
  }

  clear(): void {
    this.write([]);
  }

  /** Sessions have no period to start from. */
  resetToCarePeriod(): void {
    const { treatment } = this.model;
    const { CareBeginDate, CareEndDate } = treatment;
    if (treatment.isRdvCareDurationType() || Dates.isNullOrEmpty(CareBeginDate)) {
      this.clear();
      return;
    }
    // Cutting both ends to the day keeps two times on one date from giving two entries. A missing
    // end, or one that isn't later than the beginning, leaves the first day alone.
    const [begin, end] = [datePart(CareBeginDate), CareEndDate && datePart(CareEndDate)];
    this.write((end && end > begin ? [begin, end] : [begin]).map((day) => new RdvItem(day, null)));
  }

  /** Calls back with the day's entry, which may have been there already, or with null when the day is refused. */
  pick(date: Date, callback: (entry: RdvItem | null) => void): void {
    const day = datePart(date);
    const known = this.entryOf(day);
    // The list is searched again after the confirmation, since the day may have been added while a
    // question was open. Inserting at once could then enter it twice.
    if (known) callback(known);
    else this.confirm(day, (isConfirmed) => callback(isConfirmed ? (this.entryOf(day) ?? this.insert(day)) : null));
  }

  /**
   * Compares the entry itself and not its day, so it has to be one taken from `entries`.
   */
  remove(entry: RdvItem): void {
    this.write(this.entries.filter((other) => other !== entry));
    this.updateCarePeriod();
  }

  private entryOf(day: Date): RdvItem | undefined {
    return this.entries.find(({ start }) => equalsDatePart(day, start));
  }

  private insert(day: Date): RdvItem {
    const entry = new RdvItem(day, null);
    // The place after the last entry that isn't later. With the 5th, 8th and 14th in the list, the
    // 6th finds index 0 and goes to position 1; a day before them all finds -1 and goes to
    // position 0.
    const position = this.entries.findLastIndex((other) => startOf(other) <= day) + 1;
    this.write([...this.entries.slice(0, position), entry, ...this.entries.slice(position)]);
    this.updateCarePeriod();
    return entry;
  }

  /**
   * Each change that this class makes to the list passes here with a new array, set through the
   * observable so that listeners hear of it.
   */
  private write(entries: RdvItem[]): void {
    setPropertyValue(this.model.treatmentIntervalConfig, "newPlannedRdvs", entries);
  }

  /**
   * Follows an insertion or a removal. Clearing and resetting don't call it, so they leave the
   * care period as it is.
   */
  private updateCarePeriod(): void {
    this.model.updateCarePeriodRangeFromSelectedRythmeDates();
    // Announced after the period has been updated, so that whoever reads the value again finds the
    // new dates.
    notifyChange(this.model.treatment, Treatment.properties.FN_UI_IS_INCREASE_ON_FIRST_SATURDAY_VISIBLE);
  }

  private confirm(day: Date, callback: (isConfirmed: boolean) => void): void {
    const { treatment } = this.model;
    const goOn = (isAllowed: boolean) => (isAllowed ? this.confirmPeriod(day, callback) : callback(false));
    // Once passages on holidays are allowed, neither the holidays nor their loading matters for
    // the day.
    if (treatment.CareOnPublicHoliday) {
      goOn(true);
      return;
    }
    const { increaseManager } = this.model.getInvoiceStepContext();
    checkHolidayYearLoaded(increaseManager, day, (isLoaded) => {
      // The day is looked up only in a loaded year. If loading failed, goOn receives false and the
      // day is refused without a question about holidays.
      const isHoliday = isLoaded && increaseManager.isHoliday(day).isHoliday;
      if (isHoliday) askToAllowHolidays(treatment, goOn);
      else goOn(isLoaded);
    });
  }

  private confirmPeriod(day: Date, callback: (isConfirmed: boolean) => void): void {
    const passed = passedBound(this.model.treatment, day);
    // Consent holds for one end of the period and lasts as long as this object, even when the list
    // is cleared or reset.
    if (!passed || this.consents.has(passed.bound)) {
      callback(true);
      return;
    }
    askToLeavePeriod(day, passed.bound, passed.date, (isAccepted) => {
      if (isAccepted) this.consents.add(passed.bound);
      callback(isAccepted);
    });
  }
}

/** A treatment that is counted in acts has no end to pass. */
function passedBound(treatment: Treatment, day: Date): { bound: PeriodBound; date: Date } | null {
  const { CareBeginDate: begin, CareEndDate: end } = treatment;
  // The picked day is at midnight, so the beginning is cut to midnight too: a period that starts
  // on the 5th at 8:00 would otherwise count the 5th as too early.
  if (!Dates.isNullOrEmpty(begin) && day < datePart(begin)) return { bound: "begin", date: begin };
  const hasEnd = treatment.CareDurationType !== CareDurationType.Acts && !Dates.isNullOrEmpty(end);
  // The end needs no cut. Midnight of the 14th isn't after any time on the 14th, while midnight of
  // the 15th is.
  return hasEnd && day > end ? { bound: "end", date: end } : null;
}
