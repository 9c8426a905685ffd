export * as HostLog from "./HostLog.js";
export * from "./WebBridgeWrapper.js";
export { WebViewBridge } from "./WebViewBridge.js";
