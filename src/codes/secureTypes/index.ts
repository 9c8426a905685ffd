export * from "./eSecureTypeMode.js";
export * from "./FinalizeSecuringMode.js";
export * from "./SecureType.js";
export * from "./SecureTypeHelper.js";
export * from "./SsvInvoiceSecureMode.js";
