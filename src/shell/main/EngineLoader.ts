import { newGuid } from "../../foundation/tools/Guid.js";
import { engineModules, type Module, simulationModules } from "../../modules.js";
import { pageDocument } from "../../platform/page.js";
import { globals } from "../../shared.js";

/**
 * Loads the engine of an app ("TarvoOlvaMobile" or "QuinelOlvaMobile"), then calls back. Calling it
 * again builds the whole engine anew. Only the loader itself passes `scriptIndex`.
 */
export function DaxoEngineInit(serviceName: string, callback: () => void, scriptIndex?: number): void {
  if (scriptIndex === undefined) globals.tracer.log("Initializing the Daxo core…");
  const modules = modulesToLoad(serviceName);
  if (!modules) {
    globals.tracer.error(`Unknown service name « ${serviceName} »: the engine is not loaded`);
    return;
  }
  const index = scriptIndex ?? 0;
  const module = modules[index];
  if (module) loadModule(module, () => DaxoEngineInit(serviceName, callback, index + 1));
  else callback();
}

/** The mocking level can change while the engine loads, so the list is made anew at each step. */
function modulesToLoad(serviceName: string): readonly Module[] | null {
  const modules = engineModules(serviceName);
  const isSimulated = ["ON", "MOCK", "ON_WHIT_NATIVE_PERFORM_POST"].includes(globals.MOCKING_MOBILE_LEVEL);
  return modules && isSimulated ? [...modules, ...simulationModules] : modules;
}

/** A new GUID in each address keeps the web view from running an old copy out of its cache. */
const loadModule = (module: Module, callback: () => void) =>
  loadScript(`Scripts/kelm/${module.script}.js?_=${newGuid()}`, callback);

export function loadScript(url: string, callback: () => void): void {
  const page = pageDocument();
  const script = page.createElement("script");
  script.src = url;
  script.onload = callback;
  script.onerror = () => globals.tracer.error(`The script ${url} can't be loaded: the engine stays incomplete`);
  page.head.appendChild(script);
}

/** From now on the host may leave the answer to a server request to the engine's simulation. */
export function setMockingMobileLevelToMock(): void {
  globals.MOCKING_MOBILE_LEVEL = "MOCK";
  console.log(`setMockingMobileLevel : ${globals.MOCKING_MOBILE_LEVEL}`);
}
