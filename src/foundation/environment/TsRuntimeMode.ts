import { isOneOfOrRefuse } from "../enums/isOneOf.js";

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

const enumName = "TsRuntimeMode";

export const TsRuntimeModeHelper = {
  /** The engine runs inside the phone app or its simulation. */
  isRuntimeNativeEmbedded: isOneOfOrRefuse(
    enumName,
    TsRuntimeMode,
    TsRuntimeMode.NativeBridge,
    TsRuntimeMode.NativeSimulationBridge,
  ),

  /** The real SESAM-Vitale server answers, not its simulation. */
  isRuntimeWithJavaServer: isOneOfOrRefuse(
    enumName,
    TsRuntimeMode,
    TsRuntimeMode.FullHtml,
    TsRuntimeMode.HtmlSimulationBridgeWithJavaServer,
  ),
};
