import type { AjaxBase } from "./foundation/requests/AjaxBase.js";
import type { InvoiceStepContext } from "./invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { PaymentService, PrintingService } from "./invoicing/helpers/afterSave/pageServices.js";
import type { ListControls } from "./invoicing/helpers/hostPages/InvoicingHpExecuteManager.js";
import type { PageModules } from "./pageModules.js";
import type { AccountancyProxies, AccountancyServices, DepreciationRates } from "./pages/accountancy/pageServices.js";
import type { AccountancyPopups } from "./pages/layout/headerMenu.js";
import type { MarkdownRenderer } from "./pages/layout/markdown.js";
import type { PageTabControllers } from "./pages/prescriptionEditor/tabControllers.js";
import type { HpPageComponents } from "./pages/professional/HpPageComponents.js";
import type { CareLists } from "./pages/treatmentGrids/grids/pageLists.js";
import type { ScanPages } from "./records/documents/scanPages.js";
import type { FseHeaderAllocator } from "./records/flows/reader/fseHeader.js";
import type { InvoiceCanceller, UnloadingDriver } from "./records/groups/reader/unloading/unloadingDriver.js";
import type { AreaProxy } from "./records/settings/pages/NextInstallmentsSavedTileParameters.js";
import type { TlsiApiManager } from "./services/adri/TlsiApiManager.js";
import type { AgendaComponents } from "./services/edition/AgendaComponents.js";
import type { AbsPopupPageContext } from "./services/popups/AbsPopupPageContext.js";
import type { RunTracker } from "./shell/bridge/RunTracker.js";
import type { WebBridgeWrapper } from "./shell/bridge/WebBridgeWrapper.js";
import type { Bridge, NativeHost } from "./shell/bridge/WebViewBridge.js";
import type { KelmConfigCls } from "./shell/config/KelmConfigCls.js";
import type { AppendablePopupManager } from "./shell/popups/AppendablePopupManager.js";
import type { notifier } from "./shell/popups/Notifier.js";
import type { WaitPopupManager } from "./shell/popups/WaitPopupManager.js";
import type { InvoiceStepAdmWizard } from "./shell/wizardDriver/InvoiceStepAdmWizard.js";
import type { InvoiceStepJumper } from "./wizard/steps/jumpers/InvoiceStepJumper.js";
import type { PrescriptionTooltipManagerClass } from "./wizard/steps/tabs/ISPrescriptionPageController.js";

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
  TheRunTracker: RunTracker;
  /** The engine's log; on a phone it is the page's console. */
  tracer: { log(text: string): void; error(text: string): void };
  /** Null on a phone, which has no error popup. */
  ThePopupHelper: { showError(error: unknown, callback?: (() => void) | null): void; openSupportPopup?(): void } | null;
  MOCKING_MOBILE_LEVEL: "OFF" | "ON" | "MOCK" | "ON_WHIT_NATIVE_PERFORM_POST";
  KelmConfig: KelmConfigCls;
  KelmTools: {
    Ajax: AjaxBase;
    Prototype: typeof import("./foundation/model/Prototype.js");
    jsEval(code: string): void;
    PrescriptionTooltipManager?: PrescriptionTooltipManagerClass;
    ComptaHelper?: AccountancyPopups & DepreciationRates;
  };
  ThePopupManager: AppendablePopupManager;
  /** Shows the message boxes. */
  TheConfirmPopupManager: AppendablePopupManager | null;
  /** That of a web page can also show what the server tells of its progress. */
  TheWaitPopupManager: WaitPopupManager & { startListenning?(messengerId: string): void };
  /** Asks for texts. It belongs to the page that holds the engine; the apps' pages have none. */
  ThePromptManager?: { openPopup?(context: AbsPopupPageContext): void };
  /** Likewise, for other inputs. The simulation sets both to objects that can do nothing. */
  TheInputManager?: object;
  /** Shows passing notices; a phone drops them. */
  TheNotifier: typeof notifier;
  /** Only web pages have a usage statistics service. */
  TheAnalytics?: { sendEvent(category: string, action: string): void };
  /** Only web pages note the version of the workstation's SESAM-Vitale services. */
  Kelm?: { Stats?: { JavaVersionUpdater?: new () => { updateJavaVersion(version?: string): void } } };
  /** What only web pages have: the address and the services of their accountancy area, the models of the scanning pages, the agenda's forms, the widgets of a professional's form, mass invoicing, printing and the entry of payments. */
  kelm?: {
    proxy?: AreaProxy & Partial<AccountancyProxies>;
    accountancy?: Partial<AccountancyServices>;
    ged?: ScanPages;
    agenda?: AgendaComponents;
    hp?: HpPageComponents;
    ui?: { Helper: { openMassInvoicing(callback: () => void): void } & ListControls & CareLists };
    jumpers?: PageTabControllers;
    printing?: PrintingService;
    writing?: PaymentService;
  };
  /** Brought by the web pages that show the news. */
  TheMarkdownRenderer?: MarkdownRenderer;
  /** Neither app has it: a request to the rights service (ADRi) then ends as an error. */
  TlsiApiManager?: TlsiApiManager;
  /** Drives portable readers; only web pages have it. */
  TlaManager?: FseHeaderAllocator & UnloadingDriver;
  // What else the page that unloads them has: its list, its class of a reader's invoices, and their cancellation.
  TlaUnloadingPage?: { refreshCacheGrid(): void };
  TlaLoadedInvoice?: abstract new (...args: never[]) => object;
  InvoiceManager?: { singleton: InvoiceCanceller };
  // The wizard's step on show, for the host: its model, the step, its wizard and the run's state. Null between runs.
  TheInvoiceStepContext: object | null;
  TheStepJumper: InvoiceStepJumper | null;
  InvoiceStepWizard: InvoiceStepAdmWizard | null;
  TheMainContext: InvoiceStepContext | null;
  /** Set in the page by a developer who debugs those services: they get more time to answer. */
  isDebugging?: boolean;
}

export const globals = globalThis as unknown as Globals;
