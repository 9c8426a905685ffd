/*
 * Describes, as the end of a French phrase, which part of an account's writings goes into a box:
 * the start of the year, its course or its finish. Two of the phrases contain strong tags, so a
 * page must insert them as HTML; as plain text the tags would show.
 */
import { chooseBy } from "../../../foundation/enums/chooseBy.js";

/** Which writings of an account a tax-sheet box takes. */
export enum eTaxSheetBoxWritingType {
  FiscalYearStartAmount = 0,
  FiscalYearDuringAmount = 1,
  FinishYearFinishAmount = 2,
  None = 3,
  NotApplicable = 4,
}

export const eTaxSheetBoxWritingTypeHelper = {
  toAccountEditionDescriptionHtml: chooseBy("KelmEnums.Compta.eCashFlowConsistencyReportWritingType", {
    [eTaxSheetBoxWritingType.FiscalYearStartAmount]: "de <strong>début d'exercice</strong> du compte",
    [eTaxSheetBoxWritingType.FiscalYearDuringAmount]: "du compte (sans le solde de début d'exercice)",
    [eTaxSheetBoxWritingType.FinishYearFinishAmount]: "de <strong>fin d'exercice</strong> du compte",
    [eTaxSheetBoxWritingType.None]: "",
    [eTaxSheetBoxWritingType.NotApplicable]: "",
  }),
};
