/*
 * Requests prescriptions from the server and turns the replies into records, either prepared for
 * the wizard or just as stored. The wizard's path goes through getPrescriptionToEdit, which
 * reports each outcome to its callback, offers a retry after an error and prepares the record
 * before handing it over. The other two loaders show a failure and then stay silent, so a caller
 * of theirs must not depend on being called back.
 */
import type { ePrescriptionEditingMode } from "../../../codes/prescriptions/ePrescriptionEditingMode.js";
import { ePrescriptionState } from "../../../codes/prescriptions/ePrescriptionState.js";
import type { ItemStatus } from "../../../codes/runtime/ItemStatus.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import * as Guid from "../../../foundation/identifiers/Guid.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { ItemResult } from "../../../foundation/requests/ItemResult.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { globals } from "../../../shared.js";
import { RdvDetailsPrescriptionAndNextRdv } from "../queries/RdvDetailsPrescriptionAndNextRdv.js";

/** Which stored prescription is wanted, and what for. */
export interface PrescriptionGettingInfo {
  /**
   * Sent to the server and also used after the reply, where it selects how the record is prepared.
   */
  EditingMode: ePrescriptionEditingMode;
  PrescriptionId: string;
  /** From when a duplicate takes over the appointments. */
  RdvTransferStartDate?: Date | null;
}

/**
 * The prescription is null exactly when success is false, so a caller may test either one.
 */
type Loaded = [success: boolean, prescription: Prescription | null, status: ItemStatus | null];

const notLoaded: Loaded = [false, null, null];

/** After an error of the server the user may try again, as often as they like. */
export function getPrescriptionToEdit(info: PrescriptionGettingInfo, callback: (...loaded: Loaded) => void): void {
  const request = {
    url: "Prescription/GetPrescriptionToEdit",
    params: { _gettingInfo: info },
    waitPopupMessage: "Chargement de la prescription...",
    dataClass: Prescription,
  };
  // Replies and answers to questions arrive later, outside this call. What goes through resume
  // ends in notLoaded when it throws, for instance when the record can't be prepared for the mode.
  guarded(callback, notLoaded, (done, resume) => {
    const giveUp = () => done(...notLoaded);
    const load = (): void => globals.KelmTools.Ajax.getItemResult(request, resume(onReply));
    // Yes runs load again with the same request, and a further error leads back here, so there is
    // no limit to the attempts.
    const offerRetry = () => ask(retryBox(), resume, { [DialogResult.Yes]: load, [DialogResult.No]: giveUp });
    const onReply = (result: ItemResult<Prescription>) => {
      // Must come before the test for success: such a result, like that for a deleted
      // prescription, is shown once and given up, where the next line would offer a pointless
      // retry.
      if (result.isMessage()) return result.showMessage(giveUp);
      if (!result.isSuccess()) return result.showError(resume(offerRetry));
      const prescription = result.Data;
      // An expired login comes as a success that only has a message.
      if (!prescription) return result.showMessage(giveUp);
      initLoadedPrescriptionForEditing(prescription, info.EditingMode);
      // The callback waits until the user has closed the server's message; without a message it
      // runs at once.
      result.showMessage(() => done(true, prescription, result.ItemStatus));
    };
    // Comes last because load refers to onReply, a constant that is only assigned further up in
    // this block after load itself is defined.
    load();
  });
}

const retryBox = () =>
  new MessageBoxInfo(
    "Une erreur est survenue lors du chargement de la prescription à modifier depuis le serveur.\n\nDésirez-vous recommencer (recommandé) ?",
    "Erreur de chargement de la prescription",
    MessageBoxButtons.YesNo,
    MessageBoxIcon.Warning,
  );

/** Derives from the stored data what the wizard's steps would have noted during the entry. */
export function initLoadedPrescriptionForEditing(prescription: Prescription, mode: ePrescriptionEditingMode): void {
  // Throws for a mode it can't prepare, such as StopPrescription, which getPrescriptionToEdit
  // reports as a failed load. For a renewal this also replaces the Id.
  prescription.initForEditingMode(mode);
  const { AmcSupport, AmoSupport } = prescription;
  if (!globals.KelmConfig.isInHtml && AmoSupport) AmcSupport?.setAmoSupport(AmoSupport);
  prescription.initAmoSupportedCareType();
  prescription.initWorkAccidentEditingFlags();
  prescription.initAllowanceAddingMode();
  // The partner service's app only sends durations, and there are no appointments yet to tell the end.
  if (prescription.State !== ePrescriptionState.NewFromSketApplication) return;
  for (const treatment of prescription.Treatments) {
    // Fills gaps only: an end date that was sent stays, even if it disagrees with the duration.
    if (Dates.isNullOrEmpty(treatment.CareEndDate)) treatment.CareEndDate = treatment.calculateCareEndDate();
  }
}

/**
 * Same loading, retry and preparation as for editing, but without the item status, which callers
 * of a copy don't receive.
 */
export function getPrescriptionToCopy(
  prescriptionId: string,
  callback: (success: boolean, prescription: Prescription | null) => void,
  editingMode: ePrescriptionEditingMode,
): void {
  const info = { EditingMode: editingMode, PrescriptionId: prescriptionId };
  getPrescriptionToEdit(info, (success, prescription) => callback(success, prescription));
}

/** Hands over a prescription as it is stored, without preparing it for the wizard. A failure is only shown. */
export function chargePrescription(
  prescriptionOrId: Prescription | string,
  onLoaded: (prescription: Prescription | null) => void,
): void {
  // A record is handed back before this function returns, an identifier leads to a later call.
  // Callers must cope with both orders.
  if (typeof prescriptionOrId !== "string") {
    onLoaded(prescriptionOrId);
    return;
  }
  const request = { url: "Prescription/GetItem", params: { id: prescriptionOrId, copy: false } };
  // A success may still carry null, which onLoaded has to expect; after a failure it isn't called
  // at all.
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: Prescription }, (result) =>
    result.isSuccess() ? onLoaded(result.Data) : result.showError(),
  );
}

/** A failure is only shown. */
export function getPrescriptionAndNextRdvInfosForPatient(
  patient: Patient,
  onLoaded: (details: RdvDetailsPrescriptionAndNextRdv | null) => void,
  numberOfPrescriptions = -1,
  rdvDate: Date | null = null,
): void {
  // Thrown straight to the caller, before any request, and not reported through onLoaded.
  if (Guid.isNullOrEmpty(patient.Id)) {
    throw new ArgumentNullException(
      "L'identifiant du patient doit être renseigné, pour pouvoir rechercher les prescriptions",
    );
  }
  const request = {
    url: "Prescription/GetPrescriptionAndNextRdvInfosForPatient",
    params: { _patientId: patient.Id, _numberOfPrescriptions: numberOfPrescriptions, _dateRdv: rdvDate },
    waitPopupMessage: "Chargement d'informations complémentaires...",
  };
  globals.KelmTools.Ajax.getItemResult({ ...request, dataClass: RdvDetailsPrescriptionAndNextRdv }, (result) =>
    result.isSuccess() ? onLoaded(result.Data) : result.showMessage(),
  );
}
