export * from "./GroupByItem.js";
