import * as Guid from "../../foundation/identifiers/Guid.js";
import { engineModules, type Module, simulationModules } from "../../modules.js";
import { pageDocument } from "../../platform/page.js";
import { globals } from "../../shared.js";

interface Load {
  serviceName: string;
  modules: readonly Module[];
  callbacks: (() => void)[];
}

/** The running load, then those that wait for it: the scripts of two loads must not mix. */
const loads: Load[] = [];

/**
 * Loads the engine of an app ("TarvoOlvaMobile" or "QuinelOlvaMobile"), then calls back. Calling it again builds the
 * whole engine anew; a call made while the same app is loading only waits for that load.
 */
export function DaxoEngineInit(serviceName: string, callback: () => void): void {
  globals.tracer.log("Initializing the Daxo core…");
  const modules = engineModules(serviceName);
  if (!modules) {
    globals.tracer.error(`Unknown service name « ${serviceName} »: the engine is not loaded`);
    return;
  }
  const last = loads.at(-1);
  if (last?.serviceName === serviceName) {
    last.callbacks.push(callback);
    return;
  }
  const load = { serviceName, modules, callbacks: [callback] };
  loads.push(load);
  if (!last) loadFrom(load, 0);
}

/** Whether the mocking level asks for the simulation. */
export const isSimulated = (): boolean =>
  ["ON", "MOCK", "ON_WHIT_NATIVE_PERFORM_POST"].includes(globals.MOCKING_MOBILE_LEVEL);

function loadFrom(load: Load, index: number): void {
  // The mocking level can change while the engine loads, so it is read at each step.
  const module = (isSimulated() ? [...load.modules, ...simulationModules] : load.modules)[index];
  if (!module) {
    endLoad(startEngine() ? load.callbacks : []);
    return;
  }
  // A new GUID in each address keeps the web view from running an old copy out of its cache.
  const url = `Scripts/kelm/${module.script}.js?_=${Guid.newGuid()}`;
  loadScript(
    url,
    () => loadFrom(load, index + 1),
    () => endLoad([]),
  );
}

function startEngine(): boolean {
  try {
    globals.daxoModules.start();
    return true;
  } catch (error) {
    globals.tracer.error(`The engine can't start: ${error instanceof Error ? error.stack : error}`);
    return false;
  }
}

function endLoad(callbacks: readonly (() => void)[]): void {
  globals.daxoModules.discard();
  loads.shift();
  if (loads[0]) loadFrom(loads[0], 0);
  callEach(callbacks);
}

/** A caller that throws doesn't keep the others waiting. */
function callEach([callback, ...others]: readonly (() => void)[]): void {
  try {
    callback?.();
  } finally {
    if (others.length) callEach(others);
  }
}

export function loadScript(url: string, callback: () => void, onFailure?: () => void): void {
  const page = pageDocument();
  const script = page.createElement("script");
  script.src = url;
  script.onload = callback;
  script.onerror = () => {
    globals.tracer.error(`The script ${url} can't be loaded: the engine stays incomplete`);
    onFailure?.();
  };
  page.head.appendChild(script);
}

/** From now on the host may leave the answer to a server request to the engine's simulation. */
export function setMockingMobileLevelToMock(): void {
  globals.MOCKING_MOBILE_LEVEL = "MOCK";
  console.log(`setMockingMobileLevel : ${globals.MOCKING_MOBILE_LEVEL}`);
}
