import { eTreatmentEditableLevel } from "../../../codes/prescriptions/eTreatmentEditableLevel.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PopupPageObservableModelController } from "../../../services/pageControllers/PopupPageObservableModelController.js";
import type { InvoiceStepJumper } from "../jumpers/InvoiceStepJumper.js";
import { JumperPopupSavePageContext } from "../jumpers/JumperPopupSavePageContext.js";

/** Base of the controllers of the pages that the wizard opens. */
export class ISPageController<Model extends object = object> extends PopupPageObservableModelController<Model> {
  override terminateInit(isReadOnly: boolean): void {
    super.terminateInit(isReadOnly);
    const jumper = this.getJumper();
    if (jumper && isLocked(jumper)) this.setReadOnly();
  }

  override _onReload(_refresh: boolean): void {}

  /** A popup that a step has opened belongs to that step. */
  getJumper(): InvoiceStepJumper | null {
    return this.getPopupJumpers().findLast((jumper) => jumper) ?? null;
  }

  /** The step of each open popup, the newest last. */
  protected getPopupJumpers(): (InvoiceStepJumper | null)[] {
    return this._getPopupManager().contexts.map((it) => (it instanceof JumperPopupSavePageContext ? it.jumper : null));
  }
}

/** The answer to a prior agreement may come after the first invoices, so that tab stays open to changes. */
function isLocked(jumper: InvoiceStepJumper): boolean {
  const { invoiceStepMode, currentTreatment } = jumper._invoiceStepContext;
  if (invoiceStepMode === InvoiceStepMode.ConsultingPrescription) return true;
  return (
    jumper.getStep() !== InvoiceStep.EditTreatmentAgreement &&
    currentTreatment.Treatments.some(({ editableLevel }) => editableLevel === eTreatmentEditableLevel.Invoiced)
  );
}
