import { UiProvider } from "../../wizard/screens/UiProvider.js";
import { Ui2EngineObjCProvider } from "./Ui2EngineObjCProvider.js";

/** The host calls the engine through `MobileUiProvider.singleton.ui2engine`. */
export class MobileUiProvider extends UiProvider {
  static override singleton: MobileUiProvider;

  readonly ui2engine = new Ui2EngineObjCProvider();
}
