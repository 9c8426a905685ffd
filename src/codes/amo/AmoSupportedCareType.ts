/*
 * Converts between the engine's single care type and the separate answers on the care-type screen:
 * risk, specificity of the disease and relation to the long-term illness. One table leads from a
 * care type to the stored risk and the answers; two nested choices lead back, first by risk, then
 * by specificity for diseases. The way back loses details: an accident of private life becomes a
 * plain disease care type, so its flag must be kept apart and handed in again.
 */
import { chooseBy } from "../../foundation/enums/chooseBy.js";
import { isOneOf } from "../../foundation/enums/isOneOf.js";
import { EditingAldQuestionResponse } from "./EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "./EditingDiseaseSpecificity.js";
import { EditingRiskType } from "./EditingRiskType.js";
import { RiskType } from "./RiskType.js";

/**
 * How the mandatory insurer covers the care of a prescription. It sums up the risk and the particularities of a
 * disease, and never leaves the engine.
 */
export enum AmoSupportedCareType {
  None = 0,
  /** All acts relate to the long-term illness (ALD). */
  AllAld = 1,
  /** Some acts relate to the long-term illness. */
  AnyAld = 2,
  /** Care that is exempted for itself. */
  Particular = 3,
  Prevention = 4,
  WorkAccident = 5,
  Maternity = 6,
  FreeCare = 7,
  CmuC = 8,
  AmeB = 9,
  AmeC = 10,
  Other = 11,
}

const { None, AllAld, AnyAld, Particular, Prevention, WorkAccident, Maternity, FreeCare } = AmoSupportedCareType;
const { CmuC, AmeB, AmeC, Other } = AmoSupportedCareType;
const enumName = "svEnums.AmoSupportedCareType";

type CareType = AmoSupportedCareType | null | undefined;

/** The risk as it is stored, and the two answers on the care-type screen. */
type Answers = readonly [RiskType, EditingRiskType, EditingDiseaseSpecificity | null];

/**
 * Diseases share one stored risk and differ by specificity alone; isMaladie relies on this.
 */
const disease = (specificity: EditingDiseaseSpecificity): Answers => [
  RiskType.Disease,
  EditingRiskType.Disease,
  specificity,
];

/**
 * The third answer is null where the risk is no disease and the specificity doesn't apply. The
 * Record type demands a row for each care type, so a new one won't compile without its answers.
 */
const answers: Readonly<Record<AmoSupportedCareType, Answers>> = {
  [None]: [RiskType.None, EditingRiskType.None, EditingDiseaseSpecificity.None],
  [AllAld]: disease(EditingDiseaseSpecificity.AllAld),
  // The question on the long-term illness tells the two apart.
  [AnyAld]: disease(EditingDiseaseSpecificity.Other),
  [Other]: disease(EditingDiseaseSpecificity.Other),
  [Particular]: disease(EditingDiseaseSpecificity.Particular),
  [Prevention]: disease(EditingDiseaseSpecificity.Prevention),
  [CmuC]: disease(EditingDiseaseSpecificity.CmuC),
  [AmeB]: disease(EditingDiseaseSpecificity.AmeB),
  [AmeC]: disease(EditingDiseaseSpecificity.AmeC),
  [WorkAccident]: [RiskType.WorkAccident, EditingRiskType.WorkAccident, null],
  [Maternity]: [RiskType.Maternity, EditingRiskType.Maternity, null],
  [FreeCare]: [RiskType.FreeCare, EditingRiskType.FreeCare, null],
};

const answersOf = chooseBy<AmoSupportedCareType, Answers>(enumName, answers);
/**
 * The same table with a fallback, so that a missing care type still gives a stored risk. answersOf
 * has none, which is why its callers test for null first.
 */
const answersOrNone = chooseBy<AmoSupportedCareType, Answers>(enumName, answers, answers[None]);

type Specificity = EditingDiseaseSpecificity | null | undefined;
type AldAnswer = EditingAldQuestionResponse | null | undefined;

const careTypeOfDisease = chooseBy<EditingDiseaseSpecificity, AmoSupportedCareType, [ald: AldAnswer]>(
  "svEnums.EditingDiseaseSpecificity",
  {
    [EditingDiseaseSpecificity.None]: None,
    // Other with AnyAldCare gives AnyAld; with another answer, or none, it stays Other.
    [EditingDiseaseSpecificity.Other]: (ald) => (ald === EditingAldQuestionResponse.AnyAldCare ? AnyAld : Other),
    [EditingDiseaseSpecificity.AllAld]: AllAld,
    [EditingDiseaseSpecificity.AnyAld]: AnyAld,
    [EditingDiseaseSpecificity.Particular]: Particular,
    [EditingDiseaseSpecificity.Prevention]: Prevention,
    [EditingDiseaseSpecificity.CmuC]: CmuC,
    [EditingDiseaseSpecificity.AmeB]: AmeB,
    [EditingDiseaseSpecificity.AmeC]: AmeC,
  },
);

/**
 * A specificity not yet given makes the care type null, which differs from the care type None that
 * a specificity of None gives.
 */
const ofDisease = (specificity: Specificity, ald: AldAnswer) =>
  specificity == null ? null : careTypeOfDisease(specificity, ald);

/**
 * Only the two disease risks look at the specificity and the answer on the long-term illness; the
 * others settle the care type alone.
 */
const careTypeOf = chooseBy<EditingRiskType, AmoSupportedCareType | null, [specificity: Specificity, ald: AldAnswer]>(
  "svEnums.EditingRiskType",
  {
    [EditingRiskType.None]: None,
    [EditingRiskType.Disease]: ofDisease,
    [EditingRiskType.PrivacyAccident]: ofDisease,
    [EditingRiskType.Maternity]: Maternity,
    [EditingRiskType.WorkAccident]: WorkAccident,
    [EditingRiskType.FreeCare]: FreeCare,
  },
);

/** An answer that is missing gives null. */
export const AmoSupportedCareTypeHelper = {
  // A missing care type gives RiskType.None, never null, unlike the other conversions here.
  toRiskType: (careType: CareType): RiskType => answersOrNone(careType)[0],

  isMaladie: (careType: CareType): boolean => careType != null && answersOf(careType)[0] === RiskType.Disease,

  /** An ordinary disease, under the name that the complementary gives it. */
  followsComplementary: isOneOf(CmuC, AmeB, AmeC, Other),

  // PrivacyAccident, Other and AnyAldCare give AnyAld. On the way back AnyAld gives the
  // specificity Other, and the risk PrivacyAccident only if the flag is set.
  toAmoSupportedCareType: (
    risk: EditingRiskType | null | undefined,
    specificity: Specificity,
    ald?: AldAnswer,
  ): AmoSupportedCareType | null => (risk == null ? null : careTypeOf(risk, specificity, ald)),

  toEditingRiskType(careType: CareType, isPrivacyAccident?: boolean | null): EditingRiskType | null {
    if (careType == null) return null;
    const [, risk] = answersOf(careType);
    // The flag refines a disease only: WorkAccident stays WorkAccident even when it is set.
    return isPrivacyAccident && risk === EditingRiskType.Disease ? EditingRiskType.PrivacyAccident : risk;
  },

  // Null has two meanings: no care type yet, or a risk such as Maternity that has no specificity.
  toEditingDiseaseSpecificity: (careType: CareType): EditingDiseaseSpecificity | null =>
    careType == null ? null : answersOf(careType)[2],
};
