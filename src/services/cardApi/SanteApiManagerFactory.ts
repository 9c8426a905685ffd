import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { engine, globals } from "../../shared.js";
import { SanteApiManager } from "./SanteApiManager.js";

export const getSanteApiManagerClassicInstance = (): SanteApiManager => new SanteApiManager();

export const getSanteApiManagerNVRInstance = (): SanteApiManager => new engine.SanteApiManagerNVR();

// Approval tests need no client of their own: the plain one already sends to the services or to their simulation.
export const getCndaTestSanteApiManagerInstance = getSanteApiManagerClassicInstance;
export const getCndaTestWithoutJavaServerSanteApiManagerInstance = getSanteApiManagerClassicInstance;

const clientOf = chooseBy<TsRuntimeMode, SanteApiManager>("kelm.enums.TsRuntimeMode", {
  [TsRuntimeMode.FullHtml]: getSanteApiManagerClassicInstance,
  [TsRuntimeMode.NativeBridge]: getSanteApiManagerNVRInstance,
  [TsRuntimeMode.NativeSimulationBridge]: getSanteApiManagerNVRInstance,
  [TsRuntimeMode.HtmlSimulationBridge]: getCndaTestWithoutJavaServerSanteApiManagerInstance,
  [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: getCndaTestSanteApiManagerInstance,
});

/** A new client, of the kind that the runtime mode calls for. */
export const getSanteApiManagerInstance = (): SanteApiManager => clientOf(globals.KelmConfig.tsRuntimeMode);
