import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { takeSavedVersions } from "../../records/core/sharedSupports.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { adviseAgainstReentry } from "./adviseAgainstReentry.js";

// An alert of an invoicing lets the user correct its prescription in an inner run, which loads and saves its own copy.

/** The last run that stored a prescription in order to invoice it. An inner run never does. */
let invoicing: InvoiceStepContext | null = null;

export function noteSavedPrescription(context: InvoiceStepContext, saved: Prescription | null | undefined): void {
  const sent = context.currentTreatment;
  if (context.serverPrescriptions) invoicing = context;
  else if (invoicing?.serverPrescriptions?.some(({ Id }) => Id === sent.originalPrescriptionId)) {
    invoicing.isPrescriptionOutdated = true;
  } else if (invoicing) takeSavedVersions(invoicing.currentTreatment, sent, saved);
}

/** Ends a run that would save what it held before the correction, which stays stored. */
export function refuseOutdated(wizard: InvoiceStepJumperUiManager): void {
  const news =
    "La prescription a été modifiée depuis la création des factures.\n\nElle reste enregistrée, mais la facturation doit être recommencée.";
  const message = news + adviseAgainstReentry();
  const end = () => wizard.endRun(false);
  wizard.whileStoring(end, [], (done) =>
    showAndCallback(message, "Facturation interrompue", MessageBoxButtons.Ok, MessageBoxIcon.Warning, () => done()),
  );
}
