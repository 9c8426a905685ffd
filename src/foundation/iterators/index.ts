export * from "./AsyncIterator.js";
export * from "./AsyncIteratorBase.js";
export * from "./MBIAsyncIterator.js";
export * from "./Success.js";
export * from "./SuccessAsyncIterator.js";
export * from "./SyncIterator.js";
