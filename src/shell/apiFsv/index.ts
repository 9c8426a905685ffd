export * from "./SanteApiManagerNVR.js";
