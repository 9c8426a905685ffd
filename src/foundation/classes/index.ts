export * from "./MessageBoxInfo.js";
export * from "./ValueTextTuple.js";
