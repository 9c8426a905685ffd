export * as DataBinding from "./DataBinding.js";
export * as Observable from "./Observable.js";
export * as UI from "./UI.js";
