/*
 * Holds the family's AMO service as a code with its two dates, and turns it into a card record
 * that reads these fields itself. Group101 keeps at most one, or null without a service.
 */
import { engine } from "../../../shared.js";
import type { VitaleFamilyAmoServiceCard } from "../../vitale/insured/VitaleFamilyAmoServiceCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Code service AMO Famille",
  P02: "Date de début du service AMO Famille",
  P03: "Date de fin du service AMO Famille",
};

/** A service of the mandatory insurer for the whole family. */
export class Group102 extends describedGroup("Service AMO Famille", labels) {
  toVitaleFamilyAmoService(): VitaleFamilyAmoServiceCard {
    return loadedFrom(this, new engine.VitaleFamilyAmoServiceCard());
  }
}
