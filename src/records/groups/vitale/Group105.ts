/*
 * Holds the start and end of one period of AMO rights, and makes the card record that reads them.
 * Group104 keeps a list of such periods.
 */
import { engine } from "../../../shared.js";
import type { VitaleAmoRightCard } from "../../vitale/rights/VitaleAmoRightCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Date de début droits AMO",
  P02: "Date de fin droits AMO",
};

/** A period in which a beneficiary has mandatory rights. */
export class Group105 extends describedGroup("Période de droits AMO", labels) {
  toVitaleAmoRight(): VitaleAmoRightCard {
    return loadedFrom(this, new engine.VitaleAmoRightCard());
  }
}
