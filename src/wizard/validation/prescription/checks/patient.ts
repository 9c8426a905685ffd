/*
 * Decides whether a prescription's patient fits its invoicing mode, and hands the answer to a
 * callback instead of returning it, because one branch may wait for a click in a dialog.
 * checkPatient goes from the coarse to the fine: a patient at all, then card data, then a recent
 * enough read, and from the invoicing stage on the coverages and the identity. The first problem
 * found ends the check, so the later tests can rely on what the earlier ones established. Agreeing
 * to the dialog changes the SecureType of the prescription in place.
 */
import { eVitaleDataSource } from "../../../../codes/cards/eVitaleDataSource.js";
import { SecureType } from "../../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../../codes/secureTypes/SecureTypeHelper.js";
import { datePart } from "../../../../foundation/dates/arithmetic.js";
import * as Dates from "../../../../foundation/dates/Dates.js";
import { TsRuntimeMode } from "../../../../foundation/environment/TsRuntimeMode.js";
import * as Checker from "../../../../foundation/identifiers/Checker.js";
import { DialogResult } from "../../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../../foundation/messages/MessageBoxIcon.js";
import { textButton } from "../../../../foundation/messages/textButton.js";
import { dateNow } from "../../../../foundation/objects/Values.js";
import { toProperCase } from "../../../../foundation/texts/casing.js";
import { escapeText } from "../../../../foundation/texts/escapeText.js";
import type { Patient } from "../../../../records/people/patients/Patient.js";
import type { Prescription } from "../../../../records/prescriptions/prescription/Prescription.js";
import { isVitaleReadRequired } from "../../../../records/vitale/vitaleReadTests.js";
import type { InputsValidationResult } from "../../../../services/popups/InputsValidationResult.js";
import {
  type Finding,
  failure,
  questionBox,
  silentFailure,
  success,
  type ValidateCallback,
} from "../../../../services/popups/inputsValidation.js";
import { globals } from "../../../../shared.js";
import type { InputsValidator } from "../../InputsValidator.js";

/** Only with third paying does a paper invoice need all of the patient's identity. */
export function checkPatient(
  validator: InputsValidator,
  prescription: Prescription,
  callback: ValidateCallback,
  isThirdPayingSettled = true,
): void {
  // The outcomes of the branches below, the late one of the dialog included, go through this
  // closure, so the validator completes them with the same prescription.
  const report = (result: InputsValidationResult) =>
    callback(validator._completeInvalidMessageWithPrescriptionInfos(result, prescription));
  const { Patient: patient } = prescription;
  // A prescription without a mode is treated as None, so that the helpers below get a value to
  // judge.
  const type = prescription.SecureType ?? SecureType.None;
  if (!patient) {
    report(failure("Patient", "Le patient n'a pas été sélectionné dans la prescription.", "Patient requis"));
  } else if (SecureTypeHelper.isVitaleCardInsertionRequired(type) && !patient.getVitaleCardAndADRi()) {
    // Reached when the mode needs the card and neither card nor ADRi data is held for the patient.
    // How old the data is gets judged by the next branch.
    report(requireCardRead(patient, type));
  } else if (isVitaleReadRequired(type, patient.VitaleRead, patient.VitaleReadDate)) {
    // This may report at once or after a click. Either way the coverages and the identity aren't
    // looked at in this pass.
    offerVisitMode(prescription, report);
  } else if (validator._isAtLeastForInvoicing()) {
    // While third paying isn't settled, what was entered for it is ignored, so a paper mode
    // doesn't ask for the identity because of it. A null AmoPayingThird counts as no.
    const isAmoThirdPaying = isThirdPayingSettled && prescription.AmoPayingThird;
    // The identity is looked at when the card gave no finding; two nulls end as a success.
    report(checkCardRights(patient, type) ?? checkIdentity(patient, type, isAmoThirdPaying) ?? success());
  } else report(success());
}

/** Whether a card that wasn't read today has to be read again. */
export const needVitaleTodayRead = (
  isNewPrescription: boolean,
  isAtLeastForInvoicing: boolean,
  vitale: { readonly RightDate?: Date | null } | null | undefined,
): boolean =>
  (isNewPrescription || isAtLeastForInvoicing) &&
  vitale != null &&
  (!vitale.RightDate || datePart(vitale.RightDate) < dateNow());

/**
 * Leaves its sentence open: the callers go on with a comma and the problem, which is why the
 * problems in identityGaps start in lower case.
 */
const toInvoiceIn = (type: SecureType): string =>
  `Pour établir une facture dans le mode « ${SecureTypeHelper.toText(type)} »`;

/**
 * The name is escaped after its case is changed. The other way round, the casing could alter the
 * escape sequences themselves, such as turning « &amp; » into « &Amp; ».
 */
const requireCardRead = (patient: Patient, type: SecureType): InputsValidationResult =>
  failure(
    "Patient",
    `${toInvoiceIn(type)}, la carte Vitale du Patient « ${escapeText(toProperCase(patient.getFullName()))} » doit avoir été lue.`,
    "Lecture de la Vitale requise",
  );

/** The web pages have the card read again later. A phone can only go on in the mode that needs no card at hand. */
export function offerVisitMode(prescription: Prescription, report: ValidateCallback): void {
  // In this runtime mode no question is put and the invoicing mode stays as it is.
  if (globals.KelmConfig.tsRuntimeMode === TsRuntimeMode.FullHtml) {
    report(success());
    return;
  }
  const { Ok, Cancel } = DialogResult;
  showAndCallback(
    questionBox({
      title: "Confirmation",
      message:
        "Cette prescription est en <b>SV Vitale</b>, pour la modifier depuis l'appli mobile, vous devez la <b>basculer en SV Visite</b>.<br/><br/>Que souhaitez-vous faire ?",
      buttons: [textButton("Annuler", Cancel, "times"), textButton("Basculer en SV Visite", Ok, "check")],
      icon: MessageBoxIcon.Question,
      answers: {
        // Cancelling has to report too, or the caller would get no result at all.
        [Cancel]: () => report(silentFailure()),
        [Ok]: () => {
          // Set before the success is reported, so that what runs from the callback already sees
          // the new mode.
          prescription.SecureType = SecureType.SV_Visite;
          report(success());
        },
      },
    }),
  );
}

/** A card only shows its coverages to a professional's card (CPS). */
function checkCardRights(patient: Patient, type: SecureType): Finding {
  const beneficiary = patient.getVitaleCardAndADRi()?.VitaleBeneficiary;
  // A finding needs a mode with the card and a beneficiary whose coverage list is missing or
  // empty. One coverage is enough to pass, and so is having no beneficiary, for then there is no
  // read to judge here.
  if (!SecureTypeHelper.isVitaleCardInsertionRequired(type) || !beneficiary || beneficiary.VitaleCoverages?.length)
    return null;
  // The source of the coverages picks the explanation: a card read without CPS, or else the ADRi
  // request.
  const occasion =
    beneficiary.getVitaleCoveragesDataSource() === eVitaleDataSource.VitaleCard
      ? "la lecture de la carte Vitale.\nLa lecture de la carte Vitale a été effectuée sans CPS."
      : "la requête ADRi.";
  return failure(
    "Patient.__vitale",
    `Les droits n'ont pas été obtenus lors de ${occasion}` +
      `\n\nEn l'absence de droits lus depuis la carte Vitale, vous ne pouvez pas établir de factures en mode « ${SecureTypeHelper.toText(type)} ».`,
    "Absence de droits Vitale",
  );
}

/**
 * The test is true when something is wrong, not when the data is in order.
 */
type IdentityGap = readonly [holds: (patient: Patient) => boolean, property: string, problem: string, title: string];

/**
 * The order matters, as the first gap that holds is the one reported. The social security number
 * is tested for being there before it is tested for being valid; swapped, a number not yet entered
 * could be called invalid. A birth rank of null and one of 0 both count as not entered.
 */
const identityGaps: readonly IdentityGap[] = [
  [
    (patient) => Dates.isNullOrEmpty(patient.getBirthdayDate()),
    "Patient.Birthday",
    "la date de naissance du patient doit être saisie dans sa fiche.",
    "Date de naissance requise",
  ],
  [
    (patient) => (patient.BirthRank ?? 0) === 0,
    "Patient.BirthRank",
    "le rang de naissance du patient doit être saisi dans sa fiche.",
    "Rang de naissance requis",
  ],
  [
    (patient) => !patient.SocialSecurityNumber,
    "Patient.SocialSecurityNumber",
    "le n° de sécurité sociale du patient doit être saisi dans sa fiche.",
    "N° de sécurité sociale requis",
  ],
  [
    (patient) => !Checker.checkSocialSecurityNumber(patient.SocialSecurityNumber),
    "Patient.SocialSecurityNumber",
    "le n° de sécurité sociale du patient est incomplet ou invalide.",
    "N° de sécurité sociale invalide",
  ],
];

/** What the AMO needs to find the patient, where the invoice goes to it. */
function checkIdentity(patient: Patient, type: SecureType, isAmoThirdPaying: boolean | null): Finding {
  // Taken out of their helper, these functions are called without it, so they mustn't depend on «
  // this ».
  const { isPaperSecureType, isDegradedInvoicing, isVitaleCardInsertionRequired } = SecureTypeHelper;
  // Third paying counts for paper modes alone. A paper mode without it leaves at the next line
  // with null, unless one of the other two tests claims the mode.
  const isPaperClaim = isPaperSecureType(type) && isAmoThirdPaying;
  if (!isPaperClaim && !isDegradedInvoicing(type) && !isVitaleCardInsertionRequired(type)) return null;
  const gap = identityGaps.find(([holds]) => holds(patient));
  if (!gap) return null;
  const [, property, problem, title] = gap;
  // For a paper claim without a birth date this reads « Pour établir une facture dans le mode « …
  // » en TP AMO, la date de naissance du patient doit être saisie dans sa fiche. »
  return failure(property, `${toInvoiceIn(type)}${isPaperClaim ? " en TP AMO" : ""}, ${problem}`, title);
}
