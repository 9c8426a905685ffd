import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import type { InvoiceStepInvoiceCreatingWizard } from "../../wizard/stack/InvoiceStepInvoiceCreatingWizard.js";
import { Factory } from "../factory/Factory.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";

/**
 * A host closes a wizard without ending its run, even in the middle of a wait. That run's step would be on show again
 * after the next one. A run that the engine starts within another keeps that one's steps and wait popup instead.
 */
export function forgetAbandonedRun(): void {
  resetWaitPopup();
  InvoiceStepAdmWizard.forgetRuns();
}

/** The wizard of a run that the host starts. */
export function newHostWizard(): InvoiceStepInvoiceCreatingWizard {
  forgetAbandonedRun();
  return Factory.build().getPrescriptionEditingWizard();
}
