import type { Patient } from "../../../../records/people/patients/Patient.js";

type MessageBuilder = (
  patient: Patient | null,
  ageLimit: string,
  dateLimit: Date | null,
  isBlocked: boolean,
  allowedMonthToUseAfterLimit: number,
  age: number | null,
) => string;

/** Ties the use of a quotation to the ages for which another act exists. */
export class LinkForControlActe {
  // A refusal is a copy of the link with these filled in.
  ageLimit = "";
  /** The date of the care. */
  dateLimit: Date | null = null;
  patient: Patient | null = null;
  /** The age that the message gives the patient. */
  age: number | null = null;
  /** The user may not override the refusal. */
  isBlocked = false;

  constructor(
    readonly allowanceCode: string,
    readonly allowanceCoeficient: number,
    readonly relatedAllowanceCode: string,
    /** True refuses the patients whose age suits the related act, false all others. */
    readonly allowApplication: boolean,
    /** -1: no delay after which a refusal is blocked. */
    readonly allowedMonthToUseAfterLimit: number,
    readonly funcMessage: MessageBuilder,
    readonly funcTitle: (ageLimit: string, dateLimit: Date | null) => string,
  ) {}

  getMessage(): string {
    const { patient, ageLimit, dateLimit, isBlocked, allowedMonthToUseAfterLimit, age } = this;
    return this.funcMessage(patient, ageLimit, dateLimit, isBlocked, allowedMonthToUseAfterLimit, age);
  }

  getTitle(): string {
    return this.funcTitle(this.ageLimit, this.dateLimit);
  }
}
