import type { eAccountancyWritingType } from "../../codes/accountancy/eAccountancyWritingType.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** What a writing debits or credits to one account. */
export class AccountancyWritingLine extends MedicalObject {
  static readonly properties = {
    WRITING_DATE: "WritingDate",
    AMOUNT: "amount",
    FISCAL_YEAR_ACCOUNT_ID: "FiscalYearAccountId",
    ENTITLED: "Entitled",
  } as const;

  LineNumber: number | null = null;
  AccountancyWritingId: string | null = null;
  FiscalYearAccountId: string | null = null;
  Entitled: string | null = null;
  WritingDate: Date | null = null;
  // One of the two is 0; a guide's lines have neither.
  DebitAmount: number | null = null;
  CreditAmount: number | null = null;
  DepositDate: Date | null = null;
  /** The insurer's return (RSP) that announced the payment. */
  SvRspId: string | null = null;

  // On a line of a cheque deposit, the writing that recorded the cheque.
  CheckAccountancyWritingId?: string | null;
  CheckAccountancyWritingType?: eAccountancyWritingType | null;
  CheckAccountancyWritingNumber?: number | null;
  CheckAccountancyWritingReference?: string | null;
  CheckAccountancyWritingIsValidated?: boolean;

  /** The one signed amount that the user reads and types. */
  amount: number | null = null;
  /** The page keeps here the amount from before the last change. */
  oldAmount: number | null = null;

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return { ...super.ctorMappings(received), Entitled: text, CheckAccountancyWritingReference: text };
  }

  /** Line 1, the main line, is on the treasury account. */
  isBreakdownLine(): boolean {
    return this.LineNumber !== 1;
  }
}
