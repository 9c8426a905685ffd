import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { getFsvFieldValueString, toFsvDate, toOptionalField } from "../../groups/formats/fsvFields.js";
import { Group101 } from "../../groups/vitale/Group101.js";
import { Group104 } from "../../groups/vitale/Group104.js";
import type { Patient } from "./Patient.js";

/** What the card would hold, for an invoice that no card backs. The support is the invoice's. */
export function toGroup101(this: Patient, amoSupport: AmoSupport): Group101 {
  const { Amo: amo, AmoManagementCode: managementCode } = amoSupport;
  if (!amo) throw new InvalidOperationException(`La caisse de « ${this.getFullName()} » n'est pas renseignée.`);
  const nir = this.SocialSecurityNumber ?? "";
  const group = new Group101();
  for (const field of ["P01", "P02", "P03", "P04", "P05", "P06", "P14"] as const) group[field] = "";
  // The holder is known by the insured person's own NIR.
  group.P07 = "A";
  group.P08 = nir.slice(0, 13);
  group.P09 = nir.slice(13, 15);
  group.P10 = getFsvFieldValueString(amo.RegimeCode, 2);
  group.P11 = getFsvFieldValueString(amo.CaisseCode, 3);
  group.P12 = getFsvFieldValueString(amo.CentreCode, 4);
  group.P13 = Strings.isNullOrWhiteSpace(managementCode) ? "" : managementCode;
  group.G102 = this.toGroup102();
  group.G103 = this.toGroup103();
  group.G104 = [this.toGroup104()];
  return group;
}

/** A patient's file holds no AMO service of the family. */
export function toGroup102(this: Patient): null {
  return null;
}

/** Nor does it hold work accidents. */
export function toGroup103(this: Patient): null {
  return null;
}

/** The beneficiary's AMO service is that of the patient's own support, whichever the invoice has. */
export function toGroup104(this: Patient): Group104 {
  const group = new Group104();
  for (const field of unknownBeneficiaryFields) group[field] = "";
  group.P01 = (this.LastName ?? "").toUpperCase();
  group.P03 = (this.FirstName ?? "").toUpperCase();
  group.P12 = toFsvDate(this.Birthday, true);
  group.P13 = toOptionalField(this.BirthRank, 1);
  group.P14 = toOptionalField(this.BeneficiaryType, 2);
  this.AmoSupport?.updateGroup104WithBeneficiaryAmoService(group);
  group.ControlPropertiesSize();
  return group;
}

/** The birth name, the address, the certified NIR, the AMO service and the fund's own data. */
const unknownBeneficiaryFields = [
  "P02",
  "P04",
  "P05",
  "P06",
  "P07",
  "P08",
  "P09",
  "P10",
  "P11",
  "P15",
  "P16",
  "P17",
  "P18",
] as const;
