/*
 * Tells what is sold from what isn't, with French texts.
 */
import { chooseBy } from "../../foundation/classes/chooseBy.js";
import { enumHelper } from "../../foundation/classes/enumHelper.js";

export enum eSoldState {
  /**
   * Being 0, this state is falsy: compare with null to detect a missing one.
   */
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
