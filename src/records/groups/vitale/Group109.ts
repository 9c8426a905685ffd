/*
 * Holds what a card says of a beneficiary's complementary insurer: its numbers, the dates of
 * validity and the routing of its flows. The fields are flat, so it adds no mappings of its own,
 * and toVitaleAmc hands them to a new card record in one step.
 */
import { engine } from "../../../shared.js";
import type { VitaleAmcCard } from "../../vitale/complementary/VitaleAmcCard.js";
import { describedGroup } from "../formats/describedGroup.js";
import { loadedFrom } from "./loadedFrom.js";

const labels = {
  P01: "N° de complémentaire B2",
  P02: "N° de complémentaire EDI",
  P03: "N° d’adhérent AMC",
  P04: "Indicateur de traitement AMC",
  P05: "Date de début de validité de présence des données AMC",
  P06: "Date de fin de validité de présence des données AMC",
  P07: "Code de routage flux AMC",
  P08: "Identifiant d’hôte",
  P09: "Nom de domaine AMC",
  P10: "Code aiguillage STS",
  P11: "Type de services associés",
  P12: "Services associés au contrat",
};

/** The complementary insurer (AMC) that a card names for a beneficiary. */
export class Group109 extends describedGroup("Données Complémentaire", labels) {
  toVitaleAmc(): VitaleAmcCard {
    return loadedFrom(this, new engine.VitaleAmcCard());
  }
}
