import "./loadSources.js";
import { afterEach, vi } from "vitest";
import * as everything from "../src/engine.js";
import { AmcSupportFormulaSelectionContext } from "../src/invoicing/amc/formulas/AmcSupportFormulaSelectionContext.js";
import { engine } from "../src/shared.js";
import { installEngine } from "./installEngine.js";

// Every test file starts with the main app's engine and with new singletons, whatever ran before it in its worker.
vi.restoreAllMocks();
vi.useRealTimers();
Object.assign(engine, everything);
installEngine();
engine.Factory.singleton = null;
engine.WaitPopupMessageStackManager.resetWaitPopup();

afterEach(() => {
  vi.unstubAllGlobals();
  engine.ObjectLoader.resetSingletons();
  AmcSupportFormulaSelectionContext.cached = null;
});
