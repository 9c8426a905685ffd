export * from "./hostPages/InvoicedRdvPeriodInfo.js";
export * from "./hostPages/InvoicingHpExecuteManager.js";
export * from "./hostPages/MediaItem.js";
export * from "./hostPages/RestoreArchivedActsModel.js";
export * as InvoiceHelper from "./InvoiceHelper.js";
