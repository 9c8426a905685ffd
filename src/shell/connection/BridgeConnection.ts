import { pageDocument, runHostScript } from "../../platform/page.js";
import { globals } from "../../shared.js";
import { logBridge } from "../bridge/HostLog.js";
import type { Bridge } from "../bridge/WebViewBridge.js";

/** Calls back with the page's bridge object, at once or when the host announces it. */
export function connectWebViewBridge(callback: (bridge: Bridge) => void): void {
  if (globals.WebViewBridge) callback(globals.WebViewBridge);
  else pageDocument().addEventListener("WebViewBridgeReady", (event) => callback((event as { bridge: Bridge }).bridge));
}

/** Receives what a host pushes unasked: a text is a script to run in the engine's page, and is answered with its value. */
export function bridgeInitCallback(message: unknown, responseCallback?: ((answer: unknown) => void) | null): void {
  let answer: unknown = "The engine has no special answer";
  if (typeof message === "object") logBridge(`Received object: ${JSON.stringify(message)}`);
  if (typeof message === "string") {
    logBridge(`Received message: ${message}`);
    try {
      answer = runHostScript(message);
    } catch (error) {
      globals.tracer.error(`Erreur d'évaluation :\n${error}`);
    }
  }
  responseCallback?.(answer);
}
