/*
 * Fills a patient from what was read, after checks that can each stop it. Identity and names come
 * first and lead to `fillIfSame`; the fund is compared next, and only then is the patient filled.
 * A stop at the identity gives false with null, whereas a refused fund or a later failure gives
 * false with the patient. `initPatientFromVitaleConfirmed` can also be called directly, and then
 * none of these questions is asked.
 */
import { ArgumentNullException } from "../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { toProperCase } from "../../foundation/texts/casing.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import { VitaleCard } from "../../records/vitale/insured/VitaleCard.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { AmoCodificationManager } from "../referenceData/AmoCodificationManager.js";
import { askForUpdatePatientNames, checkSamePatient, type IdentityChecked } from "./identityChecks.js";

export type PatientCallback = (success: boolean, patient: Patient | null) => void;

/**
 * Fills a patient from a card or an ADRi answer, and saves nothing. A beneficiary unloaded from a portable reader
 * was attached to the patient by the user, whose word stands for the identity.
 */
export function initPatientFromVitale(
  patient: Patient | null,
  vitale: VitaleGeneric | null,
  beneficiary: VitaleBeneficiaryGeneric | null,
  attachTlaBeneficiary: boolean,
  callback: PatientCallback,
): void {
  // Missing arguments throw at once, before a message is shown or the callback is used.
  if (!patient) throw new ArgumentNullException("patient");
  if (!vitale) throw new ArgumentNullException("vitale");
  if (!beneficiary) throw new ArgumentNullException("vitaleBeneficiary");
  const fillIfSame: IdentityChecked = (goesOn, updateName) => {
    if (!goesOn) return callback(false, null);
    // This part may run long after the first call has returned, once a message is answered. The
    // guard turns an exception in the fund check or the filling into one call with false.
    guarded(callback, [false, patient], (done) =>
      checkFund(patient, vitale, (isAccepted) => {
        if (isAccepted) initPatientFromVitaleConfirmed(patient, vitale, updateName, done);
        else done(false, patient);
      }),
    );
  };
  // With an attached beneficiary only the names are compared. The other path compares the identity
  // and then asks the same question about names itself.
  if (attachTlaBeneficiary) askForUpdatePatientNames(patient, beneficiary, fillIfSame);
  else checkSamePatient(patient, vitale, beneficiary, fillIfSame);
}

/** Fills from the chosen beneficiary of the data. Only a card stays on the patient: an ADRi answer is soon outdated. */
export function initPatientFromVitaleConfirmed(
  patient: Patient,
  vitale: VitaleGeneric,
  updateName: boolean,
  callback: PatientCallback,
): void {
  // The card is attached after a successful filling, so a failed one doesn't leave the patient
  // with a card that it wasn't filled from.
  const attach = (success: boolean) => {
    if (success && vitale instanceof VitaleCard) patient.setVitale(vitale);
    callback(success, patient);
  };
  guarded(attach, [false], (done) => vitale.fillPatient(patient, updateName, done));
}

function checkFund(patient: Patient, vitale: VitaleGeneric, callback: (isAccepted: boolean) => void): void {
  // Has to come before the empty support is created below: that one would pass for a file without
  // a fund, and a change of fund would go unnoticed.
  if (!patient.AmoSupport && !Guid.isNullOrEmpty(patient.AmoSupportId)) {
    throw new InvalidOperationException(
      "Les informations de l'AmoSupport ne sont pas présentes sur la fiche du patient",
    );
  }
  patient.AmoSupport ??= new AmoSupport();
  const storedCode = patient.AmoSupport.getAmoCode();
  // A file without a code accepts the fund without a question. A stored 027510001 against
  // 017510001 asks the user first.
  if (storedCode && storedCode !== vitale.getAmoCode()) askToChangeFund(patient, vitale.getAmoCode(), callback);
  else callback(true);
}

const fundButtons: IDialogResultTextButton[] = [
  { buttonText: "Mettre à jour la caisse", dialogResult: DialogResult.Yes, htmlImage: ButtonInfo.getYesIconHtml() },
  { buttonText: "Arrêter", dialogResult: DialogResult.No, htmlImage: ButtonInfo.getNoIconHtml() },
];

/**
 * Calls back with true only for Yes. The former support is then dropped and the filling that
 * follows provides the new one; with another answer it stays untouched.
 */
function askToChangeFund(patient: Patient, amoCode: string, callback: (isAccepted: boolean) => void): void {
  // The case is changed before escaping, so that it can't alter the entities that escaping adds.
  const write = (fund: string) => escapeText(toProperCase(fund));
  showAndCallback(
    `La caisse de sécurité sociale (AMO) du patient <strong>${escapeText(patient.getFullName())}</strong> a changé.` +
      `\n\n- Ancienne caisse : <strong>${write(patient.getAmoName())}</strong>` +
      `\n- Nouvelle caisse : <strong>${write(fundName(amoCode))}</strong>`,
    "Changement de caisse de sécurité sociale",
    fundButtons,
    MessageBoxIcon.Warning,
    (answer) => {
      // What was entered for the former fund doesn't hold for the new one.
      if (answer === DialogResult.Yes) patient.AmoSupport = null;
      callback(answer === DialogResult.Yes);
    },
  );
}

/** The codification isn't worth loading for one name: without it, the fund is named by its codes. */
function fundName(amoCode: string): string {
  return (AmoCodificationManager.getLoadedSingleton() ?? new AmoCodificationManager()).getGenericAmoName(amoCode);
}
