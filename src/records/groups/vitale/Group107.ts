/*
 * Holds what a card says of a beneficiary's mutual insurer, with the periods of rights nested as a
 * list. The mappings must have built that list before toVitaleMutual hands the whole group to the
 * new record.
 */
import type { CtorMappings } from "../../../foundation/model/CtorMapping.js";
import { engine } from "../../../shared.js";
import { CtorMappingInfoArray } from "../../core/CtorMappingInfo.js";
import type { VitaleMutualCard } from "../../vitale/complementary/VitaleMutualCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { Group108 } from "./Group108.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Identification Mutuelle",
  P02: "Garanties effective",
  P03: "Indicateur de traitement mutuelle",
  P04: "Type de services associés",
  P05: "Services associés au contrat",
  P06: "Code aiguillage STS",
  G108: "Période de droits Mutuelle",
};

/** The mutual insurer that a card names for a beneficiary. */
export class Group107 extends describedGroup("Données Mutuelle", labels) {
  G108: Group108[] | null = null;

  /**
   * The entry for G108 is added to those of the base class, which stay in force.
   */
  override ctorMappings(received: unknown): CtorMappings {
    return { ...super.ctorMappings(received), G108: new CtorMappingInfoArray(Group108) };
  }

  toVitaleMutual(): VitaleMutualCard {
    return loadedFrom(this, new engine.VitaleMutualCard());
  }
}
