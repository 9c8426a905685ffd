export * from "./InvoiceContextBuilder.js";
export * from "./InvoiceTrackingContextResult.js";
export * from "./PrescriptionSaverMocker.js";
