import { engine } from "../../../shared.js";
import type { VitaleBeneficiaryRufCard } from "../../vitale/beneficiary/VitaleBeneficiaryRufCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Données RUF bénéficiaire complémentaire",
};

/** What a card reserves for future use (RUF) by a beneficiary's complementary insurer. */
export class Group111 extends describedGroup("Données RUF Bénéficiaire Complémentaire", labels) {
  toVitaleBeneficiaryRuf(): VitaleBeneficiaryRufCard {
    return loadedFrom(this, new engine.VitaleBeneficiaryRufCard());
  }
}
