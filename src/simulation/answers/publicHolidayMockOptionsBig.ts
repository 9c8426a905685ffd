/*
 * Answers the request for a year's activated public holidays. The reference list is turned into
 * server rows by getDatasFor, checked by assertDatas, and only then returned. A year outside the
 * stored range, a holiday type that is missing or a date that falls in another year raises an
 * exception instead of giving a doubtful answer.
 */
import { PublicHolidayType, PublicHolidayTypeHelper } from "../../codes/planning/PublicHolidayType.js";
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { toAnyDate } from "../../foundation/dates/serverDates.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { getPublicHolidays, yearsBetween } from "../referenceData/publicHolidays.js";
import { fixedId } from "../referenceData/storedRows.js";
import { answerTo } from "./answerTo.js";

type Holidays = ReturnType<typeof getPublicHolidays>;

const { None, UserDate, AbolitionEsclavageIleReunion, NouvelAn, JeudiAscension } = PublicHolidayType;

/**
 * A request for a year that is not in this list is refused.
 */
const storedYears = yearsBetween(2012, 2020);
/**
 * A year's list may lack these types without being reported as incomplete.
 */
const optionalTypes = [None, UserDate, AbolitionEsclavageIleReunion];

/** Where the server's name is not the engine's label. */
const serverNames: Partial<Record<PublicHolidayType, string>> = {
  [NouvelAn]: "Nouvel An",
  [JeudiAscension]: "Jeudi de l'ascension",
};

/**
 * The name stands before the spread, so one that the holiday itself carried would win, while the
 * members after the spread can't be overridden. The Id depends on the type and not on the year, so
 * New Year's Day has the same Id in 2012 and in 2013.
 */
export const getDatasFor = (year: number) =>
  getPublicHolidays(year).map((holiday) => ({
    Name: serverNames[holiday.Type] ?? PublicHolidayTypeHelper.toText(holiday.Type),
    ...holiday,
    Activated: true,
    Perpetual: true,
    Id: fixedId(eMedicalType.PublicHoliday, holiday.Type),
  }));

/**
 * Throws at the first check that fails: completeness, then dates. The URL and the year serve for
 * the messages and, for the year, the comparison.
 */
export function assertDatas(holidays: Holidays, year: number, url: string): void {
  const present = [...optionalTypes, ...holidays.map(({ Type }) => Type)];
  // The whole enumeration is the reference, so a type newly added to it is reported here until the
  // list or optionalTypes has it.
  const missing = getValues(PublicHolidayType).filter((type) => !present.includes(type));
  if (missing.length) {
    const labels = missing.map((type) => PublicHolidayTypeHelper.toText(type)).join(", ");
    throw new InvalidOperationException(
      `Les jours fériés suivants sont manquants dans le resultat de l'appel à « ${url} » pour l'année ${year}:\n${labels}`,
    );
  }
  // Read as an instant, 1 January would fall in the year before west of Greenwich.
  const strays = holidays.map((holiday) => toAnyDate(holiday.Date)).filter((day) => day?.getFullYear() !== year);
  // A date that can't be read as a day has an undefined year, which differs from the requested
  // one, so it counts as a stray too.
  if (strays.length) {
    const days = strays.map((day) => Dates.getDefaultDateText(day)).join(", ");
    throw new InvalidOperationException(
      `Les dates de jours fériés suivants ne font pas partie de l'année ${year} :\n${days}`,
    );
  }
}

export const getActivatedPublicHolidayDatesMockOptions = () =>
  answerTo<{ year: number }>("PublicHoliday/GetActivatedPublicHolidayDates", ({ year }, url) => {
    if (!storedYears.includes(year)) {
      throw new InvalidOperationException(
        `L'obtention des dates de jours fériés pour l'année ${year} n'est pas l'implémentée pour l'url « ${url} ».`,
      );
    }
    const Data = getDatasFor(year);
    // The rows are checked after they are built, so what is checked is exactly what is sent.
    assertDatas(Data, year, url);
    return { Data };
  });
