export * from "./CoreManager.js";
export * from "./StrManager.js";
