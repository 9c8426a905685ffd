import type { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { AmoSupportBase } from "./AmoSupportBase.js";

const propertyNames = [
  "AmoId",
  "AmoRightsDocumentType",
  "AmoCoverageText",
  "AmoCoverageEnd",
  "AldBeneficiary",
  "AldBeneficiaryBegin",
  "AldBeneficiaryEnd",
  "LocalPlan",
  "WarPensioner",
  "SmgSupport",
  "SmgAmount",
  "smgAmountZeroConfirmed",
  "smgSupportEditionInvoiceStep",
  "ChildBirthAtOtherDate",
  "ChildBirthRealDate",
  "MaternityRiskEndDate",
] as const;

/** The support as the server stores it, which is without the Vitale source that it came from. */
export class AmoSupport extends AmoSupportBase {
  static readonly properties = Object.fromEntries(propertyNames.map((name) => [name, name])) as {
    readonly [Name in (typeof propertyNames)[number]]: Name;
  };

  getVitaleDataSource(): eVitaleDataSource | null {
    return null;
  }
}
