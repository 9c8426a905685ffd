/*
 * Holds one dated period of cover with its ALD and situation codes, and makes the card record that
 * reads them. Group104 keeps them in a list, beside the periods of rights.
 */
import { engine } from "../../../shared.js";
import type { VitaleCoverageCard } from "../../vitale/rights/VitaleCoverageCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Date de début code couverture",
  P02: "Date de fin code couverture",
  P03: "Code ALD",
  P04: "Code situation",
};

/** A period of a beneficiary's cover. The situation code 0 describes none. */
export class Group106 extends describedGroup("Période de code couverture", labels) {
  toVitaleCoverage(): VitaleCoverageCard {
    return loadedFrom(this, new engine.VitaleCoverageCard());
  }
}
