export * from "./AdrCallNeededChecker.js";
export * as AdrHelper from "./AdrHelper.js";
