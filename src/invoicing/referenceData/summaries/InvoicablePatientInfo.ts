/*
 * Chooses the French sentence that fits what is known of a patient, and falls back to a "not
 * given" sentence, an empty text or null where something is missing. Formatting is left to shared
 * helpers, and the death date with its validity check is inherited. The sentences on the Vitale
 * card and on the death carry `<strong>` tags, so they are to be shown as HTML.
 */
import * as Dates from "../../../foundation/dates/Dates.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import * as AmoHelper from "../../../records/amo/AmoHelper.js";
import { getFormalName, getFriendlyName } from "../../../records/people/Person.js";
import * as PatientHelper from "../../../records/people/patients/PatientHelper.js";
import { PatientInfoForInvoicing } from "../../../records/people/patients/PatientInfoForInvoicing.js";

/** The patient, as the invoicing screens present them. */
export class InvoicablePatientInfo extends PatientInfoForInvoicing {
  LastName?: string | null;
  FirstName?: string | null;
  Birthday?: string | null;
  BirthRank?: number | null;
  SocialSecurityNumber?: string | null;
  RegimeCode?: string | null;
  CaisseCode?: string | null;
  CentreCode?: string | null;
  AmoName?: string | null;
  VitaleReadDate?: Date | null;
  /**
   * False unless received, so that nothing is said of a death by default.
   */
  IsDead = false;

  getPatientFullName(): string {
    return getFormalName(this);
  }

  getPatientFriendlyFullName(): string {
    return this.FirstName == null ? "" : getFriendlyName(this);
  }

  getBirthdayInfosText(): string {
    return PatientHelper.getInvoicingBirthdayInfosText(this.Birthday, this.BirthRank);
  }

  getSocialSecurityNumberInfosText(): string {
    const nir = this.SocialSecurityNumber;
    // An empty number counts as missing too, whereas the fund name below is missing only when null
    // or undefined.
    return nir ? Strings.formattedSSN(nir) : "N° de sécurité sociale non renseigné";
  }

  getAmoInfosText(): string {
    // The name decides alone: without it the codes aren't shown, even if they are known.
    if (this.AmoName == null) return "AMO non renseignée";
    const { AmoName: Name, RegimeCode, CaisseCode, CentreCode } = this;
    return AmoHelper.getInvoicingAmoInfosText({ Name, RegimeCode, CaisseCode, CentreCode });
  }

  isVitaleRead(): boolean {
    return !Dates.isNullOrEmpty(this.VitaleReadDate);
  }

  getVitaleReadingInfosText(): string {
    if (!this.isVitaleRead()) return "La carte vitale n'a pas été lue";
    return `La carte vitale a été lue le <strong>${Dates.getDefaultDateText(this.VitaleReadDate)}</strong>`;
  }

  getDeathInfosText(): string {
    if (!this.IsDead) return "";
    // A death without a valid date is still told, just without its day.
    if (!this.isValidDeathDate()) return "Le patient est décédé";
    return `Le patient est décédé le <strong>${Dates.getDefaultDateText(this.DeathDate)}</strong>`;
  }

  override getDeathDateText(): string | null {
    // Gives the time as well, as in "06/04/2024 07:08:09", where the sentence above stops at the
    // day.
    return this.isValidDeathDate() ? Dates.getDefaultDateTimeText(this.DeathDate) : null;
  }
}
