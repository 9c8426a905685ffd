export * as HostLog from "./HostLog.js";
export * from "./WebBridgeWrapper.js";
export * from "./WebViewBridge.js";
