/*
 * Writes a beneficiary back into the card's groups, the reverse of loading one. The group 104
 * receives the identity and the AMO service, then the periods, and has its sizes controlled last;
 * the reserved area goes into a group 111 of its own. The exported functions take the beneficiary
 * as "this", because VitaleBeneficiaryGeneric mixes them in as methods.
 */
import { orderBy } from "../../../foundation/lists/ordering.js";
import { toFsvDate, toOptionalField } from "../../groups/formats/fsvFields.js";
import { Group104 } from "../../groups/vitale/Group104.js";
import type { Group111 } from "../../groups/vitale/Group111.js";
import { toServiceDateField } from "../frame/toServiceDateField.js";
import type { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";

/** Without the complementary groups (107, 109, 111): an invoice adds those of the support that it uses. */
export function toGroup104(this: VitaleBeneficiaryGeneric): Group104 {
  const group = new Group104();
  group.virtualCard = this.VirtualCard;
  writeIdentity(this, group);
  group.P15 = toOptionalField(this.BeneficiaryAmoServiceCode, 2);
  group.P16 = toServiceDateField(this.BeneficiaryAmoServiceBegin, this.BeneficiaryAmoServiceCode);
  group.P17 = toServiceDateField(this.BeneficiaryAmoServiceEnd, this.BeneficiaryAmoServiceCode);
  group.P18 = this.BeneficiaryAmoRufData;
  // This must precede the size control: a value written later would escape it.
  writePeriods(this, group);
  // The rights service gives longer addresses than a card can hold.
  group.ControlPropertiesSize();
  return group;
}

export function toGroup111(this: VitaleBeneficiaryGeneric): Group111 | null {
  return this.VitaleBeneficiaryRuf?.toGroup111() ?? null;
}

function writeIdentity(beneficiary: VitaleBeneficiaryGeneric, group: Group104): void {
  group.P01 = beneficiary.UsualLastName;
  group.P02 = beneficiary.LastName;
  group.P03 = beneficiary.FirstName;
  group.P04 = beneficiary.Address1;
  group.P05 = beneficiary.Address2;
  group.P06 = beneficiary.Address3;
  group.P07 = beneficiary.Address4;
  group.P08 = beneficiary.Address5;
  group.P09 = beneficiary.CertifiedNirNumber;
  group.P10 = toOptionalField(beneficiary.CertifiedNirKey, 2);
  group.P11 = toFsvDate(beneficiary.CertifiedNirDate, true);
  group.P12 = toFsvDate(beneficiary.Birthday, true);
  group.P13 = toOptionalField(beneficiary.BirthRank);
  group.P14 = toOptionalField(beneficiary.BeneficiaryType, 2);
}

function writePeriods({ VitaleAmoRights, VitaleCoverages }: VitaleBeneficiaryGeneric, group: Group104): void {
  if (VitaleAmoRights?.length) {
    // Sorted by begin, so the order in the group does not depend on that of the source. Without
    // rights, G105 is not set.
    group.G105 = orderBy(VitaleAmoRights, (right) => right.RightsBegin).map((right) => right.toGroup105());
  }
  if (VitaleCoverages?.length) {
    // A coverage with code 0 gets no group, in line with the reading of a card. If none is left,
    // G106 is an empty list.
    const coded = VitaleCoverages.filter((coverage) => coverage.ContextCode !== 0);
    group.G106 = orderBy(coded, (coverage) => coverage.CoverageBegin).map((coverage) => coverage.toGroup106());
  }
}
