/*
 * Tells sold from not sold, and draws the text and the choices from one table. Sold is 0, so a
 * truthiness test would read the state backwards.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../../foundation/enums/enumHelper.js";

export enum eSoldState {
  Sold = 0,
  NotSold = 1,
}

const { toText, dataSource } = enumHelper(
  eSoldState,
  chooseBy("KelmEnums.Compta.eSoldState", {
    [eSoldState.Sold]: "Cédée",
    [eSoldState.NotSold]: "Non cédée",
  }),
);

export const eSoldStateHelper = { toText, getDataSource: dataSource };
