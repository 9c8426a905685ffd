/*
 * Builds the page's environment for a test: a fresh configuration, stubbed singletons, a simulated
 * bridge and a fake setTimeout. The order counts, because install() reads the mocking level from
 * the globals and the bridge it sets is then picked up for the caller. The returned helpers start
 * operations, let the timers run and collect the results. Since cleanup is registered with
 * onTestFinished, it has to be called from within a running test.
 */
import { onTestFinished, vi } from "vitest";
import { AllowancePriceLocation } from "../../codes/acts/AllowancePriceLocation.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { resetWaitPopup } from "../../services/popups/WaitPopupMessageStackManager.js";
import { type Globals, globals } from "../../shared.js";
import { WebBridgeWrapper } from "../../shell/bridge/WebBridgeWrapper.js";
import { AjaxBridge } from "../../shell/connection/AjaxBridge.js";
import { install as installFactory } from "../../shell/factory/install.js";
import { install as installScreens } from "../../shell/operations/install.js";
import { initParams } from "../../shell/operations/parameters.js";
import { AppendablePopupManager } from "../../shell/popups/AppendablePopupManager.js";
import { install as installWizard } from "../../shell/wizardDriver/install.js";
import { install } from "./install.js";
import { MobileMockBridge } from "./MobileMockBridge.js";

/** A page without a host on 15/03/2021, in the simulation's runtime mode. Time only passes in `settle`. */
export function openSimulation(level: Globals["MOCKING_MOBILE_LEVEL"] = "ON") {
  const { config, host } = newPractice();
  config.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridge;
  config.isBridgeWrapperLogActive = false;
  /** The messages of what would be uncaught errors of the page. */
  const errors: string[] = [];
  const singletons = {
    MOCKING_MOBILE_LEVEL: level,
    KelmTools: { ...globals.KelmTools, Ajax: new AjaxBridge() },
    TheWebBridgeWrapper: new WebBridgeWrapper(),
    ThePopupManager: new AppendablePopupManager(),
    TheConfirmPopupManager: new AppendablePopupManager(),
    ThePopupHelper: { showError: (error: Error) => errors.push(error.message.trimEnd()) },
    ThePromptManager: undefined,
    TheInputManager: undefined,
  };
  for (const [name, value] of Object.entries(singletons)) vi.stubGlobal(name, value);
  // Just setTimeout is faked, which is what delegate() uses to delay its answers. Date stays real,
  // so the engine gets its current day from initParams() below.
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  // Run before and after the test, so that neither an earlier test's wizard nor this one's leaks
  // into the next.
  forgetRuns();
  onTestFinished(() => {
    vi.useRealTimers();
    forgetRuns();
  });
  // Comes after the stubs: at "ON" it replaces the undefined prompt and input managers with empty
  // objects.
  install();
  initParams({
    dateNow: "2021-03-15",
    prescription: { AutomaticMauAddingAllowed: true },
    invoicing: { AllowancePriceLocation: AllowancePriceLocation.Metropolitan },
  });
  const { WebViewBridge } = globals;
  // At a level for which install() sets no simulated bridge, the caller gets a separate one that
  // is not placed in the globals here.
  const bridge = WebViewBridge instanceof MobileMockBridge ? WebViewBridge : new MobileMockBridge(true);
  // Timers started by other timers are run too, and promises get their turn in between, so a whole
  // chain of answers completes.
  const settle = () => vi.runAllTimersAsync();

  /** What an operation has called back with once nothing is pending, or undefined. */
  async function outcomeOf<T>(start: (callback: (outcome: T) => void) => void): Promise<T | undefined> {
    // If the operation calls back more than once, the last outcome wins.
    let outcome: T | undefined;
    start((given) => {
      outcome = given;
    });
    await settle();
    return outcome;
  }

  /** Answers every alert with its first button, and gives their texts. */
  function acceptAlerts(): string[] {
    const texts: string[] = [];
    // Card dialogs have no title and are left to their own mocks. A second call would add a second
    // match for the same alerts, and they would be refused.
    bridge.alertOpen.mocks.push({
      filter: ({ title }) => title != null,
      selectedIndex: 0,
      done: ({ title, message }) => texts.push(`${title}: ${message}`),
    });
    return texts;
  }

  return { bridge, host, config, errors, settle, outcomeOf, acceptAlerts };
}

/**
 * Installs the factory, the wizard and the screens anew, and empties the wait popup's state, all
 * of which outlive a single run.
 */
function forgetRuns(): void {
  installFactory();
  installWizard();
  installScreens();
  resetWaitPopup();
}
