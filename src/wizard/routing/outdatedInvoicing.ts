import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { InvoiceStepContext } from "../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import type { InvoiceStepJumperUiManager } from "../stack/InvoiceStepJumperUiManager.js";
import { adviseAgainstReentry } from "./adviseAgainstReentry.js";
import { isSameVersion, takeVersion } from "./takeVersion.js";

// An alert of an invoicing lets the user correct its prescription in an inner run, which loads and saves its own copy.

/** The last run that stored a prescription in order to invoice it. An inner run never does. */
let invoicing: InvoiceStepContext | null = null;

export function noteSavedPrescription(context: InvoiceStepContext, saved: Prescription | null | undefined): void {
  const sent = context.currentTreatment;
  if (context.serverPrescriptions) invoicing = context;
  else if (invoicing?.serverPrescriptions?.some(({ Id }) => Id === sent.originalPrescriptionId)) {
    invoicing.isPrescriptionOutdated = true;
  } else if (invoicing && saved) takeVersionsOver(invoicing.currentTreatment, sent, saved);
}

/** Both share supports with the patient's file, which the save has renewed: the next one would be refused. */
function takeVersionsOver(held: Prescription, sent: Prescription, saved: Prescription): void {
  const { AmoSupport, AttestationAmcSupport, VitaleAmcSupport } = held.Patient ?? {};
  const own = [held.AmoSupport, held.AmcSupport, AmoSupport, AttestationAmcSupport, VitaleAmcSupport];
  for (const name of ["AmoSupport", "AmcSupport"] as const) {
    const [former, stored] = [sent[name], saved[name]];
    for (const support of own) {
      if (former && stored && support && isSameVersion(support, former)) takeVersion(support, stored);
    }
  }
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
