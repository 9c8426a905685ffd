import type { eAccountancyWritingType } from "../../codes/accountancy/eAccountancyWritingType.js";
import type { ePayerType } from "../../codes/accountancy/payments/ePayerType.js";
import type { ePaymentMode } from "../../codes/accountancy/payments/ePaymentMode.js";
import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { AccountancyWritingLine } from "./AccountancyWritingLine.js";

/** A revenue, an expense, a various operation or one side of a financial movement; or a guide, their template. */
export class AccountancyWriting extends MedicalObject {
  static readonly properties = {
    ACCOUNTANCY_WRITING_TYPE: "AccountancyWritingType",
    PAYMENT_MODE: "PaymentMode",
    PAYER_TYPE: "PayerType",
    PAYER_NAME: "PayerName",
  } as const;

  Number: number | null = null;
  /** The guide that the writing is, or that it was filled from. */
  GuideName: string | null = null;
  AccountancyWritingType: eAccountancyWritingType | null = null;
  AccountancyWritingLines: AccountancyWritingLine[] = [];
  /** The arrival side of a financial movement. */
  InternalTransferTargetAccountancyWriting: AccountancyWriting | null = null;

  PaymentMode: ePaymentMode | null = null;
  PayerType: ePayerType | null = null;
  PayerName: string | null = null;
  PayerPatientId: string | null = null;
  PayerAmoId: string | null = null;
  PayerAmcId: string | null = null;
  /** A HAD or SSIAD structure is kept among the prescribers. */
  PayerPrescriberId: string | null = null;

  IsValidated = false;
  IsDeposited = false;
  IsReconciled = false;

  isGuide = false;
  isConsultation = false;

  override ctorMappings(received: object): CtorMappings {
    const text = new CtorMappingInfoObject(String);
    return {
      ...super.ctorMappings(received),
      GuideName: text,
      PayerName: text,
      AccountancyWritingLines: new CtorMappingInfoArray(AccountancyWritingLine),
      InternalTransferTargetAccountancyWriting: new CtorMappingInfoObject(AccountancyWriting),
    };
  }
}
