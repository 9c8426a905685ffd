import type { InvoiceStepInvoiceCreatingWizard } from "../../wizard/stack/InvoiceStepInvoiceCreatingWizard.js";
import { Factory } from "../factory/Factory.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";

/**
 * The wizard of a run that the host starts. A host closes a wizard without ending its run, even in the middle of a
 * wait. A run that the engine starts within another keeps that one's steps and wait popup instead.
 */
export function newHostWizard(): InvoiceStepInvoiceCreatingWizard {
  InvoiceStepAdmWizard.forgetRuns();
  return Factory.build().getPrescriptionEditingWizard();
}
