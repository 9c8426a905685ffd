/*
 * Defines the length of the period that a request filter covers, a day or half an hour, with its
 * French texts.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

export enum eRequestFilterPeriod {
  Day = 0,
  HalfHour = 1,
}

export const eRequestFilterPeriodHelper = enumHelper(
  eRequestFilterPeriod,
  chooseBy("eRequestFilterPeriod", {
    [eRequestFilterPeriod.Day]: "Jour",
    [eRequestFilterPeriod.HalfHour]: "Demi-heure",
  }),
);
