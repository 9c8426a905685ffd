export * as Enum from "./Enum.js";
