export * from "./CheckableItem.js";
export * from "./ListFilter.js";
export * from "./ModelObject.js";
export * as Observable from "./Observable.js";
export * from "./ObservableModelObject.js";
export * as Prototype from "./Prototype.js";
export * from "./ValueBag.js";
