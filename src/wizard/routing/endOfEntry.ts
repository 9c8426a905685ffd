import { InvoiceStepMode, InvoiceStepModeHelper } from "../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode } from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { iconHtml } from "../../foundation/messages/iconHtml.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { InvoiceStepTreatmentsBuilder } from "../../invoicing/contexts/wizardRun/InvoiceStepTreatmentsBuilder.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { InputsValidationResult } from "../../services/popups/InputsValidationResult.js";
import { globals } from "../../shared.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { PrescriptionInputsValidator } from "../validation/prescription/PrescriptionInputsValidator.js";
import { getAbsenceInTreatmentPeriodMessage } from "../workflows/prescriptions/absences.js";
import { savePrescription } from "./savePrescription.js";

/**
 * Ends the entry of a prescription: validates it, saves it, and then ends the run or goes on to invoicing. The
 * callback only ever gets false, once the user is back at the prescription: after a refusal, or after a failure
 * of the save or of the invoicing before its screen.
 */
export function routeSaveOrSecure(
  context: InvoiceStepContext,
  wizard: InvoiceStepJumperUiManager,
  callback?: ((success: boolean) => void) | null,
): void {
  if (!wizard.acceptsMoves()) return;
  if (context.invoiceStepMode === InvoiceStepMode.ConsultingPrescription) {
    globals.TheNotifier.info("Prescription en consultation.<br />Enregistrement impossible.");
    return;
  }
  const backToEntry = () => callback?.(false);
  const prescription = new InvoiceStepTreatmentsBuilder().buildPrescription(context);
  const onValidated = (result: InputsValidationResult) =>
    result.success
      ? savePrescription(context, wizard, prescription, backToEntry)
      : result.showInvalidMsgBox(backToEntry);
  const onAbsencesChecked = (goesOn: boolean) =>
    goesOn ? validate(context, prescription, onValidated) : backToEntry();
  guarded(onAbsencesChecked, [false], (done) => checkAbsences(prescription, done));
}

/** Calls back with false when the user would rather change the prescription. */
export function checkAbsences(prescription: Prescription, callback: (goesOn: boolean) => void): void {
  const { Patient: patient, Treatments, editingMode } = prescription;
  const sentence = patient && getAbsenceInTreatmentPeriodMessage(patient, Treatments, editingMode, true);
  if (!sentence) {
    callback(true);
    return;
  }
  showAndCallback(
    `Pour info, ${sentence}`,
    "Patient absent durant la période de soins",
    [
      {
        buttonText: "Enregistrer quand même",
        dialogResult: DialogResult.Ok,
        htmlImage: iconHtml("check"),
      },
      {
        buttonText: "Modifier la prescription",
        dialogResult: DialogResult.Cancel,
        htmlImage: iconHtml("close"),
      },
    ],
    MessageBoxIcon.Question,
    chooseBy<DialogResult, void>("KelmEnums.DialogResult", {
      [DialogResult.Ok]: () => callback(true),
      [DialogResult.Cancel]: () => callback(false),
    }),
  );
}

/** Calls back with each question, and again with the outcome. */
function validate(
  context: InvoiceStepContext,
  prescription: Prescription,
  callback: (result: InputsValidationResult) => void,
): void {
  const mode = InvoiceStepModeHelper.toPrescriptionValidationInputsMode(context.invoiceStepMode);
  const namesPrescription = mode !== PrescriptionValidationInputsMode.forSaving;
  let hasReported = false;
  guarded(callback, [new InputsValidationResult(false)], (done) =>
    new PrescriptionInputsValidator(context, namesPrescription).validatePrescription(prescription, (result) => {
      // The guard only lets one report through.
      const report = hasReported ? callback : done;
      hasReported = true;
      report(result);
    }),
  );
}
