import { checkSocialSecurityNumber } from "../../../foundation/identifiers/Checker.js";
import { getFsvFieldValueString } from "../../groups/formats/fsvFields.js";
import { Group1160 } from "../../groups/header/Group1160.js";
import { Group101 } from "../../groups/vitale/Group101.js";
import { chosenBeneficiary } from "./chosenBeneficiary.js";
import type { VitaleGeneric } from "./VitaleGeneric.js";

/** The card as an invoice shows it: with the chosen beneficiary only. */
export function toGroup101(this: VitaleGeneric): Group101 {
  const group = new Group101();
  group.loadFromDB(this);
  return group;
}

/** The beneficiary's own NIR; an invoice goes without one that is missing or wrong. */
export function toGroup1160(this: VitaleGeneric): Group1160 | null {
  const beneficiary = chosenBeneficiary(this);
  if (!checkSocialSecurityNumber(beneficiary.getCertifiedNir())) return null;
  const group = new Group1160();
  group.P01 = beneficiary.CertifiedNirNumber;
  group.P02 = getFsvFieldValueString(beneficiary.CertifiedNirKey, 2);
  return group;
}
