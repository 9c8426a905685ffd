/*
 * Sets up the globals through which the engine logs and talks to the host, and ends with the
 * bridge.
 */
import { dispatchPageEvent, pageHandlers } from "../../platform/page.js";
import { globals } from "../../shared.js";
import { logPageError } from "./logPageError.js";
import { RunTracker } from "./RunTracker.js";
import { WebBridgeWrapper } from "./WebBridgeWrapper.js";
import { WebViewBridge } from "./WebViewBridge.js";

export function install(): void {
  globals.tracer = console;
  pageHandlers.onerror = logPageError;
  // A dialog of the page would block the app.
  pageHandlers.alert = (message) => globals.tracer.error(`Alert error message: \n${message}`);
  globals.TheWebBridgeWrapper = new WebBridgeWrapper();
  // callHandler binds awaited replies through this tracker, so it is set before the bridge is
  // announced.
  globals.TheRunTracker = new RunTracker();
  // A bridge already in place is kept, and no event is sent.
  if (!globals.WebViewBridge) {
    globals.WebViewBridge = new WebViewBridge();
    dispatchPageEvent("WebViewBridgeReady", { bridge: globals.WebViewBridge });
  }
}
