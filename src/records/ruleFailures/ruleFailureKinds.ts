import { CdcSvRuleException } from "./CdcSvRuleException.js";

/** The prescriber's file must be corrected. */
export class CdcSvRulePrescriberException extends CdcSvRuleException {}

/** The patient's file must be corrected. */
export class CdcSvRulePatientException extends CdcSvRuleException {}

/** An act lies outside the period in which its code applies. */
export class CdcSvRuleAllowanceOutOfApplicationDateException extends CdcSvRuleException {}

/** Only tells which prescription the restarted invoicing must take in. */
export class CdcSvRuleCreateNewPrescriptionException extends CdcSvRuleException {}
