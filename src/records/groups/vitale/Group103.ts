/*
 * Holds the work accidents of a card as nine flat fields, which can be turned into one card record
 * or into three blocks of the same shape.
 */
import { engine } from "../../../shared.js";
import type { VitaleWorkAccidentCard } from "../../vitale/workAccidents/VitaleWorkAccidentCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { Group103AtBloc } from "./Group103AtBloc.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "Organisme gestionnaire du risque AT",
  P02: "Code AT BGDH",
  P03: "Identifiant AT",
  P04: "Organisme gestionnaire AT1",
  P05: "Code AT1 BGDH",
  P06: "Identifiant AT1",
  P07: "Organisme gestionnaire AT2",
  P08: "Code AT2 BGDH",
  P09: "Identifiant AT2",
};

/** Three work accidents (AT), of three fields each; the first is the main one. */
export class Group103 extends describedGroup("Données Accident du Travail", labels) {
  toVitaleWorkAccident(): VitaleWorkAccidentCard {
    return loadedFrom(this, new engine.VitaleWorkAccidentCard());
  }

  /**
   * The result has three blocks even when fields are null, so a block's index tells which accident
   * it is: P07 to P09 are at index 2. The blocks are copies, and changing one leaves the group as
   * it was.
   */
  toBlocs(): Group103AtBloc[] {
    return [
      new Group103AtBloc(this.P01, this.P02, this.P03),
      new Group103AtBloc(this.P04, this.P05, this.P06),
      new Group103AtBloc(this.P07, this.P08, this.P09),
    ];
  }
}
