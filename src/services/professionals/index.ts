export * as HpHelper from "./HpHelper.js";
export * as HpManager from "./HpManager.js";
export * from "./HpSmartcardContextPageContext.js";
