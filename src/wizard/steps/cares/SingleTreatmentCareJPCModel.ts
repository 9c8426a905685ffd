/*
 * Adds one check in front of the usual validation of an act: when the invoicing mode asks for it,
 * the executing professional must be filled in. If that fails, the refusal is reported at once and
 * the usual validation doesn't run. Otherwise the base class takes over and reports through the
 * same callback.
 */
import type { PageControllerMode } from "../../../codes/dialogs/PageControllerMode.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { TreatmentCareBase } from "../../../records/prescriptions/cares/TreatmentCareBase.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { EditTreatmentCareBaseModel } from "./EditTreatmentCareBaseModel.js";

/**
 * In both creating modes the professional may stay empty, as the act isn't invoiced yet.
 */
const needsExecutingHp = chooseBy<InvoiceStepMode, boolean>("KelmEnums.InvoiceStepMode", {
  [InvoiceStepMode.InvoicingNewPrescription]: true,
  [InvoiceStepMode.CreatingPrescription]: false,
  [InvoiceStepMode.CreatingPrescriptionWithValidation]: false,
});

/** An act that is entered on its own. To be invoiced at once, it must say who did it. */
export class SingleTreatmentCareJPCModel extends EditTreatmentCareBaseModel<TreatmentCareBase> {
  /** The result of the check of the executing professional. */
  modelIVR = new ModelInputsValidationResult(true);

  constructor(
    context: InvoiceStepContext,
    prescription: Prescription,
    care: TreatmentCareBase,
    mode: PageControllerMode,
  ) {
    // The act comes without a treatment, so it gets a new one, which the base class needs to work
    // out the reading date.
    super(context, new Treatment(), prescription, care, mode);
  }

  override validateInputs(onValidated: (result: InputsValidationResult) => void): void {
    const lacksHp =
      needsExecutingHp(this.context.invoiceStepMode) && Guid.isNullOrEmpty(this.treatmentCare.executingHpId?.trim());
    // Set before the callback is called, so that a reader there sees the current result. A pass
    // replaces an earlier refusal, but says nothing of the checks made by the base class.
    this.modelIVR = lacksHp
      ? new ModelInputsValidationResult("PS", "Veuillez sélectionner le PS exécutant le soin.", "PS requis")
      : new ModelInputsValidationResult(true);
    if (lacksHp) onValidated(this.modelIVR);
    else super.validateInputs(onValidated);
  }
}
