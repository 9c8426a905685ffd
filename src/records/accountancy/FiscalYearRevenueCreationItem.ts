/*
 * Holds a professional beside four separate default accounts, each null at the start, and adds no
 * constructor mappings of its own for them.
 */
import { MedicalObject } from "../core/MedicalObject.js";
import type { FiscalYearRevenueCreationHpDefaultAccount as DefaultAccount } from "./FiscalYearRevenueCreationHpDefaultAccount.js";

/** A row of a fiscal year's grid of default accounts. */
export class FiscalYearRevenueCreationItem extends MedicalObject {
  HpFullName: string | null = null;
  HpId: string | null = null;
  BankAccount: DefaultAccount | null = null;
  CashAccount: DefaultAccount | null = null;
  CheckAccount: DefaultAccount | null = null;
  RevenueAccount: DefaultAccount | null = null;
}
