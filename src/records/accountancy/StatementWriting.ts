import { MedicalObject } from "../core/MedicalObject.js";

/** A writing of a bank account, as it is offered for pointing. */
export class StatementWriting extends MedicalObject {
  /** The statement that it is pointed on. */
  StatementIndex: number | null = null;
  /** Negative for money that came in. */
  BalanceAmount: number | null = null;
}
