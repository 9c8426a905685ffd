export * from "./eNgapEngineMode.js";
export * from "./Rank.js";
export * from "./Ratio.js";
export * from "./RatioHelper.js";
