export * as HostLog from "./HostLog.js";
export * from "./QirConsoleTracer.js";
export * from "./WebBridgeWrapper.js";
export { WebViewBridge } from "./WebViewBridge.js";
