/*
 * Defines the two views of the unpaid-invoice list with their French texts. Zero is the view of
 * what is still owed.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Which invoices an unpaid-invoice list shows. */
export enum eUnpaidListMode {
  Unpaid = 0,
  Cashed = 1,
}

export const eUnpaidListModeHelper = enumHelper(
  eUnpaidListMode,
  chooseBy("eUnpaidListMode", {
    [eUnpaidListMode.Unpaid]: "Non payées",
    [eUnpaidListMode.Cashed]: "Payées",
  }),
);
