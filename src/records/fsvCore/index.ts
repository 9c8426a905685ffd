export * from "./FSVGroup.js";
export * from "./FSVInvoiceContent.js";
export * from "./GetTraceResult.js";
export * from "./HttpResult.js";
export * from "./StrConfig.js";
