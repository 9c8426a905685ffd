export * from "./core/FSVGroup.js";
export * from "./core/FSVInvoiceContent.js";
export * from "./results/GetTraceResult.js";
export * from "./results/HttpResult.js";
export * from "./results/StrConfig.js";
