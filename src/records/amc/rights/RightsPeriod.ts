import type { AmoRightsReferenceDateInfo } from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { addDays, datePart } from "../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../foundation/dates/Dates.js";

type OptionalDate = Date | null | undefined;
type Periods = readonly RightsPeriod[] | null | undefined;

/** A line of rights on a Vitale card or in an ADRi answer. */
interface VitaleRights {
  readonly RightsBegin?: Date | null;
  readonly RightsEnd?: Date | null;
}

const boundOf = (date: OptionalDate): Date | null => (Dates.isNullOrEmpty(date) ? null : date);

/** The days on which an insurer covers the patient, both bounds included. A missing or empty bound is open. */
export class RightsPeriod {
  constructor(
    public beginDate?: Date | null,
    public endDate?: Date | null,
    /** The user forced these complementary rights. */
    public periodForcing = false,
  ) {}

  /** Null for an open begin. */
  getFirstDay(): Date | null {
    return boundOf(this.beginDate);
  }

  /** Null for an open end. */
  getLastDay(): Date | null {
    return boundOf(this.endDate);
  }

  /** Compares instants, so the date must be a day at midnight. */
  isInPeriod(refDate: OptionalDate): boolean {
    return refDate != null && (this.getFirstDay() ?? refDate) <= refDate && refDate <= (this.getLastDay() ?? refDate);
  }

  isBeforePeriod(refDate: OptionalDate): boolean {
    const firstDay = this.getFirstDay();
    return refDate != null && firstDay !== null && datePart(refDate) < datePart(firstDay);
  }

  isAfterPeriod(refDate: OptionalDate): boolean {
    const lastDay = this.getLastDay();
    return refDate != null && lastDay !== null && datePart(refDate) > datePart(lastDay);
  }

  isSamePeriod(other: RightsPeriod | null | undefined): boolean {
    if (!other) return false;
    return Dates.compare(this.beginDate, other.beginDate) === 0 && Dates.compare(this.endDate, other.endDate) === 0;
  }

  toText(): string {
    const begin = Dates.getDefaultDateText(this.getFirstDay());
    const end = Dates.getDefaultDateText(this.getLastDay());
    if (begin) return end ? `du ${begin} au ${end}` : `à partir du ${begin}`;
    return end && `jusqu'au ${end}`;
  }

  toForcingText(): string {
    return this.periodForcing ? "(forçage)" : "";
  }

  /** Whether the rights are open, as rich text that the caller trims. Rights still to come are worded as open. */
  static toTextCompared(
    isOpened: boolean,
    refDate: OptionalDate,
    period: RightsPeriod | null | undefined,
    areGuarantiesCompatible: boolean,
    isShort = false,
  ): string {
    return isOpened || period?.isBeforePeriod(refDate)
      ? openRightsText(refDate, period, isShort)
      : closedRightsText(period, areGuarantiesCompatible, isShort);
  }

  static isRightsPeriodOpened(periods: Periods, refDate: OptionalDate): boolean {
    return periods?.some((period) => period.isInPeriod(refDate)) ?? false;
  }

  /** The first period that holds the date, else the last one still to come, else the last one. */
  static getNearestRightsPeriod(periods: Periods, refDate: OptionalDate): RightsPeriod | null {
    return (
      periods?.find((period) => period.isInPeriod(refDate)) ??
      periods?.findLast((period) => period.isBeforePeriod(refDate)) ??
      periods?.at(-1) ??
      null
    );
  }

  static toRightsPeriod(rights: VitaleRights): RightsPeriod;
  static toRightsPeriod(rights: VitaleRights | null | undefined): RightsPeriod | null;
  static toRightsPeriod(rights: VitaleRights | null | undefined): RightsPeriod | null {
    return rights ? new RightsPeriod(rights.RightsBegin, rights.RightsEnd) : null;
  }

  static toRightsPeriods(list: readonly VitaleRights[] | null | undefined): RightsPeriod[] | null {
    return list ? Array.from(list, (rights) => RightsPeriod.toRightsPeriod(rights)) : null;
  }

  /** Why the rights of a Vitale card don't hold at the reference date. */
  static getObsoleteVitaleRightsMessageHtml(
    rightsName: string,
    periods: Periods,
    info: AmoRightsReferenceDateInfo,
  ): string {
    const day = Dates.getDefaultDateText(boundOf(info.refDate));
    const dayName = info.realRefDateNullOrEmpty ? "" : ` (${info.refDateName})`;
    const obsolete = `La <strong>carte Vitale doit être mise à jour</strong> car les <strong>droits ${rightsName}</strong> sont <strong>périmés au ${day}</strong>${dayName}`;
    const nearest = RightsPeriod.getNearestRightsPeriod(periods, info.refDate);
    if (!nearest) return `${obsolete}.`;
    const lastDay = nearest.getLastDay();
    if (lastDay && lastDay < info.refDate) return `${obsolete} ${closedSince(lastDay)}.`;
    return `Il n'existe <strong>pas de droits ${rightsName} ouverts au ${day}</strong> en carte Vitale (droits ouverts ${nearest.toText()}).`;
  }
}

const closedSince = (lastDay: Date) => `<strong>depuis le ${Dates.getDefaultDateText(addDays(lastDay, 1))}</strong>`;

const endingOf = (period: RightsPeriod, isShort: boolean) => period.toForcingText() + (isShort ? "<br/>" : "");

function openRightsText(refDate: OptionalDate, period: RightsPeriod | null | undefined, isShort: boolean): string {
  const open = isShort ? "- Droits ouverts" : "les droits sont <strong>ouverts</strong>";
  if (!period) return open;
  const span = period.isInPeriod(refDate) || period.isBeforePeriod(refDate) ? period.toText() : "";
  return ` ${open}${span && ` <strong>${span}</strong>`} ${endingOf(period, isShort)}`.trimEnd();
}

function closedRightsText(period: RightsPeriod | null | undefined, areCompatible: boolean, isShort: boolean): string {
  const closed = isShort ? "- Droits fermés" : "les droits sont <strong>fermés</strong>";
  if (!areCompatible) return `${closed} (pas de garanties compatibles cochées dans les données additionnelles)`;
  const lastDay = period?.getLastDay();
  return period && lastDay ? `${closed} ${closedSince(lastDay)} ${endingOf(period, isShort)}` : closed;
}
