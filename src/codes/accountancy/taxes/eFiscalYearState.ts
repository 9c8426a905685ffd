/*
 * Offers the choice between the current fiscal year and all of them, with the text and the list of
 * choices drawn from one table.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

export enum eFiscalYearState {
  CurrentFiscalYear = 0,
  All = 1,
}

const { toText, dataSource } = enumHelper(
  eFiscalYearState,
  chooseBy("KelmEnums.Compta.eFiscalYearState", {
    [eFiscalYearState.CurrentFiscalYear]: "Exercice actuel",
    [eFiscalYearState.All]: "Tous les exercices",
  }),
);

export const eFiscalYearStateHelper = { toText, getDataSource: dataSource };
