export * from "./AjaxBridge.js";
