/*
 * Runs a chain of requests and popups: the invoicing summary is fetched, a popup asks for a date,
 * and the copy is loaded through getPrescriptionToEdit. The summary travels in the popup's model
 * and is asked twice about remaining appointments, first to decide whether the popup opens, later
 * to mark the copy. Giving up and failing end in the same callback, with false and null.
 */
import { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import type { ClosePopup } from "../../../foundation/messages/clickHandlers.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { retrieveInvoicablePrescriptionSummaryInfos } from "../../../invoicing/helpers/requests/invoiceFetching.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import { afterFailedEntry, openEntryPopup } from "../popups/entryPopup.js";
import { PrescriptionDuplicateEntryModel } from "../popups/PrescriptionDuplicateEntryModel.js";
import { DuplicatePrescriptionSummaryInfo } from "../queries/DuplicatePrescriptionSummaryInfo.js";
import type { PrescriptionDuplicateInfo } from "../queries/PrescriptionDuplicateInfo.js";
import { getPrescriptionToEdit } from "./loading.js";

type Callback = (success: boolean, info: PrescriptionDuplicateInfo | null) => void;

/** What is invoiced can't change: the user chooses from when a copy takes over, and that copy is loaded. */
export function getPrescriptionToDuplicate(prescriptionId: string, callback: Callback): void {
  // The handlers for the reply and for OK run after this call has returned. They are wrapped in
  // resume so that a throw inside them still ends in [false, null]; unwrapped, it would leave the
  // caller waiting.
  guarded(callback, [false, null], (done, resume) => {
    const giveUp = () => done(false, null);
    const onSummaries = ([summary, ...others]: InvoicablePrescriptionSummaryInfo[]) => {
      if (others.length > 0) {
        throw new InvalidOperationException("Il ne peut pas exister plusieurs sommaires pour la Prescription");
      }
      // An empty reply leaves summary undefined, and the negation then holds as well: no summary
      // is treated like one without remaining appointments.
      if (!summary?.hasRemainingRdvs()) return showArchived(giveUp);
      const model = toObservable(new PrescriptionDuplicateEntryModel(summary, prescriptionId));
      // The popup's close function is passed on, not called here, because the popup closes only
      // once the reply for the copy is known.
      const onOk = (close: ClosePopup) => loadDuplicate(model, close, done);
      const url = "Prescription/PrescriptionDuplicateEntry";
      openEntryPopup(url, model, "rdvsTransferStartDateTime", resume(onOk), giveUp);
    };
    const query = new DuplicatePrescriptionSummaryInfo(prescriptionId);
    retrieveInvoicablePrescriptionSummaryInfos(query, resume(onSummaries), (result) => result.showMessage(giveUp));
  });
}

function showArchived(onClosed: () => void): void {
  showAndCallback(
    "Tous les rendez-vous de la prescription sont facturés.\n\nIl n'est pas possible de la modifier.\n\nSi vous souhaitez la poursuivre, cliquez plutôt sur « Renouveler ».",
    "Prescription archivée",
    MessageBoxButtons.Ok,
    MessageBoxIcon.Information,
    onClosed,
  );
}

function loadDuplicate(model: PrescriptionDuplicateEntryModel, close: ClosePopup, callback: Callback): void {
  const info = model.buildPrescriptionDuplicateInfo();
  const { originalPrescriptionId, rdvsTransferStartDateTime } = info;
  // The date is read from the info once, so the server, the check for remaining appointments and
  // the copy work with the same value.
  const gettingInfo = {
    EditingMode: ePrescriptionEditingMode.DuplicatePrescription,
    PrescriptionId: originalPrescriptionId,
    RdvTransferStartDate: rdvsTransferStartDateTime,
  };
  getPrescriptionToEdit(gettingInfo, (_success, prescription) => {
    if (!prescription) return afterFailedEntry(close, () => callback(false, null));
    const hasRdvsToTransfer = model.summary.hasRemainingRdvs(rdvsTransferStartDateTime);
    // The server may have given the copy an Id of its own.
    Object.assign(prescription, { originalPrescriptionId, rdvsTransferStartDateTime, hasRdvsToTransfer });
    // Has to precede close, whose continuation hands this same info object to the caller.
    info.prescriptionToDuplicate = prescription;
    close(true, () => callback(true, info));
  });
}
