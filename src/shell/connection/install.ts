import { errorDisplay } from "../../foundation/exceptions/showError.js";
import { globals } from "../../shared.js";
import { AjaxBridge } from "./AjaxBridge.js";
import { bridgeInitCallback, connectWebViewBridge } from "./BridgeConnection.js";
import { logAndThrow } from "./logAndThrow.js";

export function install(): void {
  globals.KelmTools = { ...globals.KelmTools, Ajax: new AjaxBridge() };
  if (!globals.WEB_BRIDGE_INITIALIZED) {
    globals.WEB_BRIDGE_INITIALIZED = true;
    connectWebViewBridge((bridge) => bridge.init(bridgeInitCallback));
  }
  globals.ThePopupHelper = null;
  errorDisplay.show = logAndThrow;
}
