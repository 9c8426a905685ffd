import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** An account of a fiscal year's chart of accounts. */
export class FiscalYearAccount extends MedicalObject {
  /** Seven digits, whose start decides the class and the category. */
  UniqueAccountNumber: string | null = null;
  AccountEntitled: string | null = null;
  Class: string | null = null;
  Category: string | null = null;
  AccountTaxReturnBoxLineOrCode: string | null = null;
  HasAccountancyWritingLines = false;
  BankAccountBIC: string | null = null;
  BankAccountDomiciliation: string | null = null;
  BankAccountIBAN: string | null = null;

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), AccountEntitled: text, BankAccountDomiciliation: text };
  }
}
