export * from "./ArgumentException.js";
export * from "./ArgumentNullException.js";
export * from "./Exception.js";
export * from "./InvalidEnumException.js";
export * from "./InvalidOperationException.js";
export * from "./NotImplementedException.js";
