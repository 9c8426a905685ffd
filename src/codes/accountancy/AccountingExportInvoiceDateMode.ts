/*
 * Names the two ways an accountancy export can date an invoice, by the invoice itself or by its
 * last act, and pairs each with its French text in an enum helper.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** Which date an accountancy export gives an invoice. */
export enum AccountingExportInvoiceDateMode {
  Invoice = 0,
  MaxRdvDate = 1,
}

export const AccountingExportInvoiceDateModeHelper = enumHelper(
  AccountingExportInvoiceDateMode,
  chooseBy("AccountingExportInvoiceDateMode", {
    [AccountingExportInvoiceDateMode.Invoice]: "Date de facture",
    [AccountingExportInvoiceDateMode.MaxRdvDate]: "Date du dernier acte",
  }),
);
