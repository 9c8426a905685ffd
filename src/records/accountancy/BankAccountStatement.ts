import type { CtorMappings } from "../../foundation/model/CtorMapping.js";
import { CtorMappingInfoArray } from "../core/CtorMappingInfo.js";
import { MedicalObject } from "../core/MedicalObject.js";
import { StatementWriting } from "./StatementWriting.js";

/** A bank statement ("extrait"), on which the user points the writings that it lists. */
export class BankAccountStatement extends MedicalObject {
  /** Its number within its bank account. */
  StatementIndex: number | null = null;
  BalanceBeginAmount: number | null = null;
  BalanceEndAmount: number | null = null;
  /** All that are offered for pointing, whether pointed or not. */
  StatementWritings: StatementWriting[] = [];
  /** Locked. */
  Exact = false;

  override ctorMappings(received: object): CtorMappings {
    return { ...super.ctorMappings(received), StatementWritings: new CtorMappingInfoArray(StatementWriting) };
  }
}
