import { afterEach, vi } from "vitest";
import * as everything from "../src/engine.js";
import { engine } from "../src/shared.js";
import { installEngine } from "./installEngine.js";

// Every test file starts with the main app's engine and with new singletons.
Object.assign(engine, everything);
installEngine();

afterEach(() => {
  vi.unstubAllGlobals();
  everything.ObjectLoader.resetSingletons();
});
