import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { toChoices } from "../../foundation/classes/enumHelper.js";
import { isOneOf } from "../../foundation/classes/isOneOf.js";
import type { ValueTextTuple } from "../../foundation/classes/ValueTextTuple.js";

/** The repetition rule of a treatment. */
export enum CareIntervalType {
  None = 0,
  AllDays = 1,
  CalendarDates = 2,
  IntervalInDays = 3,
  WeekDays = 4,
}

const { AllDays, CalendarDates } = CareIntervalType;

const toText = chooseBy("KelmEnums.CareIntervalType", {
  [CareIntervalType.None]: "Aucun",
  [AllDays]: "Tous les jours",
  [CalendarDates]: "Dates calendaires",
  [CareIntervalType.IntervalInDays]: "Tous les x jours",
  [CareIntervalType.WeekDays]: "Jours de la semaine",
});

export const CareIntervalTypeHelper = {
  toText,

  /** Whether the settings can make it the rule of new treatments. */
  isDefaultCustomizable: isOneOf(AllDays, CalendarDates),
  defaultCustomizableDataSource: (): ValueTextTuple<CareIntervalType>[] => toChoices([AllDays, CalendarDates], toText),
};
