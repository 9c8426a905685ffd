import type { eHpDefaultAccountType } from "../../codes/accountancy/eHpDefaultAccountType.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An account into which a professional's payments go by themselves. */
export class FiscalYearRevenueCreationHpDefaultAccount extends MedicalObject {
  HpDefaultAccountType: eHpDefaultAccountType | null = null;
  /** Null or empty until the user has chosen. */
  HpDefaultAccountId: string | null = null;

  static getTypeOrDefault<Default>(
    accounts: readonly FiscalYearRevenueCreationHpDefaultAccount[],
    type: eHpDefaultAccountType,
    defaultValue: Default,
  ): FiscalYearRevenueCreationHpDefaultAccount | Default {
    return accounts.find((account) => account.HpDefaultAccountType === type) ?? defaultValue;
  }
}
