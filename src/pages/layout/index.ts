export * from "./DetailledNewsItem.js";
export * from "./LayoutController.js";
