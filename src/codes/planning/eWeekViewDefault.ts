/*
 * Names the ranges of days for the week view and builds the shorter list that the settings offer.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The days that the agenda's week shows. */
export enum eWeekViewDefault {
  None = 0,
  FiveDayWeek = 1,
  SixDayWeek = 2,
  FullWeek = 3,
}

const { None, FiveDayWeek, SixDayWeek, FullWeek } = eWeekViewDefault;

const helper = enumHelper(
  eWeekViewDefault,
  chooseBy("KelmEnums.eWeekViewDefault", {
    [None]: "Par défaut",
    [FiveDayWeek]: "Du lundi au vendredi",
    [SixDayWeek]: "Du lundi au samedi",
    [FullWeek]: "Du lundi au dimanche",
  }),
);

export const eWeekViewDefaultHelper = {
  ...helper,
  // `None` is left out, so "Par défaut" can't be picked from this list, though the spread helper
  // still has its text.
  settingsDdlDatasource: () => helper.fromValues([FiveDayWeek, SixDayWeek, FullWeek]),
};
