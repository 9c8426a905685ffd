import type { WebBridgeWrapper } from "./shell/bridge/WebBridgeWrapper.js";
import type { Bridge, NativeHost } from "./shell/bridge/WebViewBridge.js";
import type { KelmConfigCls } from "./shell/config/KelmConfigCls.js";

/**
 * The whole engine, for a class that needs one from a floor above its own: `engine.PatientManager.save(...)`.
 * It is filled while the scripts load, so it can't be read at the top level of a file.
 */
export const engine = {} as typeof import("./engine.js");

/**
 * The page's global objects that the engine, its host and its simulation share. Any of them can be
 * replaced while the engine runs: read them here at each use and keep none.
 */
export interface Globals {
  NativeHost: NativeHost;
  WebViewBridge: Bridge;
  WEB_BRIDGE_INITIALIZED: boolean;
  TheWebBridgeWrapper: WebBridgeWrapper;
  /** The engine's log; on a phone it is the page's console. */
  tracer: { log(text: string): void; error(text: string): void };
  /** Null on a phone, which has no error popup. */
  ThePopupHelper: { showError(error: unknown, callback?: (() => void) | null): void } | null;
  MOCKING_MOBILE_LEVEL: "OFF" | "ON" | "MOCK" | "ON_WHIT_NATIVE_PERFORM_POST";
  KelmConfig: KelmConfigCls;
}

export const globals = globalThis as unknown as Globals;
