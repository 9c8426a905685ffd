export * as KelmToolsInvoiceStepHelper from "./KelmToolsInvoiceStepHelper.js";
