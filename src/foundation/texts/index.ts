export * as Strings from "./Strings.js";
