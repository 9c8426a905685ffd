export * as Checker from "./Checker.js";
export * as Guid from "./Guid.js";
