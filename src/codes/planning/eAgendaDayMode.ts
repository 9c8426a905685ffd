import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The hours that the agenda's day shows. The texts complete a sentence of the settings. */
export enum eAgendaDayMode {
  WorkDay = 0,
  AllDay = 1,
}

export const eAgendaDayModeTypeHelper = enumHelper(
  eAgendaDayMode,
  chooseBy("KelmEnums.eAgendaDayMode", {
    [eAgendaDayMode.WorkDay]: "les horaires suivants",
    [eAgendaDayMode.AllDay]: "la journée complète",
  }),
);
