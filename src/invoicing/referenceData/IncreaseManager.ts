/*
 * Decides whether a day is a holiday and whether a speciality may invoice its increase then, from
 * holidays kept by year and a list of Saturday permissions. `loadForYear` requests whichever of
 * the two is missing, one after the other, and starts again after each success or wanted retry
 * until nothing is missing. The questions about a day are answered from memory and send no
 * request. Loading therefore comes first: a missing year throws unless the caller accepts it, and
 * missing permissions throw once a Saturday depends on them.
 */
import type { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { DayOfWeek } from "../../codes/planning/DayOfWeek.js";
import { equalsDatePart } from "../../foundation/dates/arithmetic.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { singleOrDefault } from "../../foundation/lists/elements.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { Constructor } from "../../foundation/model/CtorMapping.js";
import type { ResultBase } from "../../foundation/requests/ResultBase.js";
import * as Strings from "../../foundation/texts/Strings.js";
import { SpecialitySaturdayIncrease } from "../../records/acts/increases/SpecialitySaturdayIncrease.js";
import { PublicHolidayInfosForPlanning } from "../../records/planning/PublicHolidayInfosForPlanning.js";
import { globals } from "../../shared.js";
import { IsHolidayReturn } from "./IsHolidayReturn.js";

/**
 * `attemptedType` says which of the two the server is asked for. A plain date has no label.
 */
type Holiday = Date | PublicHolidayInfosForPlanning;
type Callback = (success: boolean) => void;

/** Knows the public holidays of the years that it has loaded, and the days on which their increase may be invoiced. */
export class IncreaseManager {
  /**
   * Kept apart from the holidays, so that a year for which the server sends none still counts as
   * loaded.
   */
  private readonly _loadedYears: number[];

  /** Later years are added to the list that is given. Saturday permissions that aren't given are requested. */
  constructor(
    readonly attemptedType: Constructor<Holiday>,
    private readonly _holidays: Holiday[] = [],
    private _saturdayIncreases: readonly SpecialitySaturdayIncrease[] | null = null,
  ) {
    // One holiday is enough to mark its year as loaded, so a list given here must be complete for
    // each year in it: 14/07/2018 alone means that 2018 is never requested.
    this._loadedYears = [...new Set(_holidays.map((holiday) => dayOf(holiday).getFullYear()))];
  }

  isYearLoaded(yearOrDate: number | Date): boolean {
    return this._loadedYears.includes(typeof yearOrDate === "number" ? yearOrDate : yearOrDate.getFullYear());
  }

  /** Answers at once where nothing is missing. After a failure, false means that the user gave up. */
  loadForYear(date: Date, callback: Callback): void {
    // Receives true after a success and after a wish to try again. Both lead back to the same
    // checks, which repeat the request that failed or move on to the next one.
    const goOn: Callback = (isWanted) => (isWanted ? this.loadForYear(date, callback) : callback(false));
    if (!this.isYearLoaded(date)) this.requestHolidays(date.getFullYear(), goOn);
    else if (!this._saturdayIncreases) this.requestSaturdayIncreases(goOn);
    else callback(true);
  }

  /** Holidays are the same for every speciality. Sundays count, unless only real holidays are asked for. */
  isHoliday(date: Date, allowYearNotLoaded = false, onlyRealHolidays = false): IsHolidayReturn {
    if (!allowYearNotLoaded && !this.isYearLoaded(date)) {
      throw new InvalidOperationException(`Les jours fériés de l'année ${date.getFullYear()} n'ont pas été chargée.`);
    }
    // Comes before the search, so a public holiday that falls on a Sunday has no label here unless
    // `onlyRealHolidays` is set.
    if (date.getDay() === DayOfWeek.Dimanche && !onlyRealHolidays) return new IsHolidayReturn(true);
    const holiday = this._holidays.find((entry) => equalsDatePart(dayOf(entry), date));
    if (!holiday) return new IsHolidayReturn(false);
    return new IsHolidayReturn(true, holiday instanceof Date ? "" : holiday.Label);
  }

  /**
   * Holidays and Sundays are allowed for any speciality, Saturdays according to the permissions,
   * and other days not at all. The permissions are read last, so they may be missing as long as no
   * ordinary Saturday is asked about.
   */
  isPublicHolidayIncreaseAllowed(date: Date, specialityCode: SpecialityCode, allowYearNotLoaded = false): boolean {
    if (this.isHoliday(date, allowYearNotLoaded).isHoliday) return true;
    return date.getDay() === DayOfWeek.Samedi && this.isAllowedOnSaturday(specialityCode);
  }

  /** The name of a public holiday, as a text or in an icon; empty for any other day. */
  informationPublicHoliday(date: Date | null | undefined, withIcon: boolean): string {
    // Returns before `isHoliday`, so a missing date or year gives an empty text instead of an
    // exception.
    if (!date || !this.isYearLoaded(date)) return "";
    // Asks for real holidays alone: an ordinary Sunday then has no text, and a holiday on a Sunday
    // keeps its name.
    const { isHoliday, label } = this.isHoliday(date, true, true);
    if (!isHoliday || !withIcon) return label ?? "";
    // The label goes into a quoted attribute, where a quotation mark of its own would end the
    // title early.
    const title = Strings.htmlEncode(label ?? "");
    return `<i class="help-bt qfx qfx-ferie" title="${title}" style="font-size: 12px; top: 0px;"/>`;
  }

  private isAllowedOnSaturday(specialityCode: SpecialityCode): boolean {
    if (!this._saturdayIncreases) {
      throw new InvalidOperationException("Les spécialités autorisés à majorer le samedi n'ont pas été chargées.");
    }
    const row = singleOrDefault(this._saturdayIncreases, null, (other) => other.SpecialityCode === specialityCode);
    // A speciality without a row is allowed. With a row the flag must be exactly false, so a flag
    // that is null or absent refuses.
    return !row || row.IsIncreaseOnSaturdayUnallowable === false;
  }

  private requestHolidays(year: number, goOn: Callback): void {
    // The address and the class that rebuilds the reply both depend on `attemptedType`, and must
    // change together.
    const url = `PublicHoliday/GetActivatedPublicHolidayDates${this.attemptedType === Date ? "" : "WithLibelle"}`;
    globals.KelmTools.Ajax.getItemResult({ url, params: { year }, dataClass: [this.attemptedType] }, (result) => {
      if (!result.isSuccess()) return offerRetry(result, "des jours fériés", ` pour l'année ${year}`, goOn);
      // Must happen before `goOn`, which checks the year again and would otherwise send the same
      // request without end.
      this._loadedYears.push(year);
      this._holidays.push(...(result.Data ?? []).flatMap(toHoliday));
      goOn(true);
    });
  }

  private requestSaturdayIncreases(goOn: Callback): void {
    const request = { url: "SpecialitySaturdayIncrease/ReadDatas", params: { _loadedCount: 0 } };
    globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: [SpecialitySaturdayIncrease] }, (result) => {
      if (!result.isSuccess()) return offerRetry(result, "des autorisations de jours fériés le Samedi", "", goOn);
      // Null stands for "not loaded", so a reply without data becomes an empty list; otherwise
      // `goOn` would request it again.
      this._saturdayIncreases = result.Data ?? [];
      goOn(true);
    });
  }
}

/**
 * Throws for an entry of any other type, in the constructor as well as in a search.
 */
function dayOf(holiday: Holiday): Date {
  if (holiday instanceof Date) return holiday;
  if (holiday instanceof PublicHolidayInfosForPlanning) return holiday.RealDate;
  throw new InvalidOperationException("Type non attendu");
}

/** A server may send whole holiday records for dates. One is rebuilt as the present moment, with its day in `Date`. */
function toHoliday(entry: Holiday): Holiday[] {
  // An ordinary date has no `Date` property, so having one reveals a rebuilt record. A record
  // whose `Date` isn't a date gives an empty list, which `flatMap` drops.
  if (!(entry instanceof Date && "Date" in entry)) return [entry];
  return entry.Date instanceof Date ? [entry.Date] : [];
}

/**
 * Shows the failure first and asks once that is closed. "Yes" passes true to the callback, which
 * sends the request again, and "No" passes false, which ends the load.
 */
function offerRetry(failure: ResultBase, subject: string, detail: string, callback: (retries: boolean) => void): void {
  const onAnswer = (answer: DialogResult) => {
    if (answer !== DialogResult.Yes && answer !== DialogResult.No) throw new InvalidEnumException(DialogResult, answer);
    callback(answer === DialogResult.Yes);
  };
  failure.showError(() =>
    showAndCallback(
      `Une erreur est survenue lors du chargement ${subject}${detail} depuis le serveur.Désirez-vous recommencer (recommandé) ?`,
      `Erreur lors du chargement ${subject}`,
      MessageBoxButtons.YesNo,
      MessageBoxIcon.Warning,
      onAnswer,
    ),
  );
}
