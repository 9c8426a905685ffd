/*
 * Brings a patient's situation, names, birth data and certified NIR in line with a beneficiary,
 * then derives gender and civility from the result. The order matters: genderOf and civilityOf
 * read the BeneficiaryType and CertifiedNir just written to the patient. SocialSecurityNumber is
 * read but not set here, so it must already be on the patient.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { ePatientSituation } from "../../../codes/people/patients/ePatientSituation.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { KindType } from "../../../codes/people/patients/KindType.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { checkSocialSecurityNumber } from "../../../foundation/identifiers/Checker.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { Patient } from "../../people/patients/Patient.js";
import type { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";

/**
 * A female patient who is not a child is Miss at 17 and Mrs from 18.
 */
const adultAge = 18;

export function fillIdentity(beneficiary: VitaleBeneficiaryGeneric, patient: Patient, updateNames: boolean): void {
  // Whose rights are read is being cared for again.
  if (patient.Situation === ePatientSituation.Inactive) patient.Situation = ePatientSituation.Active;
  // Each name is tested alone: without updateNames, a blank first name is filled while an existing
  // last name stays.
  if (updateNames || Strings.isNullOrWhiteSpace(patient.FirstName)) patient.FirstName = beneficiary.FirstName;
  if (updateNames || Strings.isNullOrWhiteSpace(patient.LastName)) patient.LastName = beneficiary.getPatientLastName();
  patient.BeneficiaryType = beneficiary.BeneficiaryType;
  patient.Birthday = beneficiary.Birthday;
  patient.BirthRank = beneficiary.BirthRank;

  // A card may be older than the patient's certified NIR; the rights service never is.
  const nir = beneficiary.getCertifiedNir();
  // An empty number from ADRiQuery therefore clears the patient's, while one from another source
  // leaves it.
  if (nir || beneficiary.getVitalePriorityLevelDataSource() === eVitaleDataSource.ADRiQuery) patient.CertifiedNir = nir;

  const gender = genderOf(patient);
  if (gender !== patient.Gender) setPropertyValue(patient, "Gender", gender);
  // Takes the new gender, so a corrected gender also corrects the civility in the same pass.
  const civility = civilityOf(gender, patient);
  if (civility !== patient.KindType) setPropertyValue(patient, "KindType", civility);
}

/** The family's NIR only tells the gender of the insured person. */
function genderOf(patient: Patient): Gender {
  // A valid certified NIR comes first because it is the patient's own, whatever the beneficiary
  // type.
  if (checkSocialSecurityNumber(patient.CertifiedNir)) return patient.getGender(patient.CertifiedNir);
  if (patient.BeneficiaryType === BeneficiaryType.Assure) return patient.getGender(patient.SocialSecurityNumber);
  return patient.Gender ?? Gender.Unknown;
}

/**
 * The beneficiary type wins over gender and age: an Enfant gets Child even at 20.
 */
const unlessChild = (civility: (patient: Patient) => KindType) => (patient: Patient) =>
  patient.BeneficiaryType === BeneficiaryType.Enfant ? KindType.Child : civility(patient);

const civilityOf = chooseBy<Gender, Patient["KindType"], [Patient]>(
  "KelmEnums.Gender",
  {
    [Gender.Male]: unlessChild(() => KindType.Mr),
    [Gender.Female]: unlessChild((patient) => (patient.getAge() < adultAge ? KindType.Miss : KindType.Mrs)),
    [Gender.Unknown]: unlessChild(() => KindType.None),
  },
  (patient) => patient.KindType,
);
