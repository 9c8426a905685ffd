export * from "./AjaxBridge.js";
export * as BridgeConnection from "./BridgeConnection.js";
export * from "./SanteApiManagerNVR.js";
