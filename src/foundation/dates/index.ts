export * as DateHelper from "./DateHelper.js";
export * as Dates from "./Dates.js";
