export * as GenericPortement from "./GenericPortement.js";
export * as Strings from "./Strings.js";
