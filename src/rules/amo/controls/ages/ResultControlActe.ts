import type { LinkForControlActe } from "./LinkForControlActe.js";

/** Whether a quotation suits a patient's age. */
export class ResultControlActe {
  constructor(
    readonly isValid: boolean,
    /** The refusal; null when the act is valid. */
    readonly link: LinkForControlActe | null = null,
  ) {}
}
