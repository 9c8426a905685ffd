/*
 * Writes the HTML note that tells the user which record a validator's message is about. Each part
 * is built as a text with a leading space, or as an empty string when its data is missing. The
 * parts are then joined with linking words that appear only between two present parts. If nothing
 * can be named, the whole note is empty.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { formatDate } from "../../../foundation/dates/formatDate.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { dateNow, defaultHourFormat } from "../../../foundation/objects/Values.js";
import { toProperCase } from "../../../foundation/texts/casing.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { Patient } from "../../people/patients/Patient.js";
import { isQuoted } from "../cares/isQuoted.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import { notDeleted } from "../deletion.js";
import type { Treatment } from "../treatments/Treatment.js";
import type { Prescription } from "./Prescription.js";

/** The note under a validator's message, which names the treatment, the acts, the prescription and the patient. */
export function getValidatorComplementaryMessageInfos(
  this: Prescription,
  treatment?: Treatment | null,
  cares?: TreatmentCare | readonly TreatmentCare[] | null,
): string {
  // The narrowest choice wins: the given acts, then those of the treatment, then those of the
  // whole prescription. An empty list counts as given, so it names no acts.
  const concerned = notDeleted([cares ?? treatment?.TreatmentCares ?? this.getNotDeletedTreatmentCares()].flat());
  const begin = Dates.getDefaultShortDateText(treatment?.CareBeginDate);
  const treatmentText = begin && ` le traitement débutant <strong>le ${begin}</strong>`;
  // The date picks the version of the act to name: the first day of care, or today when no
  // treatment is given.
  const caresText = nameCares(concerned, treatment?.getFirstCareDate() ?? dateNow());
  const subject = link(treatmentText, " pour", caresText);
  const message = link(subject, " de", namePrescription(this));
  return message && `<u>Note</u> :\nCela concerne${message}.`;
}

/**
 * Treatment and acts give "le traitement … pour l'acte …", while either one alone stands without
 * the word.
 */
const link = (first: string, word: string, second: string): string => first + (first && second ? word : "") + second;

function nameCares(allCares: readonly TreatmentCare[], date: Date): string {
  // An act that has just an hour is kept too, as the hour may be all there is to point it out.
  const cares = allCares.filter((care) => care.Hour || isQuoted(care));
  const [first] = cares;
  if (!first) return "";
  // The note must also come about for the very act whose quotation is missing.
  const nameOf = (care: TreatmentCare) =>
    care.isCareInfoComplete() ? care.AllowanceCode : care.toCotationName(care.ngap?.toDayInForce(date) ?? date);
  // Duplicates are removed by name, not by act, so two INJ (AMI 1) are named once.
  const names = distinct(cares.filter(isQuoted).map(nameOf)).filter(Boolean);
  const quotations = names.length > 0 ? ` <strong>${escapeText(names.join(", "))}</strong>` : "";
  // This counts acts, not names: two INJ at different hours share one name, but no single hour
  // would be right for both.
  const hour =
    cares.length === 1 && first.Hour ? ` <strong>à ${formatDate(first.Hour, defaultHourFormat)}</strong>` : "";
  return ` ${names.length > 1 ? "les actes" : "l'acte"}${quotations}${hour}`;
}

function namePrescription({ PrescriptionDate, Prescriber, Patient }: Prescription): string {
  const date = Dates.getDefaultShortDateText(PrescriptionDate);
  const details =
    (date && ` <strong>du ${date}</strong>`) +
    (Prescriber ? ` établie <strong>par</strong> ${quoteName(Prescriber.getFullName())}` : "") +
    (Patient ? ` pour le patient ${quoteName(Patient.getFullName())}${nameBirthday(Patient)}` : "");
  // Without a date, prescriber or patient, the prescription isn't mentioned, and link drops its
  // "de" as well.
  return details && ` la prescription${details}`;
}

/**
 * The casing comes before the escaping, as it would otherwise alter the letters of entities such
 * as &amp;.
 */
const quoteName = (name: string): string => `« <strong>${escapeText(toProperCase(name))}</strong> »`;

/**
 * The parsed date only decides whether there is a birthday to show; the text printed is the one on
 * record.
 */
const nameBirthday = (patient: Patient): string =>
  Dates.isNullOrEmpty(patient.getBirthdayDate()) ? "" : ` <strong>né(e) le ${patient.Birthday}</strong>`;
