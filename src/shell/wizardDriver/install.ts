import { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";

/** The globals outlive the engine that is loaded again; its runs don't. */
export function install(): void {
  InvoiceStepAdmWizard.forgetRuns();
}
