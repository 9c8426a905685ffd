/*
 * Translates between the default accounts of a professional and the general account types, in both
 * directions.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { eAccountType } from "./eAccountType.js";

/** The accounts into which a professional's cashings go by default. */
export enum eHpDefaultAccountType {
  Bank = 0,
  Cash = 1,
  Check = 2,
  PerceivedFees = 3,
}

/**
 * No other account type has a default counterpart.
 */
const { BankTreasury, CashTreasury, CheckTreasury, BreakdownRevenue } = eAccountType;
const { Bank, Cash, Check, PerceivedFees } = eHpDefaultAccountType;

/**
 * The two tables mirror each other and must change together. The numbers differ, so a cast cannot
 * replace them: Check is 2, CheckTreasury is 3.
 */
export const eHpDefaultAccountTypeHelper = {
  getHpDefaultAccountType: chooseBy<eAccountType, eHpDefaultAccountType>("eAccountType", {
    [BankTreasury]: Bank,
    [CashTreasury]: Cash,
    [CheckTreasury]: Check,
    [BreakdownRevenue]: PerceivedFees,
  }),

  getAccountType: chooseBy<eHpDefaultAccountType, eAccountType>("eHpDefaultAccountType", {
    [Bank]: BankTreasury,
    [Cash]: CashTreasury,
    [Check]: CheckTreasury,
    [PerceivedFees]: BreakdownRevenue,
  }),
};
