import { CdcSvRuleException } from "./CdcSvRuleException.js";

/** The prescriber's file must be corrected. */
export class CdcSvRulePrescriberException extends CdcSvRuleException {}

/** The patient's file must be corrected. */
export class CdcSvRulePatientException extends CdcSvRuleException {}

/** An act lies outside the period in which its code applies. */
export class CdcSvRuleAllowanceOutOfApplicationDateException extends CdcSvRuleException {}

/** The user has created a further prescription, which the restarted invoicing takes in. */
export class CdcSvRuleCreateNewPrescriptionException extends CdcSvRuleException {
  newPrescriptionId: string | null = null;
}
