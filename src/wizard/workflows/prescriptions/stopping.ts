/*
 * Stops a prescription, or all that a patient has, by deleting the remaining appointments on the
 * server. Both entries build a query and share one path: fetch the summary, check that something
 * is left, open the entry for the stop date, then send the deletion. A single prescription has its
 * details loaded before the entry opens. Each step starts in the callback of the one before, and a
 * failed request ends the chain with its error shown.
 */
import { PrescriptionQueryReason } from "../../../codes/prescriptions/PrescriptionQueryReason.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { single } from "../../../foundation/lists/elements.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import type { ClosePopup } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { DeleteResult } from "../../../foundation/requests/DeleteResult.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import { retrieveInvoicablePrescriptionSummaryInfos } from "../../../invoicing/helpers/requests/invoiceFetching.js";
import type { InvoicablePrescriptionSummaryInfo } from "../../../invoicing/referenceData/summaries/InvoicablePrescriptionSummaryInfo.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { globals } from "../../../shared.js";
import { afterFailedEntry, openEntryPopup } from "../popups/entryPopup.js";
import { PrescriptionStopEntryModel } from "../popups/PrescriptionStopEntryModel.js";
import { PrescriptionToStopInfo } from "../queries/PrescriptionToStopInfo.js";
import { StopPrescriptionSummaryInfo } from "../queries/StopPrescriptionSummaryInfo.js";

/** Only runs after a stop, with the appointments that the server deleted. */
type OnStopped = (reason: PrescriptionQueryReason, rdvsIds: string[]) => void;
type OnDeleted = (result: DeleteResult) => void;

export function stopPrescription(prescriptionId: string, onStopped: OnStopped, forceStopDate?: Date | null): void {
  const query = new StopPrescriptionSummaryInfo();
  query.PrescriptionIds = [prescriptionId];
  // Travels with the query as far as the entry popup, where it is handed to the model as the stop
  // date.
  query.forceStopDate = forceStopDate;
  stop(null, query, onStopped);
}

export function stopPatientPrescriptions(patient: Patient | null, onStopped: OnStopped): void {
  // Throws before any request goes out, as a query without a patient would no longer count as an
  // action on one.
  if (!patient) throw new ArgumentNullException("_patient");
  const query = new StopPrescriptionSummaryInfo();
  query.PatientId = patient.Id;
  stop(patient, query, onStopped);
}

function stop(patient: Patient | null, query: StopPrescriptionSummaryInfo, onStopped: OnStopped): void {
  // Decided by the query's patient id, not by the patient argument, which only serves for the name
  // in the message.
  const isFromPatient = query.isActionOnPatient();
  // Reduces the server's result to the ids of the deleted appointments and adds the reason, so
  // callers needn't know DeleteResult.
  const onDeleted: OnDeleted = (result) => onStopped(PrescriptionQueryReason.Stop, result.RdvsIds);
  const onSummaries = ([summary, ...others]: InvoicablePrescriptionSummaryInfo[]) => {
    // A query names one patient or one prescription, so a second summary breaks that rule and must
    // not be silently dropped.
    if (others.length > 0) {
      throw new InvalidOperationException(
        "Il ne peut pas exister plusieurs sommaires pour un Patient ou une Prescription",
      );
    }
    // An empty answer ends the action here, without an entry and without onStopped.
    if (!summary) return;
    // Sessions that aren't planned yet are reason enough to stop, even with no appointment to
    // delete. The message appears only when both are absent.
    if (!summary.hasRdvsToStop() && !summary.hasNotPlannedRdvs()) return showNothingToStop(isFromPatient, patient);
    const open = (toStop: PrescriptionToStopInfo | null) =>
      showPrescriptionStopEntryPopupCore(isFromPatient, summary, onDeleted, query.forceStopDate, toStop);
    // A patient may have several prescriptions to stop, so there are no single details to load and
    // the entry works from the summary alone.
    if (isFromPatient) open(null);
    else loadPrescriptionToStop(summary.getPrescriptionIdsToStop(), open);
  };
  retrieveInvoicablePrescriptionSummaryInfos(query, onSummaries, (result) => result.showError());
}

function showNothingToStop(isFromPatient: boolean, patient: Patient | null): void {
  // Escaped because the message is shown as markup: a last name A<B must appear as text.
  const name = patient ? ` ${escapeText(patient.getFullName())}` : "";
  const [title, message] = isFromPatient
    ? ["Aucune prescription à arrêter", `Il n'existe pas de prescription à arrêter pour le patient${name}.`]
    : ["Aucun rendez-vous à arrêter", "Il n'existe pas de rendez-vous à arrêter pour la prescription."];
  const ok = { buttonText: "Ok", dialogResult: DialogResult.Ok, htmlImage: ButtonInfo.getOkIconHtml() };
  showAndCallback(message, title, [ok], MessageBoxIcon.Information);
}

function loadPrescriptionToStop(ids: string[], onLoaded: (toStop: PrescriptionToStopInfo | null) => void): void {
  // The query asked for one prescription, so several ids here mean that the summary doesn't match
  // it.
  if (ids.length > 1) {
    throw new InvalidOperationException(
      "Il ne peut pas exister plusieurs prescriptions lors de l'arret d'une prescription.",
    );
  }
  const request = {
    url: "Prescription/GetPrescriptionToStopInfo",
    params: { _prescriptionId: single(ids) },
    waitPopupMessage: "Récupération de la prescription...",
  };
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: PrescriptionToStopInfo }, (result) =>
    result.isSuccess() ? onLoaded(result.Data) : result.showError(),
  );
}

/**
 * Can also be opened with a summary that the caller already has; an undefined forceStopDate
 * becomes null through the default.
 */
export function showPrescriptionStopEntryPopupCore(
  isFromPatient: boolean,
  summary: InvoicablePrescriptionSummaryInfo,
  onDeleted: OnDeleted,
  forceStopDate: Date | null = null,
  toStop: PrescriptionToStopInfo | null = null,
): void {
  const model = toObservable(new PrescriptionStopEntryModel(isFromPatient, summary, forceStopDate, toStop));
  const onOk = (close: ClosePopup) => deleteRemainingRdvs(model, close, onDeleted);
  // The field name makes the popup insist on a stop date before onOk runs. The last callback is
  // empty because onDeleted is only for a stop that took place.
  openEntryPopup("Prescription/PrescriptionStopEntry", model, "stopDateTime", onOk, () => {});
}

function deleteRemainingRdvs(model: PrescriptionStopEntryModel, close: ClosePopup, onDeleted: OnDeleted): void {
  const request = {
    url: "Prescription/StopPrescriptions",
    params: { _summaryInfo: model.buildPrescriptionStopSummaryInfo() },
    waitPopupMessage: "Suppression des rendez-vous restants...",
  };
  globals.KelmTools.Ajax.getResultBase({ ...request, resultClass: DeleteResult }, (result) => {
    // What happens to the entry is settled after the error has been read: it closes on a phone and
    // stays open on a web page for another try. onDeleted is skipped.
    if (!result.isSuccess()) return result.showError(() => afterFailedEntry(close));
    // The caller refreshes its lists while the user reads the server's message, if there is one.
    result.showMessage(() => close(true));
    onDeleted(result);
  });
}
