/*
 * Loads patients from the server, and saves them after filling them from a Vitale card or an ADRi
 * answer. Creation and both kinds of update end in fillAndSave, which fills the patient in place
 * and then sends it through savePatient. Where the callback takes a whole result, the caller shows
 * the failure; elsewhere the error is shown here before the callback hears of it.
 */
import { guarded } from "../../foundation/exceptions/guarded.js";
import type { ItemResult } from "../../foundation/requests/ItemResult.js";
import type { SaveResult } from "../../foundation/requests/SaveResult.js";
import { Patient } from "../../records/people/patients/Patient.js";
import type { ADRiQueryResult } from "../../records/vitale/frame/ADRiQueryResult.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { globals } from "../../shared.js";
import { checkAndUpdateBirthdayCentury } from "./birthdayCentury.js";
import { initPatientFromVitale, type PatientCallback } from "./filling.js";

export const loadingMessage = "Chargement de la fiche Patient...";

/** The result may be a success without a patient. The caller shows a failure. */
export function loadPatientAndVitaleCardDatas(id: string, callback: (result: ItemResult<Patient>) => void): void {
  const request = { url: "Patient/GetItem", params: { id }, dataClass: Patient, waitPopupMessage: loadingMessage };
  globals.KelmTools.Ajax.getItemResult(request, callback);
}

export function createPatient(vitale: VitaleCard, attachTlaBeneficiary: boolean, callback: PatientCallback): void {
  // A new file is the update of an empty Patient, so a change to the update also applies to
  // creation.
  updatePatient(new Patient(), vitale, attachTlaBeneficiary, callback);
}

/** The callback gets the patient as the server saved it. */
export function updatePatient(
  patient: Patient,
  vitale: VitaleCard,
  attachTlaBeneficiary: boolean,
  callback: PatientCallback,
): void {
  const save = () =>
    fillAndSave(patient, vitale, attachTlaBeneficiary, "Enregistrement des données de la carte Vitale...", callback);
  // The choice of a beneficiary asks for the century, and a portable reader's was chosen on the reader.
  const { VitaleBeneficiary: beneficiary } = vitale;
  // Without a confirmed century the update ends before the patient is filled or sent.
  const goOn = (isChecked: boolean) => (isChecked ? save() : callback(false, null));
  // The false in the list is what goOn receives if the check throws, so an error ends like a
  // refusal.
  if (attachTlaBeneficiary && beneficiary)
    guarded(goOn, [false], (done) => checkAndUpdateBirthdayCentury(beneficiary, done));
  else save();
}

export function updatePatientWithADRiQueryResult(
  patient: Patient,
  { Vitale }: ADRiQueryResult,
  callback: PatientCallback,
): void {
  fillAndSave(patient, Vitale, false, "Enregistrement de la mise à jour de la fiche Patient...", callback);
}

export function updatePatientCertifiedNir(
  patientId: string | null,
  certifiedNir: string,
  callback: (success: boolean) => void,
): void {
  // Only the identifier and the number are sent. A Patient already in memory keeps its old value.
  const request = {
    url: "Patient/UpdatePatientCertifiedNir",
    params: { _patientId: patientId, _patientCertifiedNir: certifiedNir },
    waitPopupMessage: "Enregistrement du n° de sécurité sociale certifié...",
  };
  globals.KelmTools.Ajax.getResultBase(request, (result) => {
    if (result.isSuccess()) callback(true);
    else result.showError(() => callback(false));
  });
}

/** Saves a patient with the attached card. The caller shows a failure. */
export function savePatient(
  patient: Patient,
  waitPopupMessage: string | null,
  callback: (result: SaveResult<Patient>) => void,
): void {
  const card = patient.getVitale();
  // The server receives the card as a list of one. The field exists only for the request and is
  // deleted when the reply comes, whether the save succeeded or not.
  patient.Vitales = card && [card];
  const request = { url: "Patient/SaveItem", params: { _toSave: patient }, dataClass: Patient, waitPopupMessage };
  globals.KelmTools.Ajax.saveItem(request, (result) => {
    delete patient.Vitales;
    if (result.isSuccess()) {
      // A success without an Item has no saved patient to pass on. Refusing it makes the result a
      // failure, which fillAndSave then shows like the others.
      if (result.Item) keepRightsPeriods(patient, result.Item);
      else result.refuse();
    }
    callback(result);
  });
}

/** The server stores only one of the periods that the card gave. */
function keepRightsPeriods({ VitaleAmcSupport: sent }: Patient, { VitaleAmcSupport: saved }: Patient): void {
  // The list is shared, not copied: the sent and the saved support hold the same periods
  // afterwards.
  if (sent && saved) saved.rightsPeriods = sent.rightsPeriods;
}

function fillAndSave(
  patient: Patient,
  vitale: VitaleGeneric | null,
  attachTlaBeneficiary: boolean,
  waitPopupMessage: string,
  callback: PatientCallback,
): void {
  initPatientFromVitale(patient, vitale, vitale?.VitaleBeneficiary ?? null, attachTlaBeneficiary, (isFilled) => {
    // A filling that doesn't succeed stops here, so a half-filled patient is not sent.
    if (!isFilled) return callback(false, null);
    savePatient(patient, waitPopupMessage, (result) => {
      // The callback gets the server's object and not the one filled above, so later changes
      // belong on result.Item.
      if (result.isSuccess()) callback(true, result.Item);
      else result.showError(() => callback(false, null));
    });
  });
}
