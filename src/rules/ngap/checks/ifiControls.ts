/*
 * Checks the IFI acts over the care sessions of the rules. The daily limit is counted by patient
 * and day, and going over it shows a box whose closing reports false. The multi-patient check
 * looks for a session before the start date that holds an IFI with the special coefficient, and
 * stops the invoicing there. Both report true when they find nothing.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import { first } from "../../../foundation/lists/elements.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { NgapRules } from "../NgapRules.js";
import type { NgapCareSession } from "../sessions/NgapCareSession.js";
import type { NgapCareSessionItem } from "../sessions/NgapCareSessionItem.js";
import { NgapNamesNurseHelper } from "../tables/NgapNamesNurseHelper.js";
import { NurseConstants } from "../tables/NurseConstants.js";
import { checkIfiMultiPatientsMessage } from "./controlTexts.js";
import { patientDay } from "./patientDay.js";
import { stopInvoicing } from "./stopInvoicing.js";

const maxIfiPassagesPerDay = 4;
const maxListedDays = 5;

/** Passages are counted, not lines: those that a passage holds twice are only removed later. */
export function ngapCheckIFILimit(this: NgapRules, callback: (success: boolean) => void): void {
  // The key joins patient and date, so two patients with three passages each on one day stay
  // apart. Four passages pass, as 4 > 4 is false, and a fifth puts the day in excess. One session
  // per such day is kept, which is enough for the name and the date.
  const inExcess = groupBy(this.getCareSessions(), (session) =>
    patientDay(session.patient, session.careSessionDateTime),
  )
    .filter(({ items }) => items.filter(holdsIfi).length > maxIfiPassagesPerDay)
    .map(({ items }) => first(items));
  if (!inExcess.length) {
    callback(true);
    return;
  }
  showAndCallback(
    describeExcess(inExcess),
    "Erreur sur le nombre d'actes IFI",
    MessageBoxButtons.Ok,
    MessageBoxIcon.None,
    () => callback(false),
  );
}

const holdsIfi = ({ careSessionItems }: NgapCareSession) => careSessionItems.some((act) => act.isIfi());

function describeExcess(sessions: readonly NgapCareSession[]): string {
  // Names and dates are made distinct separately, so two patients over the limit on the same day
  // give two names and one date.
  const patients = distinct(sessions.map(({ patient }) => escapeText(patient.getFriendlyFullName())));
  const days = distinct(sessions.map(({ careSessionDateTime }) => Dates.getDefaultShortDateText(careSessionDateTime)));
  // With six days, five are listed and a last line reads "Et 1 autres jours". The slice is a copy,
  // so the push leaves days unchanged for the singular or plural wording below.
  const lines = days.slice(0, maxListedDays);
  if (days.length > maxListedDays) lines.push(`Et ${days.length - maxListedDays} autres jours`);
  const when = days.length > 1 ? "des jours suivants :\n\n" : "de la journée du ";
  return (
    `La <strong>limite</strong> de <strong>${maxIfiPassagesPerDay}</strong> actes <strong>IFI</strong> pour <strong>une journée</strong> a été dépassée.\n\n` +
    `Vérifier, pour le patient <strong>${patients.join("\n")}</strong>, les séances de soins ${when}<strong>${lines.join("\n")}</strong>`
  );
}

export function checkIfiMultiPatients(this: NgapRules, callback: (success: boolean) => void): void {
  const tooEarly = this.getCareSessions().find(
    ({ careSessionDateTime, careSessionItems }) =>
      careSessionDateTime < NurseConstants.ifiMultiPatientsApplicationStartDate &&
      careSessionItems.some(isMultiPatientsIfi),
  );
  // stopInvoicing throws, so the callback below is reached only when no session is too early.
  if (tooEarly) stopInvoicing(first(tooEarly.careSessionItems).invoice, { message: checkIfiMultiPatientsMessage });
  callback(true);
}

const isMultiPatientsIfi = (act: NgapCareSessionItem) =>
  act.isIfi() && act.invoiceItem.OriginalCoefficient === NgapNamesNurseHelper.IfiMultiPatientsCoefficient;
