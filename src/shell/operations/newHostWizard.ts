import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import type { InvoiceStepInvoiceCreatingWizard } from "../../wizard/stack/InvoiceStepInvoiceCreatingWizard.js";
import { Factory } from "../factory/Factory.js";

/**
 * The wizard of a run that the host starts. It may have left an earlier run in the middle of a wait; a run that the
 * engine starts within another shares that one's wait popup instead.
 */
export function newHostWizard(): InvoiceStepInvoiceCreatingWizard {
  resetWaitPopup();
  return Factory.build().getPrescriptionEditingWizard();
}
