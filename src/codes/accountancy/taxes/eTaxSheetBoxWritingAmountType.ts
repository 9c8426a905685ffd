/*
 * Gives the French text for the choice between debit, credit and balance. None is a case with a
 * text of its own, so 0 is a valid choice and not a missing one.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** Which amount of an account a tax-sheet box takes. */
export enum eTaxSheetBoxWritingAmountType {
  None = 0,
  DebitAmount = 1,
  CreditAmount = 2,
  BalanceAmount = 3,
}

export const eTaxSheetBoxWritingAmountTypeHelper = {
  toText: chooseBy("KelmEnums.Compta.eTaxSheetBoxWritingAmountType", {
    [eTaxSheetBoxWritingAmountType.None]: "Aucun",
    [eTaxSheetBoxWritingAmountType.DebitAmount]: "Débit",
    [eTaxSheetBoxWritingAmountType.CreditAmount]: "Crédit",
    [eTaxSheetBoxWritingAmountType.BalanceAmount]: "Solde comptable",
  }),
};
