export * as AmoPhaseRerun from "./AmoPhaseRerun.js";
export * from "./InvoiceActionProcessor.js";
