/*
 * Translates the mutual numbers that are reserved for public schemes into a scheme, a support
 * content, a management, a name and messages. The lookups are tables built with chooseBy and keyed
 * by the bare reserved number. For most of them an ordinary or empty number falls through to a
 * default, often one that the caller passes in. A number that may be padded with zeros goes
 * through checkReservation first, whose result fits the tables. Nothing here keeps state: each
 * answer follows from the number and from the extra arguments, such as whether it came from Vitale
 * data or which ACS flow is wanted.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { InvalidOperationException } from "../../foundation/exceptions/InvalidOperationException.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { AcsTpiLabel } from "./AcsTpiLabel.js";
import { AmcManagementType } from "./AmcManagementType.js";
import { AmcSupportContentType } from "./AmcSupportContentType.js";
import { acsTpiLabels } from "./acsTpiLabels.js";
import { CmuOrAmeType, CmuOrAmeTypeHelper } from "./CmuOrAmeType.js";
import { eAcsTpiFlowType } from "./eAcsTpiFlowType.js";
import { toBeneficiaryMessageInfos } from "./mutnumMessage.js";
import { reservedMutnums } from "./reservedMutnums.js";

const { CmuOperatedByAmo, CmuOperatedByAmc, CmuOutgoing, Ame, AmeBFromADRi, AcsTpiA, AcsTpiB, AcsTpiC } =
  reservedMutnums;
const enumName = "svEnums.Mutnum";

/**
 * The type shares its name with the constant below, so one import gives both the union of the
 * reserved numbers and the functions on them.
 */
export type Mutnum = (typeof reservedMutnums)[keyof typeof reservedMutnums];

/** An ordinary number as well as a reserved one. */
type AnyNumber = string | null | undefined;

/**
 * The filter drops an empty value from the reserved ones. Otherwise an empty code, or one made of
 * zeros alone once these are stripped, would count as reserved.
 */
const isReserved = isOneOf<string>(...Object.values(reservedMutnums).filter(Boolean));

/**
 * Strips however many zeros there are: "0088888888" and "000088888888" both become "88888888".
 */
const withoutLeadingZeros = (code: string) => code.replace(/^0+/, "");

const toCmuOrAmeType = chooseBy<string, CmuOrAmeType, [isFromVitale: boolean]>(
  enumName,
  {
    [CmuOperatedByAmo]: CmuOrAmeType.CmuC,
    [CmuOperatedByAmc]: CmuOrAmeType.CmuC,
    [CmuOutgoing]: CmuOrAmeType.CmuOutgoing,
    // The same number stands for two schemes, so its origin decides: 75500017 read from Vitale
    // data is the complementary AME, from an attestation the basic one. toAmcSupportContentType
    // makes the same split, and the two have to change together.
    [Ame]: (isFromVitale) => (isFromVitale ? CmuOrAmeType.AmeC : CmuOrAmeType.AmeB),
    [AmeBFromADRi]: CmuOrAmeType.AmeB,
    [AcsTpiA]: CmuOrAmeType.AcsTpiA,
    [AcsTpiB]: CmuOrAmeType.AcsTpiB,
    [AcsTpiC]: CmuOrAmeType.AcsTpiC,
  },
  CmuOrAmeType.None,
);

/**
 * Only an explicit standard procedure asks for an attestation. The coordinated payment, a null
 * flow and other values all give single management.
 */
const acsTpiManagement = (desiredFlow: eAcsTpiFlowType | null | undefined) =>
  desiredFlow === eAcsTpiFlowType.StandardSvProcedure
    ? AmcManagementType.AttestationRequired
    : AmcManagementType.Single;

export const Mutnum = {
  ...reservedMutnums,

  /** The reserved number that a mutual number or an AMC code holds, which may stand behind two zeros; or null. */
  checkReservation(code: AnyNumber): Mutnum | null {
    // Exactly two zeros in front of eight characters are removed: "0088888888" gives "88888888".
    // The nine characters of "088888888" stay as they are and so match nothing. A null code has no
    // length, passes through unchanged and ends as null.
    const number = code?.length === 10 && code.startsWith("00") ? code.slice(2) : code;
    // The cast holds because isReserved has just compared the number with the reserved values.
    return isReserved(number) ? (number as Mutnum) : null;
  },

  isCmuC: isOneOf<string>(CmuOperatedByAmo, CmuOperatedByAmc),
  isCmuOutgoing: isOneOf<string>(CmuOutgoing),
  isAme: isOneOf<string>(Ame, AmeBFromADRi),
  isAmeFromADRi: isOneOf<string>(AmeBFromADRi),
  isAcsTpiA: isOneOf<string>(AcsTpiA),
  isAcsTpiB: isOneOf<string>(AcsTpiB),
  isAcsTpiC: isOneOf<string>(AcsTpiC),
  isAcsTpi: isOneOf<string>(AcsTpiA, AcsTpiB, AcsTpiC),

  toAcsTpiLabel: chooseBy<string, AcsTpiLabel>(enumName, acsTpiLabels(reservedMutnums)),

  /** The number comes from Vitale data, or else from an attestation. */
  toCmuOrAmeType,

  /** Whether a mutual number or an AMC code is reserved, behind any number of zeros. */
  isCmuOrAmeTypeMutnum: (code: AnyNumber): boolean => isReserved(code && withoutLeadingZeros(code)),

  /** The caller throws it. */
  buildReservedMutnumException: (code: string): InvalidOperationException =>
    new InvalidOperationException(
      `Le n° d'organisme complémentaire « ${withoutLeadingZeros(code)} » est réservé et ne peut pas être directement saisi.`,
    ),

  /** The caller throws it. */
  buildInconsistentMutnumException: (code: string, type: CmuOrAmeType): InvalidOperationException =>
    new InvalidOperationException(
      `Le n° d'organisme complémentaire « ${withoutLeadingZeros(code)} » ne correspond pas au type « ${CmuOrAmeTypeHelper.toLabel(type)} ». Vérifiez la saisie des données de la complémentaire.`,
    ),

  buildAmeBaseAndVitaleCardIncompatibilityMsgBoxInfos: (): MessageBoxInfo =>
    new MessageBoxInfo(
      "En mode sécurisé ou si le patient possède une carte Vitale, une prise en charge en « AME de base » n'est pas possible.<br/><br/>Essayez en mode dégradé si le patient ne possède pas de carte Vitale.",
      "AME de base impossible",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Warning,
    ),

  toAmcSupportContentType: chooseBy<
    string,
    AmcSupportContentType,
    [defaultType: AmcSupportContentType, isFromVitale: boolean]
  >(
    enumName,
    {
      [CmuOperatedByAmo]: AmcSupportContentType.CmuOperatedByAmo,
      [CmuOperatedByAmc]: AmcSupportContentType.CmuOperatedByAmcInSeparateManagementIfAttestation,
      [CmuOutgoing]: AmcSupportContentType.CmuOutgoing,
      // The first argument is the default content, which a reserved number has no use for; the
      // origin comes second here, but first in toCmuOrAmeType.
      [Ame]: (_, isFromVitale) => (isFromVitale ? AmcSupportContentType.AmeC : AmcSupportContentType.AmeB),
      [AmeBFromADRi]: AmcSupportContentType.AmeB,
      [AcsTpiA]: AmcSupportContentType.AcsTpiA,
      [AcsTpiB]: AmcSupportContentType.AcsTpiB,
      [AcsTpiC]: AmcSupportContentType.AcsTpiC,
    },
    (defaultType) => defaultType,
  ),

  toAmcManagementType: chooseBy<
    string,
    AmcManagementType,
    [desiredFlow: eAcsTpiFlowType | null | undefined, defaultManagement: AmcManagementType]
  >(
    enumName,
    {
      [CmuOperatedByAmo]: () => AmcManagementType.Single,
      // Depends neither on the flow nor on the default: the caller still has to find out whether
      // there is an attestation, and falls back on single management without one.
      [CmuOperatedByAmc]: () => AmcManagementType.AttestationRequiredElseSingle,
      // Same question as for the CMU-C above, but without an attestation there is no complementary
      // part at all.
      [CmuOutgoing]: () => AmcManagementType.AttestationRequiredElseNoAmc,
      [Ame]: () => AmcManagementType.Single,
      [AmeBFromADRi]: () => AmcManagementType.Single,
      [AcsTpiA]: acsTpiManagement,
      [AcsTpiB]: acsTpiManagement,
      [AcsTpiC]: acsTpiManagement,
    },
    (_, defaultManagement) => defaultManagement,
  ),

  toBeneficiaryMessageInfos,

  /** The situation that a reserved number stands for. An ordinary mutual shows its number, unless only reserved ones count. */
  toName(number: AnyNumber, isReservedOnly = false): string {
    // The lookup gives null for a number that is not reserved, which is what lets ?? go on to the
    // ordinary case. So 12345678 becomes "Mutuelle n° 12345678", or an empty text when only
    // reserved numbers count.
    return reservedName(number) ?? (number && !isReservedOnly ? `Mutuelle n° ${number}` : "");
  },

  // Folds the second AME number into the first: "75500025" becomes "75500017". The comparison is
  // exact, so "0075500025" comes back unchanged, as do null and ordinary numbers.
  toStandardMutnum: <N extends AnyNumber>(number: N): N | typeof Ame => (number === AmeBFromADRi ? Ame : number),
};

/**
 * Standing below its user is fine, since toName reads this constant when it is called, after the
 * module has loaded.
 */
const reservedName = chooseBy<string, string | null>(
  enumName,
  {
    [CmuOperatedByAmo]: "CMU-C gérée par l'AMO",
    [CmuOperatedByAmc]: "CMU-C gérée par l'AMC",
    [CmuOutgoing]: "Sortant CMU-C",
    [Ame]: "AME (Aide Médicale d'Etat)",
    [AmeBFromADRi]: "AME (Aide Médicale d'Etat)",
    ...acsTpiLabels(reservedMutnums),
  },
  null,
);
