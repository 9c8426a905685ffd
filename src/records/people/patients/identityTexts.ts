/*
 * Builds the texts that show who a patient is and where to reach them, plus the URL of their
 * picture. The functions take the patient as `this` and some call each other through it, so they
 * work only as methods of a patient. Address and phone parts pass through the small helpers at the
 * bottom, which drop the empty ones, then join the rest as plain text or as escaped markup.
 */
import { ePatientSituation, ePatientSituationHelper } from "../../../codes/people/patients/ePatientSituation.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { globals } from "../../../shared.js";
import * as Person from "../Person.js";
import { defaultAvatarPath } from "./defaultAvatarPath.js";
import { isMan } from "./gender.js";
import type { Patient } from "./Patient.js";
import * as PatientHelper from "./PatientHelper.js";

export function getFullName(this: Patient): string {
  return Person.getFormalName(this);
}

export function getFriendlyFullName(this: Patient): string {
  return Person.getFriendlyName(this);
}

export function getFormattedSocialSecurityNumber(this: Patient): string {
  return Strings.formattedSSN(this.SocialSecurityNumber ?? "").trim();
}

export function getInvoicingBirthdayInfosText(this: Patient): string {
  return PatientHelper.getInvoicingBirthdayInfosText(this.Birthday, this.BirthRank);
}

export function getDeathDateText(this: Patient): string {
  return Dates.getDefaultDateText(this.DeathDate);
}

export function getSituationText(this: Patient): string {
  // Empty both for the living and when the death date gives no text; the label of the situation is
  // then shown instead of a sentence that stops after "le".
  const deathDate = this.Situation === ePatientSituation.Dead ? this.getDeathDateText() : "";
  return deathDate ? `Décédé le ${deathDate}` : ePatientSituationHelper.toText(this.Situation);
}

/** With line breaks the text is markup; without, it is plain. */
export function getFullAddress(this: Patient, withLineBreak = false): string {
  return joinLines(addressLines(this), ", ", withLineBreak);
}

/** The patient's own tour comes before that of the locality. Markup with line breaks, like the address. */
export function getFullAddressAndZone(this: Patient, withLineBreak = false): string {
  const name = this.ZoneName || this.LocalityZoneName || "";
  // "Nord" becomes "Tournée : Nord", while "Tournée Nord" stays as it is. An empty name stays
  // empty and is dropped when the lines are joined.
  const tour = !name || name.toLowerCase().includes("tournée") ? name : `Tournée : ${name}`;
  // With line breaks the raw lines are needed: getFullAddress(true) would return escaped markup,
  // which joinLines would escape again. Without them the address is one part, as in "1 rue Haute,
  // 75001 Paris - Tournée : Nord".
  const address = withLineBreak === true ? addressLines(this) : [this.getFullAddress()];
  return joinLines([...address, tour], " - ", withLineBreak);
}

/** Markup, a number a line. */
export function getPhoneNumbersOrEmptyMessage(this: Patient): string {
  const numbers = [this.PhoneNumber, this.CellNumber].map((number) =>
    Strings.formatPhone(number).replaceAll("\u00a0", " ").trim(),
  );
  return toMarkup(numbers) || "Non renseigné";
}

/** The server has the picture of a saved patient. */
export function getAvatarPath(
  this: Patient,
  width = 1500,
  height = 1500,
  crop = false,
  preventEnlarge = !crop,
): string {
  // A patient who isn't saved has no Id to ask the server with, so the picture is chosen here.
  if (!this.Id) return defaultAvatarPath(this.Gender, this.SocialSecurityNumber, this.FirstName, this.LastName);
  // When omitted, preventEnlarge is the opposite of crop: asking for a crop alone sends crop=true
  // and preventEnlarge=false.
  const size = `width=${width}&height=${height}&crop=${crop}&preventEnlarge=${preventEnlarge}`;
  return globals.KelmConfig.buildUrlFromController(
    `Patient/GetAvatar?_patientId=${this.Id}&${size}&isMan=${isMan(this.Gender, this.SocialSecurityNumber)}`,
  );
}

function addressLines({ Address1, LocalityZC, LocalityName }: Patient): string[] {
  // A postcode without a town name, or the reverse, is left out whole. The result has two entries,
  // either of which may be empty.
  const hasTown = !Strings.isNullOrWhiteSpace(LocalityZC) && !Strings.isNullOrWhiteSpace(LocalityName);
  return [Strings.isNullOrWhiteSpace(Address1) ? "" : Address1, hasTown ? `${LocalityZC} ${LocalityName}` : ""];
}

/**
 * Each line is escaped before the join, otherwise the line breaks themselves would be escaped.
 */
const toMarkup = (lines: string[]): string => lines.filter(Boolean).map(escapeText).join("<br/>");

/** A page's binding may pass anything as the flag. */
const joinLines = (lines: string[], separator: string, withLineBreak: boolean): string =>
  withLineBreak === true ? toMarkup(lines) : lines.filter(Boolean).join(separator);
