export * from "./StsParameter.js";
