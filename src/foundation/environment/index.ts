export * as Browser from "./Browser.js";
export * from "./BrowserType.js";
export * from "./eLogEventType.js";
export * as GoogleAnalyticsHelper from "./GoogleAnalyticsHelper.js";
export * from "./TsRuntimeMode.js";
