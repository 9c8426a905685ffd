import { engine } from "../../shared.js";

/**
 * Every name that a host, or a host page, may evaluate besides the shared singletons. The value is looked
 * up at each use, because loading the engine again replaces it.
 */
export const hostNames: Readonly<Record<string, () => unknown>> = {
  DaxoEngineInit: () => engine.EngineLoader.DaxoEngineInit,
  loadScript: () => engine.EngineLoader.loadScript,
  setMockingMobileLevelToMock: () => engine.EngineLoader.setMockingMobileLevelToMock,
  DxaoEngineTest: () => engine.DxaoEngineTest,
  QirOpenATestPopup: () => engine.TestPopup?.QirOpenATestPopup,
};
