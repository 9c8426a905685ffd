export * as CookieManager from "./CookieManager.js";
export * from "./CoreManager.js";
export * as installer from "./installer.js";
export * as LireCarteInputs from "./LireCarteInputs.js";
export * as SvReplies from "./readResult.js";
export * from "./SanteApiManager.js";
export * as SanteApiManagerFactory from "./SanteApiManagerFactory.js";
export * from "./StrManager.js";
