/*
 * Lists the kinds of account and gives each its French text. The helper also tells which kinds are
 * treasury accounts, by comparison with a fixed list. The French texts say more than the names
 * about how the special accounts are used.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The type of an account, which follows from its number. */
export enum eAccountType {
  /**
   * The text of this member is also the last argument of toText.
   */
  Unknown = 0,
  BankTreasury = 1,
  CashTreasury = 2,
  CheckTreasury = 3,
  PrivateRevenueTreasury = 4,
  PrivateExpenseTreasury = 5,
  PackageExpenseTreasury = 6,
  BreakdownRevenue = 7,
  BreakdownExpense = 8,
  BreakdownRevenueExpenseOwner = 9,
  BreakdownRevenueExpenseBalanceSheet = 10,
  BreakdownRevenueExpensePatrimonial = 11,
  BreakdownExpensePatrimonial = 12,
  Depreciation = 13,
  Provision = 14,
  InternalTransfer = 15,
  /**
   * This member and the next two are told apart by capital, profit and deficit. By their texts,
   * they serve to generate the opening balance when a financial year is closed.
   */
  OpeningBalanceSheetCapital = 16,
  OpeningBalanceSheetProfit = 17,
  OpeningBalanceSheetDeficit = 18,
  /**
   * By its text, this account is for various operations that cannot be combined with a treasury
   * account.
   */
  ExceptionalExpense = 19,
}

/**
 * The treasury list is written out by hand and derives neither from the numbers nor from the
 * names, so a new treasury kind must be added there too. It now holds the values 1 to 6:
 * PackageExpenseTreasury (6) belongs to it, BreakdownRevenue (7) does not.
 */
export const eAccountTypeHelper = {
  toText: chooseBy(
    "KelmEnums.Compta.eAccountType",
    {
      [eAccountType.Unknown]: "Inconnu",
      [eAccountType.BankTreasury]: "Banque",
      [eAccountType.CashTreasury]: "Espèces",
      [eAccountType.CheckTreasury]: "Chèque",
      [eAccountType.PrivateRevenueTreasury]: "Compte de trésorerie privé pour les recettes",
      [eAccountType.PrivateExpenseTreasury]: "Compte de trésorerie privé pour les dépenses",
      [eAccountType.PackageExpenseTreasury]: "Compte de trésorerie forfait pour les dépenses",
      [eAccountType.BreakdownRevenue]: "Compte de ventilation de recettes",
      [eAccountType.BreakdownExpense]: "Compte de ventilation de dépenses",
      [eAccountType.BreakdownRevenueExpenseOwner]: "Compte de ventilation de recettes et dépenses exploitant",
      [eAccountType.BreakdownRevenueExpenseBalanceSheet]: "Compte de ventilation de recettes et dépenses bilan",
      [eAccountType.BreakdownRevenueExpensePatrimonial]: "Compte de ventilation de recettes et dépenses patrimonial",
      [eAccountType.BreakdownExpensePatrimonial]: "Compte de ventilation de dépenses patrimonial",
      [eAccountType.Depreciation]: "Compte d'amortissements",
      [eAccountType.Provision]: "Compte de dotations",
      [eAccountType.InternalTransfer]: "Compte de virements internes",
      [eAccountType.OpeningBalanceSheetCapital]:
        "Compte pour générer la balance d'ouverture lors de la clôture d'un exercice : capital",
      [eAccountType.OpeningBalanceSheetProfit]:
        "Compte pour générer la balance d'ouverture lors de la clôture d'un exercice : bénéfice",
      [eAccountType.OpeningBalanceSheetDeficit]:
        "Compte pour générer la balance d'ouverture lors de la clôture d'un exercice : déficit",
      [eAccountType.ExceptionalExpense]:
        "Compte de charges exceptionnelles à utiliser en OD ne pouvant pas être utilisées avec un compte de trésorerie",
    },
    "Inconnu",
  ),

  isTreasuryAccount: isOneOf(
    eAccountType.BankTreasury,
    eAccountType.CashTreasury,
    eAccountType.CheckTreasury,
    eAccountType.PrivateRevenueTreasury,
    eAccountType.PrivateExpenseTreasury,
    eAccountType.PackageExpenseTreasury,
  ),
};
