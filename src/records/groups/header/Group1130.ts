/*
 * Fills the identity and coverage fields of the beneficiary, and restores the patient's identity
 * from them when an invoice is read. Loading has two sources, the Vitale data or the patient file,
 * and both end in the same step for birth date, rank and quality. Which one is used depends on the
 * secure type and on the support that the invoice can still use. Coverage codes are written only
 * when the Vitale coverage is used, and reading leaves them alone.
 */
import {
  isSecureInvoicing,
  isSecureInvoicingWithoutVitaleCardDatasAuthorized,
} from "../../../codes/secureTypes/secureTypeRequirements.js";
import { Exception } from "../../../foundation/exceptions/Exception.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { required } from "../../../foundation/objects/required.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import type { Patient } from "../../people/patients/Patient.js";
import { chosenBeneficiary } from "../../vitale/insured/chosenBeneficiary.js";
import type { AnyVitale } from "../../vitale/insured/VitaleCardAndADRi.js";
import { isVitaleCoverageUsed } from "../../vitale/vitaleReadTests.js";
import { FSVGroup } from "../core/FSVGroup.js";
import { fsvDateToDatePatient, getFsvFieldValueString, toFsvDate } from "../formats/fsvFields.js";

/** Neither the patient file nor an answer of ADRi says how the holder is identified. */
const defaultIdentifierType = "A";

/** The beneficiary of an invoice. */
export class Group1130 extends FSVGroup {
  static readonly secureInvoicingWithoutUsableVitaleSupportExceptionMessage =
    "Il n'est pas possible d'établir la facture en mode sécurisé car les données vitales n'existent plus.";

  // The type of identification, the NIR and its key.
  P01: string | null = null;
  P02: string | null = null;
  P03: string | null = null;
  // The birth date and rank, and the beneficiary's quality.
  P04: string | null = null;
  P05: string | null = null;
  P06: string | null = null;
  // The two parts of the coverage code: ALD and situation.
  P07: string | null = null;
  P08: string | null = null;
  /** Whether the medical booklet was shown; always empty. */
  P09: string | null = null;

  loadFromDB(invoice: Invoice): void {
    const patient = required(invoice, "Patient");
    // Using the Vitale coverage doesn't promise that its data are still there: the covered path
    // may itself fall back on the patient file, and the coverage codes are filled all the same.
    if (isVitaleCoverageUsed(invoice.SecureType, invoice.useVitaleCoverage, invoice.isAmoSupportFromADRiUsable())) {
      this.loadCoveredBeneficiary(invoice, patient);
      this.P07 = getFsvFieldValueString(invoice.getCodeAld());
      this.P08 = getFsvFieldValueString(invoice.getCodeSituation(), 4);
    } else {
      // The check comes before the loading, so a refused date leaves no half-filled identity.
      this.assertBirthday(patient.Birthday, "la fiche", patient.getFullName());
      this.loadPatientFile(patient);
      this.P07 = "";
      this.P08 = "";
    }
    this.P09 = "";
  }

  /** A month above 12 passes: cards hold lunar birth dates. */
  assertBirthday(birthday: string | null, source: string, patientName: string): void {
    // A missing date becomes an empty text, doesn't match and is refused like a malformed one.
    const numbers = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(birthday ?? "")?.slice(1);
    // Day, month and year must each be above zero: "15/13/1990" passes, "00/13/1990" doesn't.
    if (numbers?.every((number) => toInteger(number) > 0)) return;
    throw new InvalidOperationException(
      `La valeur « ${birthday ?? ""} » comme date de naissance indiquée dans ${source} du patient « ${patientName} » n'est pas autorisée pour alimenter le groupe 1130.`,
    );
  }

  completeInvoice(invoice: Invoice): void {
    invoice.Patient ??= new engine.Patient();
    // The number is brought back to 13 digits and the key to 2, since leading zeros may be lost: a
    // key "7" becomes "07". The patient's number is thus at least 15 characters long.
    invoice.Patient.SocialSecurityNumber = (this.P02 ?? "").padStart(13, "0") + (this.P03 ?? "").padStart(2, "0");
    // The date is only cut and put in another order, never made a Date, which would turn month 13
    // into January of the next year.
    invoice.Patient.Birthday = fsvDateToDatePatient(this.P04 ?? "");
    invoice.Patient.BirthRank = toInteger(this.P05);
  }

  /** The Vitale data may be gone since the invoice was built; only some secure types can do without them. */
  private loadCoveredBeneficiary(invoice: Invoice, patient: Patient): void {
    const vitale = invoice.getInvoiceUsableVitaleSupport();
    const { SecureType } = invoice;
    // Usable Vitale data win whatever the secure type. Without them, a secure type that requires
    // them throws, and any other type takes the patient file.
    if (vitale) this.loadVitale(vitale, patient);
    else if (isSecureInvoicing(SecureType) && !isSecureInvoicingWithoutVitaleCardDatasAuthorized(SecureType)) {
      throw new Exception(Group1130.secureInvoicingWithoutUsableVitaleSupportExceptionMessage);
    } else this.loadPatientFile(patient);
  }

  private loadVitale(vitale: AnyVitale, patient: Patient): void {
    const beneficiary = chosenBeneficiary(vitale);
    this.assertBirthday(beneficiary.Birthday, "les données de la carte Vitale", patient.getFullName());
    // An empty type falls back on the default too, not just a missing one.
    this.P01 = vitale.HolderIdentifierType || defaultIdentifierType;
    this.P02 = vitale.SocialSecurityNumber;
    this.P03 = getFsvFieldValueString(vitale.SocialSecurityNumberKey, 2);
    this.loadBirth(beneficiary);
  }

  private loadPatientFile(patient: Patient): void {
    const number = patient.SocialSecurityNumber ?? "";
    this.P01 = defaultIdentifierType;
    // The patient file keeps number and key in one text: of 15 characters, the first 13 go here
    // and the last 2 to the key.
    this.P02 = number.slice(0, 13);
    this.P03 = number.slice(-2);
    this.loadBirth(patient);
  }

  private loadBirth(person: Pick<Patient, "Birthday" | "BirthRank" | "BeneficiaryType">): void {
    this.P04 = toFsvDate(person.Birthday);
    // A missing rank or quality throws here instead of being sent as an empty field.
    this.P05 = getFsvFieldValueString(person.BirthRank);
    this.P06 = getFsvFieldValueString(person.BeneficiaryType, 2);
  }
}
