import { NotImplementedException } from "../../foundation/exceptions/NotImplementedException.js";
import type { SanteUiManager } from "../../services/cardApi/SanteUiManager.js";
import { MobileShowUiManager } from "../operations/screens/MobileShowUiManager.js";
import { InvoiceStepAdmWizard } from "../wizardDriver/InvoiceStepAdmWizard.js";
import { Factory } from "./Factory.js";

/** The phone's factory. */
export class MobileBridgeFactory extends Factory {
  getSanteUiManager(): SanteUiManager {
    throw new NotImplementedException();
  }

  getShowUiManager(): MobileShowUiManager {
    return new MobileShowUiManager();
  }

  getPrescriptionEditingWizard(): InvoiceStepAdmWizard {
    return new InvoiceStepAdmWizard();
  }
}
