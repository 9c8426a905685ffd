import type { eAccountType } from "../../codes/accountancy/eAccountType.js";
import type { eTransferStatus } from "../../codes/accountancy/payments/eTransferStatus.js";
import { MedicalObject } from "../core/MedicalObject.js";

/** Amounts are negative for money that the account holds. */
export interface TransferBalance {
  Amount: number;
  AlreadyTransferedAmount: number;
  TransferStatus: eTransferStatus;
}

/** What a treasury account would carry into the next fiscal year. */
export class TransferInfo extends MedicalObject {
  AccountId: string | null = null;
  AccountType: eAccountType | null = null;
  /** The movements that aren't pointed, or the cheques that aren't deposited. */
  Lines: object[] | null = null;
  Balance: TransferBalance | null = null;
}
