import * as Dates from "../../../foundation/dates/Dates.js";
import { toInteger } from "../../../foundation/texts/conversions.js";

/** Works on the text: a card may hold a day or a month that no calendar has, which must stay as it is. */
export function aCenturyLater(birthday: string): string {
  const [day, month, year] = birthday.split("/");
  const laterYear = toInteger(year) + 100;
  const isLostLeapDay = day === "29" && month === "02" && !Dates.isLeapYear(laterYear);
  return `${isLostLeapDay ? "28" : day}/${month}/${laterYear}`;
}
