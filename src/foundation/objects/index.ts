export * as Json from "./Json.js";
export * as Objects from "./Objects.js";
