export * as DataBinding from "./DataBinding.js";
export * as UI from "./UI.js";
