export * from "./ConcurrencyContext.js";
export * from "./DeleteResult.js";
export * from "./ItemResult.js";
export * from "./ResultBase.js";
export * from "./SaveResult.js";
