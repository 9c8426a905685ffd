/*
 * Represents a beneficiary as the card describes it, and fills it from a group 104. Loading copies
 * the identity first, then the AMO service, then the nested groups, each of which converts itself
 * into its child record. The classes of those children are also given to the inherited
 * ctorMappings, for records that are rebuilt from received data. The class further supplies the
 * support that buildAmcSupport fills, and the filter for a search by name.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { AmcSupportFromVitaleCard } from "../../amc/support/AmcSupportFromVitaleCard.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { fsvDateToDate, fsvDateToDatePatient } from "../../groups/formats/fsvFields.js";
import type { Group104 } from "../../groups/vitale/Group104.js";
import { VitaleAmcCard } from "../complementary/VitaleAmcCard.js";
import { VitaleMutualCard } from "../complementary/VitaleMutualCard.js";
import { VitaleAmoRightCard } from "../rights/VitaleAmoRightCard.js";
import { VitaleCoverageCard } from "../rights/VitaleCoverageCard.js";
import { buildAmcSupport } from "./buildAmcSupport.js";
import type { BeneficiaryChildClasses } from "./VitaleBeneficiaryGeneric.js";
import { VitaleBeneficiaryGeneric } from "./VitaleBeneficiaryGeneric.js";
import { VitaleBeneficiaryRufCard } from "./VitaleBeneficiaryRufCard.js";

export class VitaleBeneficiaryCard extends VitaleBeneficiaryGeneric {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  /**
   * Meant for a new record: missing texts become empty, but missing rights or coverages leave the
   * lists as they were.
   */
  loadFromFsvGroup(group: Group104): void {
    this.VirtualCard = group.virtualCard;
    readIdentity(this, group);
    this.BeneficiaryAmoServiceCode = toInteger(group.P15);
    this.BeneficiaryAmoServiceBegin = fsvDateToDate(group.P16, true);
    this.BeneficiaryAmoServiceEnd = fsvDateToDate(group.P17, true);
    this.BeneficiaryAmoRufData = group.P18 ?? "";
    readChildren(this, group);
  }

  toAmcSupportFromVitaleDatas(amoSupport: AmoSupport | null): AmcSupportFromVitaleCard | null {
    return buildAmcSupport(this, amoSupport, () => new AmcSupportFromVitaleCard());
  }

  /** The search of a list of beneficiaries. */
  $$matchFilter(filter: { readonly Value?: string | null }, item: VitaleBeneficiaryGeneric): boolean {
    // A blank search keeps the whole list.
    if (Strings.isNullOrWhiteSpace(filter.Value)) return true;
    const sought = filter.Value.toLowerCase();
    // Case is ignored and a part is enough: "art" finds "MARTIN". Each name is searched by itself,
    // so a text that spans both finds nobody.
    return [item.FirstName, item.LastName].some((name) => name?.toLowerCase().includes(sought));
  }

  protected _getChildClasses(): BeneficiaryChildClasses {
    return {
      ruf: VitaleBeneficiaryRufCard,
      amoRight: VitaleAmoRightCard,
      coverage: VitaleCoverageCard,
      amc: VitaleAmcCard,
      mutual: VitaleMutualCard,
    };
  }
}

function readIdentity(beneficiary: VitaleBeneficiaryCard, group: Group104): void {
  beneficiary.UsualLastName = group.P01 ?? "";
  beneficiary.LastName = group.P02 ?? "";
  beneficiary.FirstName = group.P03 ?? "";
  beneficiary.Address1 = group.P04 ?? "";
  beneficiary.Address2 = group.P05 ?? "";
  beneficiary.Address3 = group.P06 ?? "";
  beneficiary.Address4 = group.P07 ?? "";
  beneficiary.Address5 = group.P08 ?? "";
  beneficiary.CertifiedNirNumber = group.P09 ?? "";
  beneficiary.CertifiedNirKey = toInteger(group.P10);
  beneficiary.CertifiedNirDate = fsvDateToDate(group.P11, true);
  // It stays a text throughout, unlike the certified date above, and a missing one becomes empty.
  beneficiary.Birthday = group.P12 ? fsvDateToDatePatient(group.P12) : "";
  beneficiary.BirthRank = toInteger(group.P13);
  beneficiary.BeneficiaryType = toInteger(group.P14);
}

function readChildren(beneficiary: VitaleBeneficiaryCard, { G105, G106, G107, G109, G111 }: Group104): void {
  // An absent or empty group does not touch the list, which on a new record stays null.
  if (G105?.length) beneficiary.VitaleAmoRights = G105.map((right) => right.toVitaleAmoRight());
  if (G106?.length) {
    // A virtual card may list coverages with neither a period nor a code.
    const coded = G106.filter((coverage) => toInteger(coverage.P04) > 0);
    // A P04 of "0100" counts as 100 and is kept. If no coverage passes, the list is empty, not
    // null.
    beneficiary.VitaleCoverages = coded.map((coverage) => coverage.toVitaleCoverage());
  }
  // Unlike the lists, single children are overwritten with null when their group is absent.
  beneficiary.VitaleMutual = G107?.toVitaleMutual() ?? null;
  beneficiary.VitaleAmc = G109?.toVitaleAmc() ?? null;
  beneficiary.VitaleBeneficiaryRuf = G111?.toVitaleBeneficiaryRuf() ?? null;
}
