export * as CookieManager from "./CookieManager.js";
export * from "./CoreManager.js";
export * from "./SanteApiManager.js";
export * from "./StrManager.js";
