export * as Guid from "./Guid.js";
