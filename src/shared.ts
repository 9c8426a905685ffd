import type { AjaxBase } from "./foundation/requests/AjaxBase.js";
import type { PageModules } from "./pageModules.js";
import type { AbsPopupPageContext } from "./services/popups/AbsPopupPageContext.js";
import type { WebBridgeWrapper } from "./shell/bridge/WebBridgeWrapper.js";
import type { Bridge, NativeHost } from "./shell/bridge/WebViewBridge.js";
import type { KelmConfigCls } from "./shell/config/KelmConfigCls.js";
import type { AppendablePopupManager } from "./shell/popups/AppendablePopupManager.js";
import type { notifier } from "./shell/popups/Notifier.js";
import type { WaitPopupManager } from "./shell/popups/WaitPopupManager.js";

/**
 * The whole engine, for a class that needs one from a floor above its own: `engine.PatientManager.save(...)`.
 * It is filled once the files have run, so it can't be read at the top level of a file.
 */
export const engine = {} as typeof import("./engine.js");

/**
 * The page's global objects that the engine, its host and its simulation share. Any of them can be
 * replaced while the engine runs: read them here at each use and keep none.
 */
export interface Globals {
  daxoModules: PageModules;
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
  KelmTools: { Ajax: AjaxBase; Prototype: typeof import("./foundation/model/Prototype.js") };
  ThePopupManager: AppendablePopupManager;
  /** Shows the message boxes. */
  TheConfirmPopupManager: AppendablePopupManager | null;
  /** That of a web page can also show what the server tells of its progress. */
  TheWaitPopupManager: WaitPopupManager & { startListenning?(messengerId: string): void };
  /** Asks for texts. It belongs to the page that holds the engine; the apps' pages have none. */
  ThePromptManager?: { openPopup(context: AbsPopupPageContext): void };
  /** Shows passing notices; a phone drops them. */
  TheNotifier: typeof notifier;
  /** Only web pages have a usage statistics service. */
  TheAnalytics?: { sendEvent(category: string, action: string): void };
  /** Only web pages note the version of the workstation's SESAM-Vitale services. */
  Kelm?: { Stats?: { JavaVersionUpdater?: new () => { updateJavaVersion(version?: string): void } } };
  /** Set in the page by a developer who debugs those services: they get more time to answer. */
  isDebugging?: boolean;
}

export const globals = globalThis as unknown as Globals;
