import { chooseBy } from "../enums/chooseBy.js";
import { enumHelper } from "../enums/enumHelper.js";

/** The kind of a window whose opening is counted in the usage statistics. */
export enum eLogEventType {
  Print = 0,
  ShowGed = 1,
  Other = 2,
}

export const eLogEventTypeHelper = enumHelper(
  eLogEventType,
  chooseBy("KelmEnums.eLogEventType", {
    [eLogEventType.Print]: "Impression/Export",
    [eLogEventType.ShowGed]: "Visualisation GED",
    [eLogEventType.Other]: "Autres",
  }),
);
