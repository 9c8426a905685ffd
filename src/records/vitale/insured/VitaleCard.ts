/*
 * Turns the groups read from a Vitale card into a record of the insured person, the family's
 * service, the work accident and the beneficiaries. Loading copies the insured person's fields
 * first, then lets each group build its own record, and ends with the dates of the read. A read
 * without beneficiaries is refused. The remaining methods give the card's variant of what
 * VitaleGeneric leaves open: source, support, coverage date and the classes of the parts.
 */
import { eVitaleDataSource } from "../../../codes/cards/eVitaleDataSource.js";
import { VitaleCdcFormat } from "../../../codes/cards/VitaleCdcFormat.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { ArgumentTypeException } from "../../../foundation/exceptions/ArgumentTypeException.js";
import type { Constructor } from "../../../foundation/model/CtorMapping.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { toInteger } from "../../../foundation/texts/conversions.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { AmoSupportFromVitaleCard } from "../../amo/support/AmoSupportFromVitaleCard.js";
import { fsvDateToDate } from "../../groups/formats/fsvFields.js";
import { Group101 } from "../../groups/vitale/Group101.js";
import { VitaleBeneficiaryCard } from "../beneficiary/VitaleBeneficiaryCard.js";
import type { VitaleBeneficiaryGeneric } from "../beneficiary/VitaleBeneficiaryGeneric.js";
import type { VitaleWorkAccident } from "../workAccidents/VitaleWorkAccident.js";
import { VitaleWorkAccidentCard } from "../workAccidents/VitaleWorkAccidentCard.js";
import type { VitaleFamilyAmoService } from "./VitaleFamilyAmoService.js";
import { VitaleFamilyAmoServiceCard } from "./VitaleFamilyAmoServiceCard.js";
import { VitaleGeneric } from "./VitaleGeneric.js";

const serialNumberLength = 12;

/** The data of one read of a Vitale card. */
export class VitaleCard extends VitaleGeneric {
  getVitaleDataSource(): eVitaleDataSource {
    return eVitaleDataSource.VitaleCard;
  }

  /** Nobody is chosen yet. */
  loadFromFsvGroup(group: Group101): void {
    // Object() wraps the value so that null or undefined can be named in the message too: both are
    // reported as "Object" instead of failing on the access to constructor.
    if (!(group instanceof Group101))
      throw new ArgumentTypeException("Group101", Object(group).constructor.name, "group");
    readInsured(this, group);
    // Replaces the Cdc131 that a new record starts with.
    this.VitaleCdcFormat = VitaleCdcFormat.Cdc140;
    this.VitaleFamilyAmoService = group.G102?.toVitaleFamilyAmoService() ?? null;
    this.VitaleWorkAccident = group.G103?.toVitaleWorkAccident() ?? null;
    if (!group.G104?.length) throw new ArgumentException("g101.G104 == null || g101.G104.length == 0");
    this.VitaleBeneficiaries = group.G104.map((beneficiary) => beneficiary.toVitaleBeneficiary());
    // A portable reader read the card at the date that was entered on it.
    this.RightDate = fsvDateToDate(group.G110?.P01, true) ?? group.rightDate ?? null;
    // Not the engine's date, which the host may set to another day: the latest read must show as the latest.
    this.TimeStamp = new Date();
  }

  _buildAmoSupport(): AmoSupport {
    return new AmoSupportFromVitaleCard();
  }

  /**
   * Unlike an answer of the rights service, a card has no date of a query, so its coverage is the
   * one in force today.
   */
  _getCoverageDate(): Date {
    return dateNow();
  }

  protected _getVitaleBeneficiaryClass(): Constructor<VitaleBeneficiaryGeneric> {
    return VitaleBeneficiaryCard;
  }

  protected _getVitaleWorkAccidentClass(): Constructor<VitaleWorkAccident> {
    return VitaleWorkAccidentCard;
  }

  protected _getVitaleFamilyAmoServiceClass(): Constructor<VitaleFamilyAmoService> {
    return VitaleFamilyAmoServiceCard;
  }
}

function readInsured(card: VitaleCard, group: Group101): void {
  card.VitaleType = group.P01 ?? "";
  // Brings the number to exactly 12 characters: "4711" becomes "000000004711", a longer one loses
  // its first characters, and a missing one becomes twelve zeros. Trimming comes first, or
  // trailing spaces would take the place of digits.
  card.SerialNumber = (group.P02 ?? "").trim().slice(-serialNumberLength).padStart(serialNumberLength, "0");
  card.ValidityEnd = fsvDateToDate(group.P03, true);
  card.RufAdministrationData1 = toInteger(group.P04);
  card.RufAdministrationData2 = group.P05 ?? "";
  card.RufAdministrationData = group.P06 ?? "";
  card.HolderIdentifierType = group.P07 ?? "";
  card.SocialSecurityNumber = group.P08 ?? "";
  // As a number the key loses its leading zero, "07" being kept as 7; getFullSocialSecurityNumber
  // writes it with two digits again.
  card.SocialSecurityNumberKey = toInteger(group.P09);
  // The three codes of the fund are taken as they are, so a missing one stays absent, where the
  // texts around them become empty.
  card.RegimeCode = group.P10;
  card.CaisseCode = group.P11;
  card.CentreCode = group.P12;
  card.ManagementCode = group.P13 ?? "";
  card.RufFamilyData = group.P14 ?? "";
}
