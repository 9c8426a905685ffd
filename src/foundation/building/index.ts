export * as Prototype from "./Prototype.js";
