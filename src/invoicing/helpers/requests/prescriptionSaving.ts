/*
 * Sends a prescription to the server, either as a save or as a replacement of one saved earlier in
 * an invoicing run. Both functions fill a `PrescriptionSavingInfo` with the prescription, its
 * documents and a saving mode, then pass it to one sender. The mode and the original id tell the
 * server how the prescription relates to a stored one. Replies aren't examined here, so callers
 * must check for failure themselves.
 */
import { ePrescriptionEditingModeHelper } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { ePrescriptionSavingMode } from "../../../codes/prescriptions/ePrescriptionSavingMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { first, single } from "../../../foundation/lists/elements.js";
import { memberwiseClone } from "../../../foundation/objects/copying.js";
import type { SaveResult } from "../../../foundation/requests/SaveResult.js";
import { Ged } from "../../../records/documents/Ged.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { engine, globals } from "../../../shared.js";
import type { PrescriptionSavingInfo } from "../../../wizard/workflows/queries/PrescriptionSavingInfo.js";
import { InvoicablePrescriptionSummaryInfo } from "../../referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";

type Callback = (result: SaveResult<InvoicablePrescriptionSummaryInfo>) => void;
type Documents = readonly Ged[] | null | undefined;

/** Saves the one prescription of the list. The callback receives the reply, whatever it says. */
export function savePrescriptions(
  prescriptions: readonly Prescription[],
  invoicing: boolean,
  rdvCreatedByClient: boolean,
  callback: Callback,
  documents?: Documents,
): void {
  // Checked before anything is built, so a list of several is refused with its own message and no
  // request leaves.
  if (prescriptions.length > 1) {
    throw new InvalidOperationException("Il n'est pas possible d'enregistrer plusieurs prescription.");
  }
  const prescription = single(prescriptions);
  const info = new engine.PrescriptionSavingInfo();
  gestionDocument(info, documents, false);
  info.PrescriptionToSave = prescription;
  info.OriginalPrescriptionId = prescription.originalPrescriptionId;
  // Saving for invoicing takes precedence over the editing mode. A renewed prescription is
  // therefore sent with the renewal mode in an ordinary save, but with
  // `CreatePrescriptionForInvoicing` when `invoicing` is true.
  info.SavingMode = invoicing ? ePrescriptionSavingMode.CreatePrescriptionForInvoicing : savingModeOf(prescription);
  info.RdvsTransferStartDateTime = prescription.rdvsTransferStartDateTime;
  info.RdvsIncludedInPrescriptionToSave = rdvCreatedByClient;
  send("Invoice/SavePrescription", info, callback);
}

/** Saves the one prescription of the list in place of those that the same run has saved for invoicing. */
export function replacePrescriptions(
  newPrescriptions: readonly Prescription[],
  previousPrescriptionIds: readonly string[],
  rdvCreatedByClient: boolean,
  callback: Callback,
  documents?: Documents,
): void {
  const info = new engine.PrescriptionSavingInfo();
  gestionDocument(info, documents, true);
  info.PrescriptionToSave = single(newPrescriptions);
  // The original is the first of the ids saved by the run, not the prescription's own
  // `originalPrescriptionId`, which the ordinary save uses. The others aren't sent.
  info.OriginalPrescriptionId = first(previousPrescriptionIds);
  info.RdvsIncludedInPrescriptionToSave = rdvCreatedByClient;
  info.SavingMode = ePrescriptionSavingMode.ReplacePrescriptionForInvoicing;
  send("Invoice/ReplacePrescription", info, callback);
}

/** Stored documents leave without their content, unless the prescription that they were stored with is replaced. */
export function gestionDocument(info: PrescriptionSavingInfo, documents: Documents, replacing: boolean): void {
  // Null or undefined leaves the info untouched, while an empty list still sets `DocumentsToUse`.
  // The two cases thus reach the server differently.
  if (!documents) return;
  info.DocumentsToUse = true;
  info.Documents = documents.map((ged) => (replacing || ged.IsNew || ged.isNew() ? ged : withoutContent(ged)));
}

/**
 * Works on a copy that lacks the fields with "Base64" in their name. The caller's document must
 * keep its content, since the same list may be passed later to `replacePrescriptions`, which sends
 * it whole.
 */
const withoutContent = (ged: Ged): Ged =>
  memberwiseClone(
    ged,
    Ged,
    Object.keys(ged).filter((name) => name.includes("Base64")),
  );

/**
 * The loose comparison catches both null and undefined, but not 0, so a mode whose value is 0
 * would still be converted by the helper.
 */
const savingModeOf = ({ editingMode }: Prescription): ePrescriptionSavingMode =>
  editingMode == null
    ? ePrescriptionSavingMode.CreatePrescription
    : ePrescriptionEditingModeHelper.toPrescriptionSavingMode(editingMode);

function send(url: string, info: PrescriptionSavingInfo, callback: Callback): void {
  const request = {
    url,
    params: { _prescriptionSavingInfo: info },
    dataClass: InvoicablePrescriptionSummaryInfo,
    waitPopupMessage: "Enregistrement de la prescription...",
  };
  globals.KelmTools.Ajax.saveItem(request, callback);
}
