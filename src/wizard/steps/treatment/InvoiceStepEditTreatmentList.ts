import { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../../foundation/enums/isOneOf.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { globals } from "../../../shared.js";
import { InvoiceStepEditList } from "./InvoiceStepEditList.js";
import { PreviousButtonContext } from "./PreviousButtonContext.js";

const namesKilometers = chooseBy<CareLocationType, boolean>("KelmEnums.CareLocationType", {
  [CareLocationType.Cabinet]: false,
  [CareLocationType.Gratuit]: false,
  [CareLocationType.Domicile]: false,
  [CareLocationType.IFsansIK]: false,
  [CareLocationType.IFIMultiPatientsSansIK]: false,
  [CareLocationType.IKsansIF]: true,
  [CareLocationType.IFIMultiPatientsAvecIK]: true,
});

const isPlayedBySimulatedUser = isOneOf(
  TsRuntimeMode.HtmlSimulationBridge,
  TsRuntimeMode.HtmlSimulationBridgeWithJavaServer,
);

/** The step over which the treatments are added, changed and deleted. */
export class InvoiceStepEditTreatmentList extends InvoiceStepEditList {
  /** A simulated user can't open a treatment from the list, and so is led to the first one. */
  getStep(): InvoiceStep {
    if (this._getItemsCount() > 0 || !isPlayedBySimulatedUser(globals.KelmConfig.tsRuntimeMode)) {
      return InvoiceStep.EditTreatmentList;
    }
    this._invoiceStepContext.buildTreatmentEditingModel(0, PageControllerMode.Unknown);
    return InvoiceStep.EditTreatment;
  }

  /** The treatments stay in the prescription, so nothing is lost. */
  _getPreviousButtonContext(): PreviousButtonContext {
    return new PreviousButtonContext();
  }

  _hasIK(): boolean {
    const treatments = this._invoiceStepContext.treatments.flatMap(({ Treatments }) => Treatments);
    return treatments.some(({ CareLocation }) => namesKilometers(CareLocation));
  }

  /** Deleted ones count: the validation of the whole prescription tells when none remains. */
  _getItemsCount(): number {
    return this._invoiceStepContext.currentTreatment.Treatments.length;
  }

  _displayGridEmptyMessage(): void {
    showAndCallback("Veuillez ajouter au moins un traitement.", "Traitement requis");
  }
}
