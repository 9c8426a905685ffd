export * as Group1321Maker from "./groupWriting/Group1321Maker.js";
export * from "./InvoiceObject.js";
export * as InvoicingHelper from "./InvoicingHelper.js";
export * from "./invoice/Invoice.js";
export * from "./line/InvoiceItem.js";
export * from "./line/InvoiceItemRatioInfo.js";
