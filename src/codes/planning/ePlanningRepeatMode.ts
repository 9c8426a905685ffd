import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { InvalidEnumException } from "../../foundation/exceptions/InvalidEnumException.js";
import type { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { ePlanningPeriod } from "./ePlanningPeriod.js";

/** How the assignment of a professional to a slot is repeated. */
export enum ePlanningRepeatMode {
  None = 0,
  AllTheWeek = 1,
  /** Every Monday, every Tuesday and so on. */
  EveryWeekDay = 2,
  AllTheDay = 3,
  /** Over what remains of the planning (by month) or of the line (by week). */
  Rest = 4,
  /** Clears the planning (by month) or the line (by week). */
  Deletion = 5,
}

const { None, AllTheWeek, EveryWeekDay, AllTheDay, Rest, Deletion } = ePlanningRepeatMode;
const { Month, Week } = ePlanningPeriod;
const enumName = "KelmEnums.ePlanningRepeatMode";

type Period = ePlanningPeriod | null;

/** The rest and the deletion have no text without a period. */
const byPeriod = (mode: ePlanningRepeatMode, ofMonth: string, ofWeek: string) => (period?: Period) => {
  if (period === Month) return ofMonth;
  if (period === Week) return ofWeek;
  throw new InvalidEnumException(enumName, mode);
};

const toText = chooseBy<ePlanningRepeatMode, string, [period?: Period]>(enumName, {
  [None]: "Une fois",
  [AllTheWeek]: "Toute la semaine",
  [EveryWeekDay]: "Tous les lun., mar., etc.",
  [AllTheDay]: "La journée entière",
  [Rest]: byPeriod(Rest, "Le reste du planning", "Le reste de la ligne"),
  [Deletion]: byPeriod(Deletion, "Le planning", "La ligne"),
});

export const ePlanningRepeatModeHelper = {
  toText,

  dataSource(period: ePlanningPeriod, deletion = false): ValueTextTuple<ePlanningRepeatMode>[] {
    const weekDays = period === Month ? [EveryWeekDay] : [];
    const modes = [None, AllTheWeek, ...weekDays, AllTheDay, deletion ? Deletion : Rest];
    return toChoices(modes, (mode) => toText(mode, period));
  },
};
