import { chooseBy } from "../../foundation/classes/chooseBy.js";

/** How the engine is hosted. */
export enum TsRuntimeMode {
  /** A full web page in a browser. */
  FullHtml = 0,
  /** Inside the phone app, through the bridge. */
  NativeBridge = 1,
  NativeSimulationBridge = 2,
  /** A web page whose simulation also answers for the SESAM-Vitale server. */
  HtmlSimulationBridge = 3,
  HtmlSimulationBridgeWithJavaServer = 4,
}

export const TsRuntimeModeHelper = {
  /** The engine runs inside the phone app or its simulation. */
  isRuntimeNativeEmbedded: chooseBy("TsRuntimeMode", {
    [TsRuntimeMode.FullHtml]: false,
    [TsRuntimeMode.NativeBridge]: true,
    [TsRuntimeMode.NativeSimulationBridge]: true,
    [TsRuntimeMode.HtmlSimulationBridge]: false,
    [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: false,
  }),

  /** The real SESAM-Vitale server answers, not its simulation. */
  isRuntimeWithJavaServer: chooseBy("TsRuntimeMode", {
    [TsRuntimeMode.FullHtml]: true,
    [TsRuntimeMode.NativeBridge]: false,
    [TsRuntimeMode.NativeSimulationBridge]: false,
    [TsRuntimeMode.HtmlSimulationBridge]: false,
    [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: true,
  }),
};
