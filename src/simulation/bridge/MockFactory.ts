import { MobileBridgeFactory } from "../../shell/factory/MobileBridgeFactory.js";
import { HtmlSanteUiManager } from "../cards/HtmlSanteUiManager.js";

/** The factory of the simulated workstation: the phone's, with a card reader. */
export class MockFactory extends MobileBridgeFactory {
  constructor(readonly mocking: object = {}) {
    super();
  }

  override getSanteUiManager(): HtmlSanteUiManager {
    return new HtmlSanteUiManager();
  }
}
