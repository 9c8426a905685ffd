/*
 * Prepares the complementary supports of a patient's file for editing, and saves or removes them
 * on the server. An edit starts from one of the two functions that return a support to work on, so
 * the stored one stays as it is until a save succeeds. `saveOnPatient` then sends the entry, and
 * `updatePatientAfterSave` puts the server's record on the patient. A failed request shows its
 * error first and only then answers the caller.
 */
import { AmcSupportType } from "../../../codes/amc/AmcSupportType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxDefaultButton } from "../../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { getInstanceOf } from "../../../foundation/objects/Type.js";
import type { SaveResult } from "../../../foundation/requests/SaveResult.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { PatientAmcSupport } from "../../../records/amc/support/PatientAmcSupport.js";
import type { VitaleAmcSupport } from "../../../records/amc/support/VitaleAmcSupport.js";
import type { VitaleAmcSupportBase } from "../../../records/amc/support/VitaleAmcSupportBase.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import { pushAndOpenWaitPopup } from "../../../services/popups/WaitPopupMessageStackManager.js";
import { globals } from "../../../shared.js";
import { controllerOf } from "./controllerOf.js";

/** A copy of the file's attestation, or an empty one. */
export function getPatientAmcSupportForEdition(patient: Patient): PatientAmcSupport {
  const support = buildWithProperties(patient.AttestationAmcSupport, PatientAmcSupport);
  // This changes the patient itself: a file without an AMO support gets an empty one, which later
  // calls find again.
  patient.AmoSupport ??= new AmoSupport();
  support.setAmoSupport(patient.AmoSupport);
  return support;
}

/** A copy of the card's complementary as the file keeps it, or else as the card gives it. */
export function getVitaleCardAmcSupportForEdition(patient: Patient): VitaleAmcSupportBase | null {
  const [stored, card] = [patient.VitaleAmcSupport, patient.getVitale()];
  // With nothing stored, a missing card simply gives null. The exception below only concerns a
  // stored support.
  if (!stored) return card?.toVitaleAmcSupport() ?? null;
  const beneficiary = card?.VitaleBeneficiary;
  // The stored support needs its data from the card, so a missing card, a missing beneficiary and
  // a beneficiary without a complementary all end here.
  if (!beneficiary?.isComplementaryInVitale()) {
    throw new InvalidOperationException("Il n'existe pas de données d'une complémentaire en carte Vitale.");
  }
  // Built with the class of the stored support, so that the copy keeps its kind instead of
  // becoming a plain base support.
  const support = buildWithProperties(stored, getInstanceOf(stored));
  // AMC data win over those of a mutual, the same precedence as in `getAmcSupportType`.
  support.vitaleAmcData = beneficiary.VitaleAmc ?? beneficiary.VitaleMutual;
  return support;
}

/** Removes the file's attestation on the server; the caller updates its patient. */
export function askToRemoveAmcSupport(
  patientId: string | null,
  amcSupportId: string | null,
  callback: (isRemoved: boolean) => void,
): void {
  const request = {
    url: "AmcSupport/DeleteItem",
    params: { _patientId: patientId, _amcSupportId: amcSupportId },
    waitPopupMessage: "Suppression de la complémentaire...",
  };
  // Nothing is sent until the user confirms. The caller gets `false` for a refusal as well as for
  // a failed request, and can't tell them apart.
  const remove = () =>
    globals.KelmTools.Ajax.deleteItem(request, (result) => {
      if (result.isSuccess()) callback(true);
      else result.showError(() => callback(false));
    });
  // The second button, "Non", is the default, so a hasty confirmation doesn't delete anything.
  showAndCallback(
    "Confirmez-vous la suppression de la complémentaire indiquée en fiche Patient ?",
    "Suppression de la complémentaire en fiche Patient",
    [
      { buttonText: "Oui, je confirme la supression de la complémentaire", dialogResult: DialogResult.Yes },
      { buttonText: "Non", dialogResult: DialogResult.No },
    ],
    MessageBoxIcon.Question,
    (answer) => (answer === DialogResult.Yes ? remove() : callback(false)),
    MessageBoxDefaultButton.Button2,
  );
}

/** An answer to a coverage request holds for one invoicing: the file doesn't get it, but both supports keep it. */
export function saveOnPatient<Support extends AmcSupportBase>(
  type: AmcSupportType,
  patient: Patient,
  support: Support,
  callback: (success: boolean, saved: Support | null) => void,
): void {
  // An attestation, for example, goes to "AmcSupport/SaveItem".
  const url = `${controllerOf(type)}/SaveItem`;
  // Noted before the request clears it from the support; taken any later, there would be nothing
  // to put back.
  const pecResponse = support.getPecResponseDatas();
  const finish = (result: SaveResult<AmcSupportBase>) => {
    // Comes before the result is looked at, so that a failed save also leaves the entry with its
    // answer.
    support.setPecResponseDatas(pecResponse);
    // A success without a record is refused, and so takes the failure path below; the steps after
    // it need an item to work on.
    if (result.isSuccess() && !result.Item) result.refuse();
    if (!result.isSuccess()) return result.showError(() => callback(false, null));
    const saved = result.Item as Support;
    // The record comes from the server's reply, so it is given the AMO support of the entry and
    // the answer that was held back from the request.
    saved.setAmoSupport(support.getAmoSupport());
    saved.setPecResponseDatas(pecResponse);
    // The patient is up to date before the caller is told, so the callback can already read the
    // new support from it.
    updatePatientAfterSave(type, patient, saved);
    callback(true, saved);
  };
  // `close` serves as the callback of the request: the result passes through the closing of the
  // wait popup and then reaches `finish`.
  pushAndOpenWaitPopup("Enregistrement...", finish, (close) => {
    // Has to precede the request, or the server would store the answer in the file.
    support.clearPecResponseDatas();
    const params = { _toSave: support, _patientId: patient.Id };
    // The reply is rebuilt with the class of the support that was sent, which the cast to
    // `Support` in `finish` relies on.
    globals.KelmTools.Ajax.saveItem({ url, params, dataClass: getInstanceOf<AmcSupportBase>(support) }, close);
  });
}

/** The kind says which of the file's two supports was saved. */
export function updatePatientAfterSave(type: AmcSupportType, patient: Patient, saved: AmcSupportBase): void {
  // Any other kind leaves the patient untouched. The object and its identifier are set together so
  // that they name the same record.
  if (type === AmcSupportType.Attestation) {
    patient.AttestationAmcSupport = saved as PatientAmcSupport;
    patient.AttestationAmcSupportId = saved.Id;
  } else if (type === AmcSupportType.VitaleAmc || type === AmcSupportType.VitaleMutual) {
    // An AMC and a mutual from the card share this one place, so saving either replaces the other.
    patient.VitaleAmcSupport = saved as VitaleAmcSupport;
    patient.VitaleAmcSupportId = saved.Id;
  }
}
