import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { comboBoxDefaultEmptyValueText } from "../../foundation/objects/Values.js";
import { ValueTextTuple } from "../../foundation/objects/ValueTextTuple.js";
import { globals } from "../../shared.js";
import { AcsTpiLabel } from "./AcsTpiLabel.js";
import { AmcManagementType } from "./AmcManagementType.js";
import { AmcSupportContentType } from "./AmcSupportContentType.js";
import { acsTpiLabels } from "./acsTpiLabels.js";
import { eAcsTpiFlowType } from "./eAcsTpiFlowType.js";
import { RightsSupportType } from "./RightsSupportType.js";

/** The public scheme that a beneficiary's complementary stands for. */
export enum CmuOrAmeType {
  /** Not determined yet. */
  Unknown = 0,
  /** An ordinary complementary. */
  None = 1,
  CmuOutgoing = 2,
  CmuC = 3,
  /** Basic AME: covers the mandatory and the complementary part. */
  AmeB = 4,
  /** Complementary AME: covers the complementary part. */
  AmeC = 5,
  AcsTpiA = 6,
  AcsTpiB = 7,
  AcsTpiC = 8,
}

const { Unknown, None, CmuOutgoing, CmuC, AmeB, AmeC, AcsTpiA, AcsTpiB, AcsTpiC } = CmuOrAmeType;
const enumName = "svEnums.CmuOrAmeType";

type Management = AmcManagementType | null | undefined;

/** The choices of the forms, after the empty one. The approval tests require the word "contrat" in the last three. */
const choices: readonly (readonly [type: CmuOrAmeType, onPages: string, onPhones: string])[] = [
  [None, "Non, le patient ne bénéficie NI d'une CMU-C, NI d'une AME", "Non, NI CMU-C, NI AME"],
  [CmuOutgoing, "Non, le patient est Sortant d'une CMU-C", "Non, Sortant de CMU-C"],
  [CmuC, "Oui, le patient bénéficie d'une CMU-C", "Oui, CMU-C"],
  [AmeB, "Oui, le patient bénéficie d'une AME (AMO+AMC)", "Oui, AME"],
  [AmeC, "Oui, le patient bénéficie d'une AME Complémentaire (AMC)", "Oui, AME Complémentaire"],
  [AcsTpiA, `Oui, le patient bénéficie du ${AcsTpiLabel.AcsTpiA}`, `Oui, ${AcsTpiLabel.AcsTpiA}`],
  [AcsTpiB, `Oui, le patient bénéficie du ${AcsTpiLabel.AcsTpiB}`, `Oui, ${AcsTpiLabel.AcsTpiB}`],
  [AcsTpiC, `Oui, le patient bénéficie du ${AcsTpiLabel.AcsTpiC}`, `Oui, ${AcsTpiLabel.AcsTpiC}`],
];

const schemeOf = chooseBy<CmuOrAmeType, string>(
  enumName,
  {
    [CmuOutgoing]: "est bénéficiaire du dispositif « <strong>CMU Sortant</strong> »",
    [CmuC]: "est bénéficiaire d'une <strong>CMU-C</strong>",
    [AmeB]: "est bénéficiaire de l'<strong>AME</strong>",
    [AmeC]: "est bénéficiaire de l'<strong>AME Complémentaire</strong>",
    [AcsTpiA]: `est bénéficiaire du dispositif « <strong>${AcsTpiLabel.AcsTpiA}</strong> »`,
    [AcsTpiB]: `est bénéficiaire du dispositif « <strong>${AcsTpiLabel.AcsTpiB}</strong> »`,
    [AcsTpiC]: `est bénéficiaire du dispositif « <strong>${AcsTpiLabel.AcsTpiC}</strong> »`,
  },
  "",
);

/** Where a message has the scheme from. */
const sourceOf = chooseBy<RightsSupportType, string>(
  "svEnums.RightsSupportType",
  {
    [RightsSupportType.VitaleCard]: "La carte Vitale du patient indique qu'il ",
    [RightsSupportType.PatientFile]: "La complémentaire enregistrée en fiche du Patient indique qu'il ",
    [RightsSupportType.OrganizationCertificate]: "L'attestation présentée par le Patient indique qu'il ",
  },
  "Le patient ",
);

const isAme = isOneOf(AmeB, AmeC);
const isAcsTpi = isOneOf(AcsTpiA, AcsTpiB, AcsTpiC);

export const CmuOrAmeTypeHelper = {
  /** The end of a sentence about the patient; only for the CMU and the AME. */
  toText: chooseBy<CmuOrAmeType, string>(
    enumName,
    {
      [None]: "ne bénéficie pas de la CMU ou d'une AME",
      [CmuOutgoing]: "est sortant CMU-C",
      [CmuC]: "bénéficie de la CMU-C",
      [AmeB]: "bénéficie d'une prise en charge par l'AME",
      [AmeC]: "bénéficie d'une AME complémentaire",
    },
    "bénéficie d'un type de CMU ou d'AME non défini",
  ),

  toLabel: chooseBy<CmuOrAmeType, string>(
    enumName,
    {
      [None]: "",
      [CmuOutgoing]: "Sortant CMU-C",
      [CmuC]: "CMU complémentaire",
      [AmeB]: "AME",
      [AmeC]: "AME complémentaire",
      ...acsTpiLabels(CmuOrAmeType),
    },
    "bénéficie d'un type de CMU, d'AME ou de TPi ACS non défini",
  ),

  toAcsTpiLabel: chooseBy<CmuOrAmeType, AcsTpiLabel>(enumName, acsTpiLabels(CmuOrAmeType)),

  /** An AME is only managed inside the FSE; the other managements offer no scheme at all. */
  dataSource(management?: Management): ValueTextTuple<CmuOrAmeType>[] {
    const isSingle = management === AmcManagementType.Single;
    const isOffered = (type: CmuOrAmeType) => isSingle || (management === AmcManagementType.Separate && !isAme(type));
    return [
      new ValueTextTuple(Unknown, comboBoxDefaultEmptyValueText()),
      ...choices
        .filter(([type]) => isOffered(type))
        .map(([type, onPages, onPhones]) => new ValueTextTuple(type, globals.KelmConfig.isInHtml ? onPages : onPhones)),
    ];
  },

  isNoneOrUnknown: isOneOf(None, Unknown),
  isCmuC: isOneOf(CmuC),
  isCmuOutgoing: isOneOf(CmuOutgoing),
  isAme,
  isAmeB: isOneOf(AmeB),
  isAmeC: isOneOf(AmeC),
  isAcsTpiA: isOneOf(AcsTpiA),
  isAcsTpiB: isOneOf(AcsTpiB),
  isAcsTpiC: isOneOf(AcsTpiC),
  isAcsTpi,
  /** Stands for a complementary insurance. */
  isMutual: isOneOf(CmuC, AmeB, AmeC, AcsTpiA, AcsTpiB, AcsTpiC),

  toAmcSupportContentType: chooseBy<
    CmuOrAmeType,
    AmcSupportContentType,
    [defaultType: AmcSupportContentType, management?: Management]
  >(
    enumName,
    {
      [CmuOutgoing]: AmcSupportContentType.CmuOutgoing,
      [CmuC]: (defaultType, management) => {
        if (management === AmcManagementType.Single) return AmcSupportContentType.CmuOperatedByAmo;
        if (management !== AmcManagementType.Separate) return defaultType;
        return AmcSupportContentType.CmuOperatedByAmcInSeparateManagement;
      },
      [AmeB]: AmcSupportContentType.AmeB,
      [AmeC]: AmcSupportContentType.AmeC,
      [AcsTpiA]: AmcSupportContentType.AcsTpiA,
      [AcsTpiB]: AmcSupportContentType.AcsTpiB,
      [AcsTpiC]: AmcSupportContentType.AcsTpiC,
    },
    (defaultType) => defaultType,
  ),

  /** An ACS TPi support without any number needs an attestation, unless the mandatory insurer pays for both. */
  toAmcManagementType(
    type: CmuOrAmeType | null | undefined,
    mutnum: string | null | undefined,
    amcCode: string | null | undefined,
    desiredFlow: eAcsTpiFlowType | null | undefined,
    defaultManagement: AmcManagementType,
  ): AmcManagementType {
    if (isAme(type)) return AmcManagementType.Single;
    const isAttestationRequired =
      isAcsTpi(type) && desiredFlow !== eAcsTpiFlowType.AmoCoordinatedPayment && !mutnum && !amcCode;
    return isAttestationRequired ? AmcManagementType.AttestationRequired : defaultManagement;
  },

  /** Which scheme the patient benefits from and who says so, as rich text. The caller ends the sentence. */
  toBeneficiaryMessageInfos(type: CmuOrAmeType | null | undefined, source?: RightsSupportType | null): string {
    const scheme = schemeOf(type);
    return scheme && sourceOf(source) + scheme;
  },
};
