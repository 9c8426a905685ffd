/*
 * Names the public holidays and tells which can be deleted, which are the user's own and which
 * belong to one region. The label table also serves the deletion test, so changing a label can
 * change behaviour.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";

/** The server computes the dates; the numbers are its own. */
export enum PublicHolidayType {
  /**
   * Has no label, and toText has no fallback; isPublicHolidayDeletable must therefore test for it
   * before calling toText.
   */
  None = 0,
  NouvelAn = 1,
  FeteTravail = 2,
  Armistice1945 = 3,
  FeteNationale = 4,
  Assomption = 5,
  Toussaint = 6,
  Armistice1918 = 7,
  Noel = 8,
  StEtienne = 9,
  VendrediSt = 10,
  LundiPaques = 11,
  JeudiAscension = 12,
  LundiPentecote = 13,
  /** Entered by the user, who names it. */
  UserDate = 14,
  AbolitionEsclavageIleReunion = 15,
}

const { None, StEtienne, VendrediSt, UserDate, AbolitionEsclavageIleReunion } = PublicHolidayType;

/**
 * The label of UserDate is also the mark that isPublicHolidayDeletable compares with, so the two
 * must stay equal or the user's dates can no longer be deleted.
 */
const toText = chooseBy<PublicHolidayType, string>("KelmEnums.PublicHolidayType", {
  [PublicHolidayType.NouvelAn]: "Jour de l'an",
  [PublicHolidayType.FeteTravail]: "Fête du Travail",
  [PublicHolidayType.Armistice1945]: "Armistice 1945",
  [PublicHolidayType.FeteNationale]: "Fête Nationale",
  [PublicHolidayType.Assomption]: "Assomption",
  [PublicHolidayType.Toussaint]: "Toussaint",
  [PublicHolidayType.Armistice1918]: "Armistice 1918",
  [PublicHolidayType.Noel]: "Noël",
  [PublicHolidayType.StEtienne]: "Saint Etienne (Alsace-Moselle)",
  [PublicHolidayType.VendrediSt]: "Vendredi Saint (Alsace-Moselle)",
  [PublicHolidayType.LundiPaques]: "Lundi de Pâques",
  [PublicHolidayType.JeudiAscension]: "Jeudi de l'Ascension",
  [PublicHolidayType.LundiPentecote]: "Lundi de Pentecôte",
  [PublicHolidayType.UserDate]: "",
  [PublicHolidayType.AbolitionEsclavageIleReunion]: "Abolition Esclavage (Ile de la Réunion)",
});

export const PublicHolidayTypeHelper = {
  toText,

  /** All but the fixed holidays, which are those with a name of their own. */
  isPublicHolidayDeletable: (type: PublicHolidayType | null | undefined): boolean =>
    type === None || toText(type) === "",

  isUserType: isOneOf(UserDate),
  // Listed in calendar order, Good Friday before 26 December, not by number. A new array is built
  // at each call, so a caller may alter its copy.
  getAlsaceMoselleSpecificPublicHolidayTypes: () => [VendrediSt, StEtienne],
  getIleReunionSpecificPublicHolidayTypes: () => [AbolitionEsclavageIleReunion],
};
