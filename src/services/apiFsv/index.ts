export * from "./SanteApiManager.js";
