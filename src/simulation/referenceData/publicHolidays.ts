/*
 * Computes the public holidays of a given year, with no table of dates. Fixed days come from `on`,
 * movable ones from `fromEaster`, and `getPublicHolidays` applies each rule to the year and writes
 * the day as text.
 */
import { PublicHolidayType } from "../../codes/planning/PublicHolidayType.js";
import { addDays } from "../../foundation/dates/arithmetic.js";
import { dayText } from "./storedRows.js";

/** The Gregorian computus. */
function easterSunday(year: number): Date {
  // For 2021 the cycle is 7, the century 20, the lunar correction 6 and the epact 157 % 30 = 7.
  const cycle = year % 19;
  const century = Math.floor(year / 100);
  const lunarCorrection = Math.floor((8 * century + 13) / 25);
  const epact = (19 * cycle + century - Math.floor(century / 4) - lunarCorrection + 15) % 30;
  // Moves the two latest full moons back by a day. In 1981 the epact is 29, which gives 18 April
  // instead of 19 April.
  const isLate = epact === 29 || (epact === 28 && cycle > 10);
  const fullMoon = new Date(year, 2, 21 + epact - (isLate ? 1 : 0));
  // Sunday is day 0, so a full moon on a Sunday moves a whole week: 28 March 2021 leads to 4
  // April.
  return addDays(fullMoon, 7 - fullMoon.getDay());
}

const on = (day: number, month: number) => (year: number) => new Date(year, month - 1, day);
/**
 * From 4 April 2021, 39 days lead to 13 May and 50 to 24 May.
 */
const fromEaster = (days: number) => (year: number) => addDays(easterSunday(year), days);

/** In the server's order. The simulated practice has activated the two days of Alsace-Moselle. */
const holidays: readonly (readonly [PublicHolidayType, (year: number) => Date])[] = [
  [PublicHolidayType.NouvelAn, on(1, 1)],
  [PublicHolidayType.VendrediSt, fromEaster(-2)],
  [PublicHolidayType.LundiPaques, fromEaster(1)],
  [PublicHolidayType.FeteTravail, on(1, 5)],
  [PublicHolidayType.Armistice1945, on(8, 5)],
  [PublicHolidayType.JeudiAscension, fromEaster(39)],
  [PublicHolidayType.LundiPentecote, fromEaster(50)],
  [PublicHolidayType.FeteNationale, on(14, 7)],
  [PublicHolidayType.Assomption, on(15, 8)],
  [PublicHolidayType.Toussaint, on(1, 11)],
  [PublicHolidayType.Armistice1918, on(11, 11)],
  [PublicHolidayType.Noel, on(25, 12)],
  [PublicHolidayType.StEtienne, on(26, 12)],
];

/** The activated holidays of a year, with their days as the server writes them. */
export const getPublicHolidays = (year: number): { Type: PublicHolidayType; Date: string }[] =>
  holidays.map(([Type, dayOf]) => {
    // The day is read with local getters, as it was built in local time; UTC getters could give
    // the day before.
    const day = dayOf(year);
    return { Type, Date: dayText(year, day.getMonth() + 1, day.getDate()) };
  });

/**
 * Both ends are included: 2019 and 2021 give three years. A last year before the first gives an
 * empty list.
 */
export const yearsBetween = (first: number, last: number): number[] =>
  Array.from({ length: last - first + 1 }, (_, index) => first + index);
