/*
 * Gives each French region its number and display text, and bundles both with the list of values
 * through enumHelper. The numbers follow neither the names nor a range, so compare them only for
 * equality.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { enumHelper } from "../../foundation/enums/enumHelper.js";

/** The French regions in the order of their names; the numbers are the official (INSEE) codes. */
export enum eCodeRegion {
  AuvergneRhoneAlpes = 84,
  BourgogneFrancheComte = 27,
  Bretagne = 53,
  CentreValDeLoire = 24,
  Corse = 94,
  GrandEst = 44,
  /**
   * The official code is written 01. The number drops that zero, as it does for the other
   * one-digit regions, so a two-character code needs padding: 1 becomes "01".
   */
  Guadeloupe = 1,
  Guyane = 3,
  HautsDeFrance = 32,
  IledeFrance = 11,
  LaReunion = 4,
  Martinique = 2,
  Mayotte = 6,
  Normandie = 28,
  /**
   * A region code, not a department number: 75 is also the department of Paris, which lies in
   * IledeFrance (11).
   */
  NouvelleAquitaine = 75,
  Occitanie = 76,
  PaysdelaLoire = 52,
  ProvenceAlpesCoteDAzur = 93,
}

/**
 * The values are handed over as a function, so getValues runs when that function is called.
 */
export const eCodeRegionHelper = enumHelper(
  eCodeRegion,
  chooseBy("KelmEnums.eCodeRegion", {
    [eCodeRegion.AuvergneRhoneAlpes]: "Auvergne-Rhône-Alpes",
    [eCodeRegion.BourgogneFrancheComte]: "Bourgogne Franche-comté",
    [eCodeRegion.Bretagne]: "Bretagne",
    [eCodeRegion.CentreValDeLoire]: "Centre-Val de Loire",
    [eCodeRegion.Corse]: "Corse",
    [eCodeRegion.GrandEst]: "Grand Est",
    [eCodeRegion.Guadeloupe]: "Guadeloupe",
    [eCodeRegion.Guyane]: "Guyane",
    [eCodeRegion.HautsDeFrance]: "Hauts-de-France",
    [eCodeRegion.IledeFrance]: "Île-de-France",
    [eCodeRegion.LaReunion]: "La Réunion",
    [eCodeRegion.Martinique]: "Martinique",
    [eCodeRegion.Mayotte]: "Mayotte",
    [eCodeRegion.Normandie]: "Normandie",
    [eCodeRegion.NouvelleAquitaine]: "Nouvelle-Aquitaine",
    [eCodeRegion.Occitanie]: "Occitanie",
    [eCodeRegion.PaysdelaLoire]: "Pays de la Loire",
    [eCodeRegion.ProvenceAlpesCoteDAzur]: "Provence-Alpes-Côte d'Azur",
  }),
  () => getValues(eCodeRegion),
);
