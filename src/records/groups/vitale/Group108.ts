import { engine } from "../../../shared.js";
import type { VitaleMutualRightCard } from "../../vitale/complementary/VitaleMutualRightCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Date de début droits mutuelle",
  P02: "Date de fin droits mutuelle",
};

/** A period in which a beneficiary has rights with the mutual insurer. */
export class Group108 extends describedGroup("Période de droits Mutuelle", labels) {
  toVitaleMutualRight(): VitaleMutualRightCard {
    return loadedFrom(this, new engine.VitaleMutualRightCard());
  }
}
