import { chooseBy } from "../../foundation/enums/chooseBy.js";

/** The kind of a settings record, as it travels in every settings request. */
export enum ParameterType {
  StsParameter = 0,
  ScorParameter = 1,
  /** Of one machine. */
  ScanParameter = 2,
  PlanningSlotParameter = 3,
  /** Access to the card reader of one machine. */
  GalssParameter = 4,
  InvoicingParameter = 5,
  PrescriptionParameter = 6,
  WeatherParameter = 7,
  BookmarksParameter = 8,
  HomeTilesParameter = 9,
  /** Default accounts. */
  AccountParameter = 10,
  SchedulerParameter = 11,
  /** Values proposed in the test mode of the certification centre. */
  CndaParameter = 12,
  NextInstallmentsTileParameter = 13,
  /** Of each professional. */
  LastFiscalYearOpenedParameter = 14,
  /** Any preference of the user. */
  ReminderParameter = 15,
  AgendaPrintParameter = 16,
  PointingParameter = 17,
}

export const ParameterTypeHelper = {
  /** The name of the kind's settings page. */
  toText: chooseBy<ParameterType, string>("KelmEnums.ParameterType", {
    [ParameterType.WeatherParameter]: "WeatherParameter",
    [ParameterType.BookmarksParameter]: "BookmarksParameter",
    [ParameterType.AccountParameter]: "AccountParameter",
  }),
};
