/*
 * Carries the insured person of a Vitale card between the services' format and the card records.
 * On a read, ctorMappings has the nested data built into their group classes, then toVitale lets a
 * new card record load itself from the whole tree. On the way back, loadFromDB fills the fields
 * from a card and asks each child record for its own group. The two ways aren't symmetrical: a
 * read can hold many beneficiaries, a written group holds one.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoArray, CtorMappingInfoObject } from "../../core/CtorMappingInfo.js";
import { chosenBeneficiary } from "../../vitale/insured/chosenBeneficiary.js";
import type { VitaleCard } from "../../vitale/insured/VitaleCard.js";
import type { VitaleGeneric } from "../../vitale/insured/VitaleGeneric.js";
import { describedGroup } from "../formats/describedGroup.js";
import { toFsvDate, toOptionalField } from "../formats/fsvFields.js";
import { Group110 } from "../reader/Group110.js";
import { Group102 } from "./Group102.js";
import { Group103 } from "./Group103.js";
import { Group104 } from "./Group104.js";
import { loadedFrom } from "./loadedFrom.js";

/**
 * The class uses P01 to P14 without declaring them: they come from the base class that
 * describedGroup makes with these labels.
 */
const labels = {
  P01: "Type de carte Vitale",
  P02: "N° de série de la carte Vitale",
  P03: "Date de fin de validité de la carte Vitale",
  P04: "Données administration carte RUF1",
  P05: "Données administration carte RUF2",
  P06: "Données RUF administration",
  P07: "Type d’identification du porteur de la carte",
  P08: "N° national d’immatriculation : NIR",
  P09: "Clé du NIR",
  P10: "Code régime",
  P11: "Caisse gestionnaire",
  P12: "Centre gestionnaire",
  P13: "Code gestion",
  P14: "Données RUF Famille",
  G102: "Service AMO Famille",
  G103: "Données Accident du Travail",
  G104: "Données Bénéficiaire",
  G110: "Contexte de facturation TLA 1.40",
};

/** The insured person of a Vitale card, with all whom the card covers. */
export class Group101 extends describedGroup("Données Assuré", labels) {
  G102: Group102 | null = null;
  G103: Group103 | null = null;
  G104: Group104[] | null = null;
  /** Only in what a portable reader has unloaded. */
  G110: Group110 | null = null;
  /** The date for which the rights were read. */
  rightDate: Date | null = null;

  /**
   * Without these entries the sub-groups would not be rebuilt into their classes, and their own
   * methods would be missing.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return {
      ...super.ctorMappings(received),
      G102: new CtorMappingInfoObject(Group102),
      G103: new CtorMappingInfoObject(Group103),
      G104: new CtorMappingInfoArray(Group104),
      G110: new CtorMappingInfoObject(Group110),
    };
  }

  toVitale(): VitaleCard {
    return loadedFrom(this, new engine.VitaleCard());
  }

  /** An invoice is for one patient, so only the chosen beneficiary is written. */
  loadFromDB(vitale: VitaleGeneric): void {
    this.P01 = vitale.VitaleType;
    this.P02 = vitale.SerialNumber;
    this.P03 = toFsvDate(vitale.ValidityEnd, true);
    this.P04 = toOptionalField(vitale.RufAdministrationData1);
    this.P05 = vitale.RufAdministrationData2;
    this.P06 = vitale.RufAdministrationData;
    this.P07 = vitale.HolderIdentifierType;
    this.P08 = vitale.SocialSecurityNumber;
    // The number is the width to pad to: a key 5 gives "05", while null gives "".
    this.P09 = toOptionalField(vitale.SocialSecurityNumberKey, 2);
    this.P10 = toOptionalField(vitale.RegimeCode, 2);
    this.P11 = toOptionalField(vitale.CaisseCode, 3);
    this.P12 = toOptionalField(vitale.CentreCode, 4);
    this.P13 = vitale.ManagementCode;
    this.P14 = vitale.RufFamilyData;
    // A card without this service, or without a work accident below, gives null, which also clears
    // what an earlier load left in the group.
    this.G102 = vitale.VitaleFamilyAmoService?.toGroup102() ?? null;
    this.G103 = vitale.VitaleWorkAccident?.toGroup103() ?? null;
    // The list is replaced, not extended, so loading again still leaves one beneficiary.
    this.G104 = [chosenBeneficiary(vitale).toGroup104()];
  }
}
