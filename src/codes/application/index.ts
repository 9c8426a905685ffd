export * from "./CategoryCode.js";
export * from "./eCndaMode.js";
export * from "./SpecialityCode.js";
export * from "./TsRuntimeMode.js";
