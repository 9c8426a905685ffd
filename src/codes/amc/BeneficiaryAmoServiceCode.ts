/*
 * Words the service that a mandatory insurer grants a beneficiary, sorts it into CMU-C and ACS
 * families, and converts it to the matching CMU or AME type. It also builds the sentence that
 * tells the user which service applies and where that was read. That sentence joins an opening
 * chosen by the source with the service's own text, so the two tables have to fit together
 * grammatically.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { getValues } from "../../foundation/enums/Enum.js";
import { toChoices } from "../../foundation/enums/enumHelper.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { firstCharUp } from "../../foundation/texts/casing.js";
import { twoDigits } from "../../foundation/texts/padding.js";
import { globals } from "../../shared.js";
import { AcsTpiLabel } from "./AcsTpiLabel.js";
import { acsTpiLabels } from "./acsTpiLabels.js";
import { CmuOrAmeType } from "./CmuOrAmeType.js";
import { RightsSupportType } from "./RightsSupportType.js";

/** The service by which the mandatory insurer marks a beneficiary: the two-digit code of SESAM-Vitale. */
export enum BeneficiaryAmoServiceCode {
  /**
   * The numbers are the codes themselves and dataSource shows them with two digits, 1 as "01", so
   * they can't be renumbered.
   */
  None = 0,
  CmuOperatedByAmo = 1,
  CmuDelegatedByAmoToAmc = 2,
  CmuOperatedByAmc = 3,
  CmuOutgoing = 10,
  /**
   * Belongs to isAcs but not to isAcsTpi, and has no entry in toCmuOrAmeType, which gives it
   * CmuOrAmeType.None.
   */
  AcsSocialAmo = 11,
  AcsTpiA = 12,
  AcsTpiB = 13,
  AcsTpiC = 14,
}

const { None, CmuOperatedByAmo, CmuDelegatedByAmoToAmc, CmuOperatedByAmc } = BeneficiaryAmoServiceCode;
const { CmuOutgoing, AcsSocialAmo, AcsTpiA, AcsTpiB, AcsTpiC } = BeneficiaryAmoServiceCode;
const enumName = "svEnums.BeneficiaryAmoServiceCode";

type Code = BeneficiaryAmoServiceCode | null | undefined;
type Source = RightsSupportType | null | undefined;

const toText = chooseBy<BeneficiaryAmoServiceCode, string>(enumName, {
  [None]: "Pas de service AMO Bénéficiaire",
  [CmuOperatedByAmo]: "CMU-C gérée par une AMO",
  [CmuDelegatedByAmoToAmc]: "CMU-C gérée par une AMC en convention de gestion ou en délégation de gestion",
  [CmuOperatedByAmc]: "CMU-C gérée par une AMC",
  [CmuOutgoing]: "« Sortant de CMU-C »",
  [AcsSocialAmo]: "« ACS TP Social AMO »",
  [AcsTpiA]: `« ${AcsTpiLabel.AcsTpiA} »`,
  [AcsTpiB]: `« ${AcsTpiLabel.AcsTpiB} »`,
  [AcsTpiC]: `« ${AcsTpiLabel.AcsTpiC} »`,
});

/**
 * Also picks the article in the beneficiary message: these three texts start with "CMU-C" and
 * follow "d'une", the others follow "du dispositif".
 */
const isCmuC = isOneOf(CmuOperatedByAmo, CmuDelegatedByAmoToAmc, CmuOperatedByAmc);

/**
 * Whole sentences without markup, unlike the openings in sourceOf. The last argument serves a
 * source that has no entry.
 */
const noServiceMessage = chooseBy<RightsSupportType, string>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: "La carte Vitale ne comporte pas de service AMO bénéficiaire",
    // A function, so that the service's name is read from the settings when the message is asked
    // for and not while the module loads.
    [RightsSupportType.VitaleADRi]: () =>
      `Les données ${globals.KelmConfig.adriServiceNameWithPreposition} ne comporte pas de service AMO bénéficiaire`,
    [RightsSupportType.PatientFile]: "La fiche du Patient ne comporte pas de service AMO bénéficiaire",
  },
  "Le patient n'est pas bénéficiaire d'un service AMO",
);

/**
 * Each opening ends with a subject and a space, because "est bénéficiaire" is appended directly. A
 * new entry has to do the same.
 */
const sourceOf = chooseBy<RightsSupportType, string>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: "<strong>La carte Vitale</strong> du patient indique qu'il ",
    // The configured name comes with its article and starts the sentence here, hence the capital.
    [RightsSupportType.VitaleADRi]: () =>
      `<strong>${firstCharUp(globals.KelmConfig.adriServiceNameWithArticle)}</strong> indique que le patient `,
    [RightsSupportType.PatientFile]:
      "<strong>La fiche du Patient</strong> contient des données d'une complémentaire indiquant qu'il ",
  },
  "Le patient ",
);

export const BeneficiaryAmoServiceCodeHelper = {
  toText,

  toAcsTpiLabel: chooseBy<BeneficiaryAmoServiceCode, AcsTpiLabel>(enumName, acsTpiLabels(BeneficiaryAmoServiceCode)),

  /** Keeps the social ACS among the choices, which the approval tests require. */
  dataSource: () => toChoices(getValues(BeneficiaryAmoServiceCode), (code) => `${twoDigits(code)} - ${toText(code)}`),

  isCmuC,
  isCmuOutgoing: isOneOf(CmuOutgoing),
  isAcs: isOneOf(AcsSocialAmo, AcsTpiA, AcsTpiB, AcsTpiC),
  isAcsTpi: isOneOf(AcsTpiA, AcsTpiB, AcsTpiC),

  toCmuOrAmeType: chooseBy<BeneficiaryAmoServiceCode, CmuOrAmeType>(
    enumName,
    {
      [CmuOperatedByAmo]: CmuOrAmeType.CmuC,
      [CmuDelegatedByAmoToAmc]: CmuOrAmeType.CmuC,
      [CmuOperatedByAmc]: CmuOrAmeType.CmuC,
      [CmuOutgoing]: CmuOrAmeType.CmuOutgoing,
      [AcsTpiA]: CmuOrAmeType.AcsTpiA,
      [AcsTpiB]: CmuOrAmeType.AcsTpiB,
      [AcsTpiC]: CmuOrAmeType.AcsTpiC,
    },
    CmuOrAmeType.None,
  ),

  /** Which service the beneficiary has and who says so, as rich text. The caller ends the sentence. */
  toBeneficiaryMessageInfos(code: Code, source?: Source): string {
    // No service has a sentence of its own, as the pattern below can only state that there is one.
    if (code === None) return noServiceMessage(source);
    // Without a source, AcsSocialAmo gives "Le patient est bénéficiaire du dispositif « ACS TP
    // Social AMO »", with the service in bold. From the Vitale card, CmuOperatedByAmc gives "La
    // carte Vitale du patient indique qu'il est bénéficiaire d'une CMU-C gérée par une AMC". The
    // result holds tags, so it has to be shown as HTML.
    return `${sourceOf(source)}est bénéficiaire ${isCmuC(code) ? "d'une" : "du dispositif"} <strong>${toText(code)}</strong>`;
  },
};
