import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { PopupSelectPageContext } from "../../../services/popups/PopupSelectPageContext.js";

/** The list from which a web page's user picks the patient, by name or by reading their card. */
export class PatientListPopupPageContext extends PopupSelectPageContext {
  declare model: { Id?: string | null } | null;
  /** Set by the list's page. */
  isPatientSelectedFromVitaleRead = false;

  constructor(readonly invoiceStepContext: InvoiceStepContext) {
    super();
  }
}
