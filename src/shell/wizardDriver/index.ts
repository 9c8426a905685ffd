export * as DaxoWrapper from "./DaxoWrapper.js";
export * from "./InvoiceStepAdmWizard.js";
export * from "./MobileOnInitAmoSupportBuilder.js";
export * as ShowUiTypeHelper from "./views/ShowUiTypeHelper.js";
