/*
 * Classifies what a complementary support holds and answers questions about it: its text, its ACS
 * label, its family, and whether it counts as a complementary insurance at all. The family tests
 * are lists of members, on which isComplementary builds before it falls back on the support's
 * numbers. A new member therefore needs a text and a place in the right family.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import type { AcsTpiLabel } from "./AcsTpiLabel.js";
import { acsTpiLabels } from "./acsTpiLabels.js";
import { reservedMutnums } from "./reservedMutnums.js";

/** What a beneficiary's complementary support holds. */
export enum AmcSupportContentType {
  /** Not determined yet. */
  None = 0,
  /**
   * Doesn't settle isComplementary by itself: a filled mutnum or amcCode can still make the
   * support count.
   */
  NoAmc = 1,
  AmcPresent = 2,
  CmuOperatedByAmo = 3,
  CmuOperatedByAmcInSingleManagement = 4,
  CmuOperatedByAmcInSeparateManagement = 5,
  CmuOperatedByAmcInSeparateManagementIfAttestation = 6,
  /**
   * Kept out of the CMU-C family below, so isCmuC is false for it.
   */
  CmuOutgoing = 7,
  /** Social third-paying by the mandatory insurer. */
  AcsSocial = 8,
  /** Covers the mandatory and the complementary part. */
  AmeB = 9,
  /** Covers the complementary part. */
  AmeC = 10,
  AcsTpiA = 11,
  AcsTpiB = 12,
  AcsTpiC = 13,
}

const { AmeB, AmeC, AcsTpiA, AcsTpiB, AcsTpiC, CmuOutgoing } = AmcSupportContentType;
/**
 * Shared by the lookups of this enum, so that they name the same one.
 */
const enumName = "svEnums.AmcSupportContentType";

/**
 * Covers the values 3 to 6, whoever runs the cover and in whichever management.
 */
const isCmuC = isOneOf(
  AmcSupportContentType.CmuOperatedByAmo,
  AmcSupportContentType.CmuOperatedByAmcInSingleManagement,
  AmcSupportContentType.CmuOperatedByAmcInSeparateManagement,
  AmcSupportContentType.CmuOperatedByAmcInSeparateManagementIfAttestation,
);
const isAme = isOneOf(AmeB, AmeC);
/**
 * Leaves out AcsSocial, which therefore doesn't count as complementary by its content.
 */
const isAcsTpi = isOneOf(AcsTpiA, AcsTpiB, AcsTpiC);

export const AmcSupportContentTypeHelper = {
  toText: chooseBy<AmcSupportContentType, string>(enumName, {
    [AmcSupportContentType.None]: "situation AMC non déterminée",
    [AmcSupportContentType.NoAmc]: "pas de complémentaire",
    [AmcSupportContentType.AmcPresent]: "existence d'une complémentaire",
    [AmcSupportContentType.CmuOperatedByAmo]: "CMC-C gérée par l'AMO",
    [AmcSupportContentType.CmuOperatedByAmcInSingleManagement]: "CMC-C gérée par l'AMC en gestion unique",
    [AmcSupportContentType.CmuOperatedByAmcInSeparateManagement]: "CMC-C gérée par l'AMC en gestion séparée",
    [AmcSupportContentType.CmuOperatedByAmcInSeparateManagementIfAttestation]:
      "CMC-C gérée par l'AMC - éventuelle attestation pour transmission directe",
    [AmcSupportContentType.CmuOutgoing]: "dispositif Sortant de CMC-C",
    [AmcSupportContentType.AcsSocial]: "dispositif ACS TP Social AMO",
    [AmcSupportContentType.AmeB]: "AME (part AMO + AMC)",
    [AmcSupportContentType.AmeC]: "AME complémentaire (part AMC)",
    ...acsTpiLabels(AmcSupportContentType),
  }),

  toAcsTpiLabel: chooseBy<AmcSupportContentType, AcsTpiLabel>(enumName, acsTpiLabels(AmcSupportContentType)),

  isCmuC,
  isCmuOutgoing: isOneOf(CmuOutgoing),
  isAmeB: isOneOf(AmeB),
  isAmeC: isOneOf(AmeC),
  isAme,
  isAcsTpiA: isOneOf(AcsTpiA),
  isAcsTpiB: isOneOf(AcsTpiB),
  isAcsTpiC: isOneOf(AcsTpiC),
  isAcsTpi,

  /** Whether the support stands for a complementary insurance, by its content or else by its numbers. */
  isComplementary(
    content: AmcSupportContentType | null | undefined,
    mutnum: string | null | undefined,
    amcCode: string | null | undefined,
  ): boolean {
    // These families, like AmcPresent below, settle the answer whatever the numbers say.
    if (isCmuC(content) || isAme(content) || isAcsTpi(content)) return true;
    if (content === AmcSupportContentType.AmcPresent) return true;
    const numbers = [mutnum, amcCode];
    // Reached by contents such as None, NoAmc, CmuOutgoing and AcsSocial. One filled number is
    // enough, but if either is the number reserved for outgoing CMU the answer is false, even with
    // the other filled. With both null or empty it is false as well.
    return numbers.some(Boolean) && !numbers.includes(reservedMutnums.CmuOutgoing);
  },
};
