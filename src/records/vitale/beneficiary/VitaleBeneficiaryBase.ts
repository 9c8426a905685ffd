import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { DoctorDeclaration, DoctorDeclarationHelper } from "../../../codes/people/patients/DoctorDeclaration.js";
import { StringCaseMode } from "../../../codes/runtime/StringCaseMode.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { socialSecurityNumberWithoutKeySize } from "../../../foundation/identifiers/Checker.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { toOptionalField } from "../../groups/formats/fsvFields.js";
import * as Person from "../../people/Person.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";

/** The identity and the AMO service of one of the people whom a Vitale card covers. */
export abstract class VitaleBeneficiaryBase extends VitaleItemBase {
  VirtualCard = false;
  UsualLastName = "";
  LastName = "";
  FirstName = "";
  /** Care of, flat, staircase or floor. */
  Address1 = "";
  /** Residence or building. */
  Address2 = "";
  /** Number and street. */
  Address3 = "";
  /** Place name or delivery service. */
  Address4 = "";
  /** Postal code, a blank and the town. */
  Address5 = "";
  /** The person's own NIR, without its key. */
  CertifiedNirNumber = "";
  CertifiedNirKey = 0;
  CertifiedNirDate: Date | null = null;
  /** "dd/MM/yyyy". It stays a text, because it may be no real date. */
  Birthday = "";
  /** Tells twins apart. */
  BirthRank = 0;
  BeneficiaryType = BeneficiaryType.Assure;
  BeneficiaryAmoServiceCode = BeneficiaryAmoServiceCode.None;
  BeneficiaryAmoServiceBegin: Date | null = null;
  BeneficiaryAmoServiceEnd: Date | null = null;
  /** Its first character tells whether an attending doctor was declared. */
  BeneficiaryAmoRufData = "";

  getPatientLastName(): string {
    return Strings.isNullOrWhiteSpace(this.UsualLastName) ? this.LastName : this.UsualLastName;
  }

  getFullName(): string {
    return Person.getFullName(this.getPatientLastName(), this.FirstName, StringCaseMode.Upper, StringCaseMode.Proper);
  }

  getBirthdayDate(): Date {
    return Strings.getArrayResultForBirthDayOrNull(this.Birthday, true)
      ? Strings.toRealDate(this.Birthday)
      : emptyDate();
  }

  /** With its key; null unless the number is whole. */
  getCertifiedNir(): string | null {
    const number = this.CertifiedNirNumber;
    if (Strings.isNullOrWhiteSpace(number) || number.length !== socialSecurityNumberWithoutKeySize) return null;
    return number + toOptionalField(this.CertifiedNirKey, 2);
  }

  /** Within one insured family, the birthday and the rank tell who is who. */
  isSameBeneficiary(
    other: Pick<VitaleBeneficiaryBase, "Birthday" | "BirthRank" | "BeneficiaryType">,
    includeBeneficiaryType = false,
  ): boolean {
    if (includeBeneficiaryType && this.BeneficiaryType !== other.BeneficiaryType) return false;
    return this.Birthday === other.Birthday && this.BirthRank === other.BirthRank;
  }

  isDoctorDeclaration(): boolean {
    return doctorDeclarationOf(this) !== DoctorDeclaration.None;
  }

  getDoctorDeclarationMessageInfos(): string {
    return DoctorDeclarationHelper.toMessageInfos(doctorDeclarationOf(this));
  }
}

const doctorDeclarations: Readonly<Record<string, DoctorDeclaration>> = {
  "0": DoctorDeclaration.Declared,
  "1": DoctorDeclaration.NotDeclared,
};

const doctorDeclarationOf = (beneficiary: VitaleBeneficiaryBase): DoctorDeclaration =>
  doctorDeclarations[beneficiary.BeneficiaryAmoRufData?.charAt(0)] ?? DoctorDeclaration.None;
