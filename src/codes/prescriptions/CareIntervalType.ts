import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The repetition rule of a treatment. */
export enum CareIntervalType {
  None = 0,
  AllDays = 1,
  CalendarDates = 2,
  IntervalInDays = 3,
  WeekDays = 4,
}

const { None, AllDays, CalendarDates, IntervalInDays, WeekDays } = CareIntervalType;

const toText = chooseBy("KelmEnums.CareIntervalType", {
  [None]: "Aucun",
  [AllDays]: "Tous les jours",
  [CalendarDates]: "Dates calendaires",
  [IntervalInDays]: "Tous les x jours",
  [WeekDays]: "Jours de la semaine",
});

export const CareIntervalTypeHelper = {
  toText,

  /** Whether the settings can make it the rule of new treatments. */
  isDefaultCustomizable: isOneOf(AllDays, CalendarDates),
  defaultCustomizableDataSource: () => toChoices([AllDays, CalendarDates], toText),
};
