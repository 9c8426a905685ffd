export * from "./InvoiceStepInvoiceCreatingWizard.js";
export * from "./InvoiceStepJumperUiManager.js";
export * from "./InvoicingWizard.js";
