import { VitaleCdcFormat } from "../../../codes/cards/VitaleCdcFormat.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { Amo } from "../../amo/Amo.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import type { Patient } from "../../people/patients/Patient.js";
import { VitaleItemBase } from "../frame/VitaleItemBase.js";

/** The insured person: the card, the NIR and the fund. `TimeStamp` is when the card was read, by the device's clock. */
export abstract class VitaleBase extends VitaleItemBase {
  /** The date at which the rights were read. */
  RightDate: Date | null = emptyDate();
  VitaleCdcFormat = VitaleCdcFormat.Cdc131;
  VitaleType = "";
  SerialNumber = "";
  ValidityEnd: Date | null = null;
  RufAdministrationData1 = 0;
  RufAdministrationData2 = "";
  RufAdministrationData = "";
  HolderIdentifierType = "";
  /** Without its key. */
  SocialSecurityNumber = "";
  SocialSecurityNumberKey = 0;
  RegimeCode?: string | null;
  CaisseCode?: string | null;
  CentreCode?: string | null;
  ManagementCode = "";
  RufFamilyData = "";
  Patient: Patient | null = null;

  /** The fund by its codes alone: the server gives it its name and identifier. */
  toAmo(): Amo {
    const amo = new Amo();
    amo.RegimeCode = this.RegimeCode;
    amo.CaisseCode = this.CaisseCode;
    amo.CentreCode = this.CentreCode;
    return amo;
  }

  getAmoCode(): string {
    return this.toAmo().getAmoCode();
  }

  getFullSocialSecurityNumber(): string {
    return this.SocialSecurityNumber + getFsvFieldValueString(this.SocialSecurityNumberKey, 2);
  }
}

/** What the card says of the insured person, as against when and how it was read. */
export const insuredFields = [
  "VitaleType",
  "SerialNumber",
  "ValidityEnd",
  "RufAdministrationData1",
  "RufAdministrationData2",
  "RufAdministrationData",
  "HolderIdentifierType",
  "SocialSecurityNumber",
  "SocialSecurityNumberKey",
  "RegimeCode",
  "CaisseCode",
  "CentreCode",
  "ManagementCode",
  "RufFamilyData",
] as const;
