/*
 * Finds the stored patients that match a Vitale card and saves the card in one of them.
 * updatePatientsForVitale has the century checked, looks the beneficiary up on the server and
 * leaves the decision to updateOneOf, which updates a single target or turns to the user. Both
 * exported functions take a callback or, without one, return a promise over the same path.
 */
import { BeneficiaryType } from "../../codes/people/patients/BeneficiaryType.js";
import { promised } from "../../foundation/exceptions/guarded.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import type { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { chosenBeneficiary } from "../../records/vitale/insured/chosenBeneficiary.js";
import type { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import { globals } from "../../shared.js";
import { checkAndUpdateBirthdayCentury } from "./birthdayCentury.js";
import type { PatientCallback } from "./filling.js";
import { askMergePatient, askUpdatePatient } from "./patientChoice.js";
import { loadingMessage, updatePatient } from "./saving.js";

/**
 * A tuple, so that the signatures below can add the callback as a fourth element.
 */
type Update = [vitale: VitaleCard, patient: Patient | null, readDate: Date | null];

/** Saves a card in the file of its chosen beneficiary. The caller's patient only decides among several files. */
export function updatePatientsForVitale(...update: Update): Promise<Patient | null>;
export function updatePatientsForVitale(...update: [...Update, callback: PatientCallback]): void;
export function updatePatientsForVitale(
  ...[vitale, patient, readDate, callback]: [...Update, callback?: PatientCallback]
): Promise<Patient | null> | undefined {
  // The promise drops the success flag: a cancel and a failure both resolve to null, and only the
  // callback form receives the flag.
  if (!callback) {
    return promised<Patient | null>(null, (resolve) =>
      updatePatientsForVitale(vitale, patient, readDate, (_, saved) => resolve(saved)),
    );
  }
  const finish: PatientCallback = (success, saved) => {
    const savedCard = saved?.getVitale();
    // The date goes on the card of the saved patient, after the save, so it is not part of what
    // was sent.
    if (savedCard && readDate) savedCard.RightDate = readDate;
    callback(success, saved);
  };
  const criteria = {
    // A patient without an AMO support has no regime to be found by.
    includeRegimeCode: !Guid.isNullOrEmpty(patient?.AmoSupportId),
    includeBeneficiaryType: true,
    includeCertifiedNir: false,
    allowFindInPatientData: true,
  };
  // The lookup waits for the check because it sends the beneficiary's birthday, which the check
  // may change.
  checkAndUpdateBirthdayCentury(chosenBeneficiary(vitale), () =>
    getPatientsForVitale(vitale, criteria, (found, failure) => {
      if (!failure) return updateOneOf(found ?? [], vitale, patient, finish);
      // Set before the box is shown, so that the caller hears of the failure when the user has
      // answered it.
      failure.dialogResultCallback = () => finish(false, null);
      showAndCallback(failure);
    }),
  );
  return undefined;
}

function updateOneOf(found: Patient[], vitale: VitaleCard, patient: Patient | null, callback: PatientCallback): void {
  // A single file is taken without comparing it. With P1 and P2 found, a caller's P2 selects the
  // second, while P3 or no patient leaves no target.
  const target = found.length === 1 ? found[0] : patient && found.find(({ Id }) => Id === patient.Id);
  // The century was checked before the lookup, and false keeps updatePatient from checking it
  // again.
  if (target) updatePatient(target, vitale, false, callback);
  else if (!found.length) askMergePatient(vitale, callback);
  else if (!patient) askUpdatePatient(found, vitale, callback);
  else {
    // Reached only when several files were found and the caller's patient is not among them.
    showAndCallback(
      "Le patient d'origine n'a pas été trouvé, contactez le support technique",
      "Patient non trouvé",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Information,
      () => callback(false, null),
    );
  }
}

/**
 * These names are sent to the server as parameters, since lookUp spreads the object into the
 * request. Renaming a field changes the request.
 */
interface SearchCriteria {
  includeRegimeCode: boolean;
  includeBeneficiaryType: boolean;
  includeCertifiedNir: boolean;
  allowFindInPatientData: boolean;
}

/**
 * Test the failure and not the patients: a successful result may also bring null.
 */
type Found = (patients: Patient[] | null, failure: MessageBoxInfo | null) => void;

interface FoundPatients {
  patients: Patient[] | null;
  mbi: MessageBoxInfo | null;
}

/** The stored patients who have the identity of the card's chosen beneficiary. The caller shows a failure. */
export function getPatientsForVitale(vitale: VitaleCard, criteria: SearchCriteria): Promise<FoundPatients>;
export function getPatientsForVitale(vitale: VitaleCard, criteria: SearchCriteria, callback: Found): void;
export function getPatientsForVitale(
  vitale: VitaleCard,
  criteria: SearchCriteria,
  callback?: Found,
): Promise<FoundPatients> | undefined {
  if (!callback) {
    // A failed lookup resolves the promise too, with its message in mbi, so the caller has to look
    // there.
    return promised<FoundPatients>({ patients: null, mbi: null }, (resolve) =>
      lookUp(vitale, criteria, (patients, mbi) => resolve({ patients, mbi })),
    );
  }
  lookUp(vitale, criteria, callback);
  return undefined;
}

function lookUp(vitale: VitaleCard, criteria: SearchCriteria, callback: Found): void {
  const beneficiary = chosenBeneficiary(vitale);
  // The number, its key and the regime come from the card, the birthday and rank from the chosen
  // beneficiary, because people covered by one card can share its number.
  const params = {
    secuNum: vitale.SocialSecurityNumber,
    secuNumKey: vitale.SocialSecurityNumberKey,
    birthDate: beneficiary.Birthday,
    birthRank: beneficiary.BirthRank,
    certifiedNirNum: beneficiary.CertifiedNirNumber,
    certifiedNirKey: beneficiary.CertifiedNirKey,
    regimeCode: vitale.RegimeCode,
    beneficiaryType: beneficiary.BeneficiaryType ?? BeneficiaryType.None,
    ...criteria,
  };
  globals.KelmTools.Ajax.getItemResult(
    { url: "Patient/GetPatientFromVitaleInfos", params, dataClass: [Patient], waitPopupMessage: loadingMessage },
    // A question of the server can't be built without a callback; the caller sets its own.
    (result) =>
      result.isSuccess()
        ? callback(result.Data, null)
        : callback(
            null,
            result.toMessageBoxInfo(() => {}),
          ),
  );
}
