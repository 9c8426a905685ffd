/*
 * Shows a rule failure that the user can settle by correcting a prescription, and tells the caller
 * how it ended. showProblem looks for a planned care, passes its message to the inherited
 * showWithStop, and opens the prescription's editor when the edit button is pressed. A saved edit
 * answers Restart; a refusal, an unsaved edit or an error answers Stopped.
 */
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { engine } from "../../shared.js";
import type { Prescription } from "../prescriptions/prescription/Prescription.js";
import { CdcSvRuleException } from "./CdcSvRuleException.js";

const { Restart, Stopped } = CdcSvRuleApplyResult;

const leadsToInvoicing = isOneOf(
  InvoiceStepMode.InvoicingNewPrescription,
  InvoiceStepMode.InvoicingExistingPrescription,
  InvoiceStepMode.CreatingPrescriptionWithValidation,
);

/** The prescription must be corrected, and the user can do so at once. */
export class CdcSvRulePrescriptionException extends CdcSvRuleException {
  override showProblem(
    mode: InvoiceStepMode | null | undefined,
    callback: (result: CdcSvRuleApplyResult) => void,
    editButtonText = "Modifier la prescription",
  ): void {
    // An invoice doesn't name its prescription: that is found from the planned care behind one of its lines.
    const lines = [this.invoiceItem, ...(this.invoice?.InvoiceItems ?? [])];
    // The failing line stands first, so its care wins over those of the invoice's other lines.
    // Lines without a care are skipped, as is a missing invoiceItem.
    const careId = lines.find((line) => line?.RdvTreatmentCareId)?.RdvTreatmentCareId;
    const edit = { buttonText: editButtonText, dialogResult: DialogResult.Ok };
    // Without a care there is nothing to open: no edit button is offered, and whatever the answer
    // is, it ends in Stopped.
    this.showWithStop(careId ? [edit] : [], (answer) => {
      if (!careId || answer !== edit.dialogResult) return callback(Stopped);
      // The callback passes a bare result, so the Id has to travel on the exception itself.
      const onSaved = ({ Id }: Prescription) => {
        this.newPrescriptionId = Id;
      };
      // An error is reported first, and Stopped follows from the report's own callback.
      engine.KelmToolsPrescriptionHelper.editPrescriptionFromRtcId(careId, leadsToInvoicing(mode), onSaved).then(
        (isSaved) => callback(isSaved ? Restart : Stopped),
        (error) => reportError(error, () => callback(Stopped)),
      );
    });
  }
}
