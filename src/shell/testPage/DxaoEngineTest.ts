import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import { engine } from "../../shared.js";
import { DaxoEngineInit } from "../loader/EngineLoader.js";

/** The manual tests behind the buttons of the test page. Those that throw need the host's operations on the engine. */
export class DxaoEngineTest {
  convertFsvGroup2Vitale(): void {
    throw new NotImplementedException();
  }

  convertFsvGroupBin2Vitale(): void {
    throw new NotImplementedException();
  }

  updatePatientFromVitale(_lastName: string): void {
    throw new NotImplementedException();
  }

  openTestPopup(): void {
    DaxoEngineInit("TarvoOlvaMobile", () => engine.TestPopup.QirOpenATestPopup());
  }
}
