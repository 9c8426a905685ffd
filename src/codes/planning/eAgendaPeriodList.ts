/*
 * Numbers the two spans that the agenda's list can cover and gives each its French text; `Day` is
 * 0, hence falsy.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The period of the agenda's list. */
export enum eAgendaPeriodList {
  Day = 0,
  Week = 1,
}

export const eAgendaPeriodListTypeHelper = enumHelper(
  eAgendaPeriodList,
  chooseBy("KelmEnums.eAgendaPeriodList", {
    [eAgendaPeriodList.Day]: "un jour",
    [eAgendaPeriodList.Week]: "une semaine",
  }),
);
