/*
 * Decides whether a patient's file and the data read describe the same person, and whether the
 * names should be replaced. `checkSamePatient` gathers the contradictions: one is enough to stop
 * with a message, and none leads on to the question about names. Nothing is written to the patient
 * here; the decision goes to the callback, which does the rest. The messages contain markup, so
 * values from the file or the card are escaped before they go in.
 */
import { eVitaleDataSource } from "../../codes/cards/eVitaleDataSource.js";
import { BeneficiaryTypeHelper } from "../../codes/people/patients/BeneficiaryType.js";
import * as Dates from "../../foundation/dates/Dates.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import { escapeText } from "../../foundation/texts/escapeText.js";
import * as Strings from "../../foundation/texts/Strings.js";
import type { Patient } from "../../records/people/patients/Patient.js";
import type { VitaleBeneficiaryGeneric } from "../../records/vitale/beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleGeneric } from "../../records/vitale/insured/VitaleGeneric.js";
import { globals } from "../../shared.js";

/**
 * False, false stops; true, false goes on and keeps the file's names; true, true goes on and
 * replaces them.
 */
export type IdentityChecked = (goesOn: boolean, updateName: boolean) => void;

/** Stops where the file describes another person. ADRi was asked about this very patient, so only its names can differ. */
export function checkSamePatient(
  patient: Patient,
  vitale: VitaleGeneric,
  beneficiary: VitaleBeneficiaryGeneric,
  callback: IdentityChecked,
): void {
  // The source is taken from the data as a whole; the wording of the question about names asks the
  // beneficiary instead.
  const isFromADRi = vitale.getVitalePriorityLevelDataSource() === eVitaleDataSource.ADRiQuery;
  const differences = isFromADRi ? [] : identityDifferences(patient, vitale, beneficiary);
  // Tested before the certified number is added, so a file that differs by that number alone goes
  // on to the names.
  if (!differences.length) {
    askForUpdatePatientNames(patient, beneficiary, callback);
    return;
  }
  // A certified number can change during a life: it is listed, but stops nothing by itself.
  differences.push(...certifiedNirDifference(patient, beneficiary));
  // There is only one button, so the answer isn't looked at and the filling stops.
  showAndCallback(
    "Les informations de la fiche patient ne correspondent pas à la carte Vitale lue.\n\nInformations différentes :\n" +
      differences.join("\r\n") +
      "\n\nVeuillez <strong>insérer la carte vitale</strong> correspondante au patient ou <strong>vider les données eronnées</strong> en fiche patient et réessayer.",
    "Donnéees incohérentes",
    MessageBoxButtons.Ok,
    MessageBoxIcon.None,
    () => callback(false, false),
  );
}

function identityDifferences(patient: Patient, vitale: VitaleGeneric, beneficiary: VitaleBeneficiaryGeneric): string[] {
  // A type that isn't defined, such as None, becomes null and so counts as an empty field.
  const quality = BeneficiaryTypeHelper.isDefined(patient.BeneficiaryType) ? patient.BeneficiaryType : null;
  // Each comparison gives a list of one line or none, and spreading them leaves only the
  // contradictions. Both ranks are made numbers because the comparison is strict, and a rank of 0
  // in the file becomes null, so it doesn't contradict a 1 on the card.
  return [
    ...difference("date de naissance", birthdayText(patient.Birthday), beneficiary.Birthday),
    ...difference("rang de naissance", Number(patient.BirthRank) || null, Number(beneficiary.BirthRank)),
    ...difference(
      "numéro de sécurité sociale <strong>de l'assuré</strong>",
      patient.SocialSecurityNumber,
      vitale.getFullSocialSecurityNumber(),
      Strings.formattedSSN,
    ),
    ...difference("qualité", quality, beneficiary.BeneficiaryType, BeneficiaryTypeHelper.toText),
  ];
}

/**
 * Without a certified number on the card there is nothing to compare, whatever the file holds.
 */
function certifiedNirDifference(patient: Patient, beneficiary: VitaleBeneficiaryGeneric): string[] {
  const nir = beneficiary.getCertifiedNir();
  const label = "numéro de sécurité sociale <strong>certifié</strong>";
  return nir ? difference(label, patient.CertifiedNir, nir, Strings.formattedSSN) : [];
}

/** What the file leaves empty contradicts nothing. */
function difference<T>(
  label: string,
  inFile: T | null | undefined,
  onCard: T,
  write: (value: T) => string = String,
): string[] {
  // Null, undefined and blank text such as " " count as empty. The other values must have the same
  // type and form on both sides: a Date would differ from "14/08/1955" even for the same day,
  // which is why birthdays are turned into text first.
  if (inFile == null || String(inFile).trim() === "" || inFile === onCard) return [];
  // The value is formatted first and escaped last. The label goes in as it is, since some labels
  // carry their own markup.
  return [
    `- ${label} en fiche patient « ${escapeText(write(inFile))} » et « ${escapeText(write(onCard))} » en carte Vitale`,
  ];
}

/** A host may send the birthday in a form that the rebuild turns into a date. */
const birthdayText = (birthday: string | Date | null) =>
  birthday instanceof Date ? Dates.getDefaultDateText(birthday) : birthday;

const { Yes, Ok, Cancel } = DialogResult;

/**
 * Yes replaces the names, Ok goes on without replacing them, and Cancel stops the filling.
 */
const nameButtons: IDialogResultTextButton[] = [
  { buttonText: "Mettre à jour le nom et prénom", dialogResult: Yes, htmlImage: ButtonInfo.getYesIconHtml() },
  { buttonText: "Poursuivre sans mettre à jour", dialogResult: Ok, htmlImage: ButtonInfo.getOkIconHtml() },
  { buttonText: "Arrêter", dialogResult: Cancel, htmlImage: ButtonInfo.getCancelIconHtml() },
];

/** Names that only differ by their case are replaced without a question. */
export function askForUpdatePatientNames(
  patient: Patient,
  beneficiary: VitaleBeneficiaryGeneric,
  callback: IdentityChecked,
): void {
  // Both names have to agree, and a blank one in the file agrees with anything. A new patient is
  // therefore filled without a question.
  if (
    isSameName(patient.FirstName, beneficiary.FirstName) &&
    isSameName(patient.LastName, beneficiary.getPatientLastName())
  ) {
    // Asks for the update even though the names agree, so that blank names are filled and the case
    // follows what was read.
    callback(true, true);
    return;
  }
  const { adriServiceName, adriServiceNameWithArticle } = globals.KelmConfig;
  // The first text stands inside a sentence and the second opens a line, hence its capital:
  // "service ADR" is shown as "Service ADR".
  const [where, source] =
    beneficiary.getVitaleDataSource() === eVitaleDataSource.ADRiQuery
      ? [`par ${adriServiceNameWithArticle}`, adriServiceName]
      : ["en carte Vitale", "carte Vitale"];
  showAndCallback(
    `Le <strong>nom et/ou le prénom</strong> du bénéficiaire indiqué <strong>${where}</strong> est <strong>différent</strong> de celui indiqué en <strong>fiche Patient</strong>.` +
      `\n\nFiche patient : <strong>${escapeText(patient.getFullName())}</strong>` +
      `\n${firstCharUp(source)} : <strong>${escapeText(beneficiary.getFullName())}</strong>`,
    "Nom/prénom du Patient différent",
    nameButtons,
    MessageBoxIcon.Question,
    (answer) => callback(answer !== Cancel, answer === Yes),
  );
}

/**
 * "Dupont" and "DUPONT" are the same name, "A&B" and "DUPONT" aren't. A name in the file doesn't
 * match a missing one in the data, so the user is asked before it could be replaced.
 */
const isSameName = (inFile: string | null, read: string | null) =>
  Strings.isNullOrWhiteSpace(inFile) || inFile.toUpperCase() === read?.toUpperCase();
