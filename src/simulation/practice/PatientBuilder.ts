/*
 * Builds a patient with the whole chain of records behind the rights: the patient points to an
 * `AmoSupport`, which points to an `Amo`. A build method creates a new record with the given id
 * but links it to the default record one level down. The defaults are created on demand and kept
 * in static fields, so asking for the patient first also creates the other two.
 */
import { AmoCoverageText } from "../../codes/amo/AmoCoverageText.js";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { BeneficiaryType } from "../../codes/people/patients/BeneficiaryType.js";
import { eMedicalType } from "../../codes/runtime/eMedicalType.js";
import { Amo } from "../../records/amo/Amo.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { Patient } from "../../records/people/patients/Patient.js";
import { fixedId } from "../referenceData/storedRows.js";

/** Builds a patient whose Vitale card was never read. The default records are shared by all callers. */
export class PatientBuilder {
  static readonly defaultAmoId = fixedId(eMedicalType.Amo, 1);
  static readonly defaultSvDegradedAmoSupportId = fixedId(eMedicalType.AmoSupport, 1);
  static readonly defaultSvDegradedPatientId = fixedId(eMedicalType.Patient, 1);
  private static defaultAmo?: Amo;
  private static defaultSvDegradedAmoSupport?: AmoSupport;
  private static defaultSvDegradedPatient?: Patient;

  /** The test fund of the general regime. */
  buildCpamAmo(id: string): Amo {
    // The virtual cards carry this same number in three pieces, "01", "349" and "9881".
    const amo = new Amo("013499881");
    amo.Id = id;
    amo.Name = "CPAM CNDA";
    return amo;
  }

  getDefaultCpamAmo(): Amo {
    // The id is used only by the first call. Later ones return the same object, with any change
    // made to it since.
    PatientBuilder.defaultAmo ??= this.buildCpamAmo(PatientBuilder.defaultAmoId);
    return PatientBuilder.defaultAmo;
  }

  buildSvDegradedAmoSupport(id: string): AmoSupport {
    const support = new AmoSupport();
    support.Id = id;
    support.Amo = this.getDefaultCpamAmo();
    // The link and its id are set together and must agree, as `initNavigationObjectId` throws when
    // they differ.
    support.AmoId = support.Amo.Id;
    support.AmoCoverageText = AmoCoverageText.NoExemption;
    support.AmoRightsDocumentType = AmoRightsDocumentType.SocialInsuranceCard;
    support.LocalPlan = false;
    support.AldBeneficiary = false;
    return support;
  }

  getDefaultSvDegradedAmoSupport(): AmoSupport {
    PatientBuilder.defaultSvDegradedAmoSupport ??= this.buildSvDegradedAmoSupport(
      PatientBuilder.defaultSvDegradedAmoSupportId,
    );
    return PatientBuilder.defaultSvDegradedAmoSupport;
  }

  buildSvDegradedPatient(id: string): Patient {
    const patient = new Patient();
    patient.Id = id;
    patient.LastName = "MOREAU";
    patient.FirstName = "Louis";
    patient.BeneficiaryType = BeneficiaryType.Assure;
    // Thirteen digits and a two-digit key: 1500134172001 leaves 27 when divided by 97, and 97 - 27
    // = 70. Digits 2 to 5, "5001", must also match the birthday, January 1950.
    patient.SocialSecurityNumber = "150013417200170";
    patient.Birthday = "01/01/1950";
    patient.BirthRank = 1;
    // Two patients built with different ids still share this one support, so a test that changes
    // the rights of one changes them for both.
    patient.AmoSupport = this.getDefaultSvDegradedAmoSupport();
    patient.AmoSupportId = patient.AmoSupport.Id;
    return patient;
  }

  getDefaultSvDegradedPatient(): Patient {
    PatientBuilder.defaultSvDegradedPatient ??= this.buildSvDegradedPatient(PatientBuilder.defaultSvDegradedPatientId);
    return PatientBuilder.defaultSvDegradedPatient;
  }
}
