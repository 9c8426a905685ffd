/*
 * Leads the user from a mismatch on the card to corrected prescriptions. The invoice lines give
 * treatment ids, these give prescription ids, and their number words the question that is put to
 * the user. The editor opens after an acceptance, so each step needs the result of the one before.
 * A failed lookup or a postponed answer ends as `Stopped`, an editing that isn't completed as
 * `Canceled`.
 */
import { eSuccess } from "../../../codes/runtime/eSuccess.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { dialogResultTextButtons } from "../../../invoicing/helpers/rightsMessages/answerButtons.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../../shared.js";
import { answerOf } from "../answerOf.js";

/**
 * The keys are the answers of the two buttons in `inconsistencyBox`; a button added there needs
 * its entry here.
 */
const isAccepted = chooseBy<DialogResult, boolean>("KelmEnums.DialogResult", {
  [DialogResult.Ok]: true,
  [dialogResultTextButtons.invoicePatientLater.dialogResult]: false,
});

/**
 * The prescriptions of these invoices may rest on what the card no longer says. `Retry` once all are verified. The
 * restart must ask for `correctedIds` too: what is partly invoiced is saved as a copy, which takes the remaining care.
 */
export async function verifyPrescriptions(
  patient: Patient,
  invoices: readonly Invoice[],
  correctedIds: string[],
): Promise<eSuccess> {
  const helper = engine.KelmToolsPrescriptionHelper;
  // A line without a treatment id yields an empty array, which `flatMap` drops. What is already
  // invoiced is left out, as no correction is sought for it.
  const lines = invoices.filter((invoice) => !invoice.isAlreadyInvoiced()).flatMap((invoice) => invoice.InvoiceItems);
  const found = await helper.getPrescriptionIdsFromRtcIds(
    distinct(lines.flatMap((line) => line.RdvTreatmentCareId ?? [])),
  );
  // The failure of the request has been shown.
  if (!found) return eSuccess.Stopped;

  // Several treatments may lead to one prescription: the values "a", "a" and null leave one id,
  // and the question then speaks of a single prescription.
  const ids = distinct(found.getValues().flatMap((id) => id ?? []));
  if (!ids.length) {
    throw new InvalidOperationException("Le nombre d'id de prescription retournés doit être différent de  0.");
  }
  if (!isAccepted(await answerOf(inconsistencyBox(patient, ids.length)))) return eSuccess.Stopped;
  // This fills the caller's own array, so an id that was added stays there even if the editing
  // then ends as `Canceled`.
  const onSaved = ({ Id }: Prescription) => {
    if (Id) correctedIds.push(Id);
  };
  return (await helper.editToVerifyForInvoicingPrescriptions(ids, onSaved)) ? eSuccess.Retry : eSuccess.Canceled;
}

function inconsistencyBox(patient: Patient, count: number): MessageBoxInfo {
  // With 1 the text reads "de la prescription"; with 3 it reads "des 3 prescriptions" and the
  // button offers to verify the first.
  const prescriptions =
    count > 1 ? `des <strong>${count} prescriptions</strong>` : "de <strong>la prescription</strong>";
  const verify = {
    buttonText: `Vérifier la${count > 1 ? " première" : ""} prescription`,
    dialogResult: DialogResult.Ok,
    htmlImage: ButtonInfo.getOkIconHtml(),
  };
  // The message is HTML, hence the escaping of the patient's name.
  return new MessageBoxInfo(
    `Les <strong>données</strong> de la carte <strong>Vitale</strong> de <strong>${escapeText(patient.getFullName())} diffèrent</strong> des données présentes dans ${globals.KelmConfig.softwareName}.

Merci de <strong>vérifier</strong> les informations ${prescriptions}.

A l'issue, la <strong>facturation</strong> est <strong>relancée automatiquement</strong>.`,
    "Données Vitale incohérentes",
    [verify, dialogResultTextButtons.invoicePatientLater],
    MessageBoxIcon.Question,
  );
}
