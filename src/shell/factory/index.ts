export * from "./Factory.js";
export * from "./MobileBridgeFactory.js";
