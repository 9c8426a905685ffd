export * as DateHelper from "./DateHelper.js";
