/*
 * Gives each price qualifier its French wordings and builds the lists from which a user picks one.
 * One table holds a long and a short text per code, and the text functions all read from it,
 * directly or through each other. The choice lists go through dataSource, which puts the entry for
 * no qualifier in front and sorts the remaining codes. The allowed lists are plain arrays of
 * codes, so a caller can use them for checks as well as for display.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";

/** What is particular about the price of an act. */
export const QualifierCode = {
  None: "",
  EntenteDirecte: "D",
  ExigenceMalade: "E",
  /** A fee beyond the tariff for travel that wasn't prescribed. */
  DeplacementNonPrescrit: "F",
  ActeGratuit: "G",
  NonRemboursableAMO: "N",
  DepassementAutorise: "A",
  DepassementMaitrise: "M",
  DepassementAutoriseEtEntenteDirecte: "B",
  DepassementMaitriseEtExigenceMalade: "C",
  /** The free-care scheme (SMG) agreed to cover the act. */
  AccordSMG: "L",
} as const;

export type QualifierCode = (typeof QualifierCode)[keyof typeof QualifierCode];

const { None, EntenteDirecte, ExigenceMalade, DeplacementNonPrescrit, ActeGratuit, NonRemboursableAMO } = QualifierCode;
const { DepassementAutorise, DepassementMaitrise, AccordSMG } = QualifierCode;
const { DepassementAutoriseEtEntenteDirecte, DepassementMaitriseEtExigenceMalade } = QualifierCode;

/**
 * Wider than QualifierCode, so that a code read from stored data can be passed without a cast,
 * even if the table doesn't know it.
 */
type Code = string | null | undefined;

/**
 * Each entry is a pair: toText takes index 0 and toShortText index 1, so the order within a pair
 * matters. The last argument is the pair for a code without an entry.
 */
const textsOf = chooseBy<string, readonly [text: string, shortText: string]>(
  "svEnums.QualifierCode",
  {
    [None]: ["Sélectionnez un code...", "..."],
    [EntenteDirecte]: ["entente directe", "ED"],
    [ExigenceMalade]: ["exigence particulière du patient", "DE"],
    [DeplacementNonPrescrit]: ["dépassement pour déplacement non prescrit", "DD"],
    [ActeGratuit]: ["acte gratuit", "GR"],
    [NonRemboursableAMO]: ["non remboursable AMO", "NR"],
    [DepassementAutorise]: ["dépassement autorisé", "DA"],
    [DepassementMaitrise]: ["dépassement maitrisé", "DM"],
    [DepassementAutoriseEtEntenteDirecte]: ["dépassement autorisé et entente directe", "DA & DD"],
    [DepassementMaitriseEtExigenceMalade]: [
      "dépassement maîtrisé et exigence particulière",
      "dépassement maîtrisé et exigence particulière",
    ],
    [AccordSMG]: ["prestation sousmise à un accord de prise en charge SMG", "SMG"],
  },
  ["pas de qualificatif", "pas de qualificatif"],
);

const toText = (code: Code): string => textsOf(code)[0];
const toShortText = (code: Code): string => textsOf(code)[1];
/**
 * "E" gives "DE (E)"; a missing code gives an empty text instead of the table's wording.
 */
const toSelectedItemText = (code: Code): string => (code ? `${toShortText(code)} (${code})` : "");

/** No qualifier first, then the codes in alphabetical order. */
const dataSource = (codes: readonly QualifierCode[]) => [
  new ValueTextTuple<QualifierCode>(None, "Aucun"),
  ...toChoices(codes.filter(Boolean).sort(), (code) => `${code} - ${toText(code)}`),
];

/**
 * The order here shows only in the raw list: dataSource sorts, so its choices run E, F, G, L, N
 * after "Aucun". Each call builds a new array, which a caller may change without touching the next
 * one.
 */
const getCdcSvTableEditionAllowedQualifierCodes = (): QualifierCode[] => [
  NonRemboursableAMO,
  ExigenceMalade,
  DeplacementNonPrescrit,
  ActeGratuit,
  AccordSMG,
];

export const QualifierCodeHelper = {
  toText,
  toShortText,
  toSelectedItemText,
  // Extends the selected text with the long one: "G" gives "GR (G) - acte gratuit".
  toListItemText: (code: Code): string => (code ? `${toSelectedItemText(code)} - ${toText(code)}` : "Aucun"),

  /** What a user may put on an act. */
  getAllowanceAllowedOrderedQualifierCodes: (): QualifierCode[] => [
    ExigenceMalade,
    DeplacementNonPrescrit,
    ActeGratuit,
    NonRemboursableAMO,
  ],

  /** What the table of allowed qualifiers may hold. */
  getCdcSvTableEditionAllowedQualifierCodes,
  getCdcSvTableEditionAllowedQualifierCodesDataSource: () => dataSource(getCdcSvTableEditionAllowedQualifierCodes()),

  getAllValuesDataSource: () => dataSource(Object.values(QualifierCode)),
  dataSource,
};
