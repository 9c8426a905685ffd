import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { TsRuntimeMode } from "../../foundation/environment/TsRuntimeMode.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { ShowUiManager } from "../../invoicing/patients/ShowUiManager.js";
import type { SanteUiManager } from "../../services/cardApi/SanteUiManager.js";
import { engine, globals } from "../../shared.js";
import type { InvoiceStepInvoiceCreatingWizard } from "../../wizard/stack/InvoiceStepInvoiceCreatingWizard.js";

/** Hands out the objects whose kind depends on where the engine runs. */
export abstract class Factory {
  /** Chosen at the first `build`: a later change of the runtime mode doesn't replace it. */
  static singleton: Factory | null = null;

  static build(): Factory {
    return Factory.singleton ?? chooseFactory(globals.KelmConfig.tsRuntimeMode);
  }

  static dangerousForceHtmlFactory(): Factory {
    throw new NotImplementedException("La fabrique de la version web ne fait pas partie du moteur mobile.");
  }

  static dangerousForceMobileFactory(): Factory {
    Factory.singleton = new engine.MobileBridgeFactory();
    return Factory.singleton;
  }

  static dangerousForceMobileMockFactory(mocking?: ConstructorParameters<typeof engine.MockFactory>[0]): Factory {
    // Only the mocking levels load the simulation.
    if (!engine.MockFactory) throw new InvalidOperationException("La simulation n'est pas chargée.");
    Factory.singleton = new engine.MockFactory(mocking);
    return Factory.singleton;
  }

  /** Throws on a phone, whose host reads the cards itself. */
  abstract getSanteUiManager(): SanteUiManager;

  abstract getShowUiManager(): ShowUiManager;

  /** A new one at each call. */
  abstract getPrescriptionEditingWizard(): InvoiceStepInvoiceCreatingWizard;
}

const chooseFactory = chooseBy<TsRuntimeMode, Factory>("kelm.enums.TsRuntimeMode", {
  [TsRuntimeMode.FullHtml]: () => Factory.dangerousForceHtmlFactory(),
  [TsRuntimeMode.NativeBridge]: () => Factory.dangerousForceMobileFactory(),
  [TsRuntimeMode.NativeSimulationBridge]: () => Factory.dangerousForceMobileFactory(),
  [TsRuntimeMode.HtmlSimulationBridge]: () => Factory.dangerousForceMobileMockFactory(),
  [TsRuntimeMode.HtmlSimulationBridgeWithJavaServer]: () => Factory.dangerousForceMobileMockFactory(),
});
