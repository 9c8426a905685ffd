import { InvoiceStepAdmWizard } from "./InvoiceStepAdmWizard.js";
import { publishStep } from "./stepOnShow.js";

/** The globals outlive the engine that is loaded again; its runs don't. */
export function install(): void {
  InvoiceStepAdmWizard.contextStack.length = 0;
  publishStep(undefined);
}
