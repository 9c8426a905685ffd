export * from "./SecureType.js";
