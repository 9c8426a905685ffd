/*
 * Checks the conversions between the stored care type, the insured risk and the answers that a
 * user gives on the screen, then the nature codes and the third paying modes. The care type tests
 * go both ways: one table fixes what each care type turns into, and a second test feeds those
 * answers back and expects the same care type. Other tests pin down which conversions tolerate
 * null or an unknown value and which throw, with the enum's name in the error.
 */
import { describe, expect, test } from "vitest";
import { getName, getValue, getValues } from "../../foundation/enums/Enum.js";
import { emptyDate } from "../../foundation/objects/Values.js";
import { ThirdPayingMode, ThirdPayingModeHelper } from "../invoices/ThirdPayingMode.js";
import { AmoSupportedCareType, AmoSupportedCareTypeHelper } from "./AmoSupportedCareType.js";
import { EditingAldQuestionResponse } from "./EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "./EditingDiseaseSpecificity.js";
import { EditingRiskType } from "./EditingRiskType.js";
import { RiskType, RiskTypeHelper } from "./RiskType.js";

/**
 * Lets the tables state names instead of numbers. Null has to be kept apart, as it means that the
 * screen has no such answer.
 */
const nameOrNull = (enumType: object, value: unknown) => (value === null ? null : getName(enumType, value));

describe("the care type", () => {
  const { toRiskType, isMaladie, toEditingRiskType, toEditingDiseaseSpecificity, toAmoSupportedCareType } =
    AmoSupportedCareTypeHelper;

  test.each([
    // Care type, stored risk, and the answers on the screen: the risk, and what is particular about a disease.
    ["None", "None", "None", "None"],
    ["AllAld", "Disease", "Disease", "AllAld"],
    ["AnyAld", "Disease", "Disease", "Other"],
    ["Particular", "Disease", "Disease", "Particular"],
    ["Prevention", "Disease", "Disease", "Prevention"],
    ["WorkAccident", "WorkAccident", "WorkAccident", null],
    ["Maternity", "Maternity", "Maternity", null],
    ["FreeCare", "FreeCare", "FreeCare", null],
    ["CmuC", "Disease", "Disease", "CmuC"],
    ["AmeB", "Disease", "Disease", "AmeB"],
    ["AmeC", "Disease", "Disease", "AmeC"],
    ["Other", "Disease", "Disease", "Other"],
  ])("%s", (name, risk, editingRisk, specificity) => {
    const careType = getValue(AmoSupportedCareType, name) as AmoSupportedCareType;
    // In this table the risk Disease decides three things together: `isMaladie`, whether an
    // accident flag counts, and whether there is a specificity other than None.
    const isDisease = risk === "Disease";
    expect(RiskType[toRiskType(careType)]).toBe(risk);
    expect(isMaladie(careType)).toBe(isDisease);
    expect(nameOrNull(EditingRiskType, toEditingRiskType(careType, false))).toBe(editingRisk);
    // The accident flag changes the answer for a disease only; a maternity, for example, stays a
    // maternity.
    expect(nameOrNull(EditingRiskType, toEditingRiskType(careType, true))).toBe(
      isDisease ? "PrivacyAccident" : editingRisk,
    );
    expect(nameOrNull(EditingDiseaseSpecificity, toEditingDiseaseSpecificity(careType))).toBe(specificity);
  });

  test.each(getValues(AmoSupportedCareType))("%d comes back from the answers on the screen", (careType) => {
    const { AnyAldCare, NoAldCare } = EditingAldQuestionResponse;
    // AnyAld and Other both have the specificity Other on the screen, so only the answer to the
    // ALD question tells them apart on the way back.
    const ald = careType === AmoSupportedCareType.AnyAld ? AnyAldCare : NoAldCare;
    // An accident of private life leads back to the same care type as a disease, so the flag
    // itself is not kept in the care type.
    for (const isPrivacyAccident of [false, true]) {
      const risk = toEditingRiskType(careType, isPrivacyAccident);
      expect(toAmoSupportedCareType(risk, toEditingDiseaseSpecificity(careType), ald)).toBe(careType);
    }
  });

  test("waits for the answers that it needs, and refuses others", () => {
    const { Disease, Maternity } = EditingRiskType;
    expect(toAmoSupportedCareType(null, EditingDiseaseSpecificity.Other)).toBeNull();
    // A disease without its specificity stays undecided, even though the ALD question is answered.
    expect(toAmoSupportedCareType(Disease, null, EditingAldQuestionResponse.AnyAldCare)).toBeNull();
    // The specificity AnyAld is enough by itself, without the ALD answer that Other would need.
    expect(toAmoSupportedCareType(Disease, EditingDiseaseSpecificity.AnyAld)).toBe(AmoSupportedCareType.AnyAld);
    // For a maternity the specificity isn't looked at, so even an invalid one passes; the next
    // line shows that a disease refuses it.
    expect(toAmoSupportedCareType(Maternity, 99 as EditingDiseaseSpecificity)).toBe(AmoSupportedCareType.Maternity);
    expect(() => toAmoSupportedCareType(Disease, 99 as EditingDiseaseSpecificity)).toThrow("EditingDiseaseSpecificity");
    expect(() => toAmoSupportedCareType(99 as EditingRiskType, null)).toThrow("svEnums.EditingRiskType");
  });

  test("without a value or with an unknown one", () => {
    const unknown = 12 as AmoSupportedCareType;
    // `toRiskType` is the lenient one: null and an unknown care type both give None. The three
    // other conversions accept null but throw on the unknown value.
    expect([null, unknown].map(toRiskType)).toEqual([RiskType.None, RiskType.None]);
    expect([isMaladie(null), toEditingRiskType(null), toEditingDiseaseSpecificity(null)]).toEqual([false, null, null]);
    for (const convert of [isMaladie, toEditingRiskType, toEditingDiseaseSpecificity]) {
      expect(() => convert(unknown)).toThrow("svEnums.AmoSupportedCareType");
    }
  });
});

describe("the risk", () => {
  // A blank nature counts as a disease, and the local regime's code ML gives the same risk as the
  // ordinary one, so the regime is lost in this direction.
  test.each([
    [null, RiskType.Disease],
    ["   ", RiskType.Disease],
    ["ML", RiskType.Disease],
    ["MT", RiskType.Maternity],
    ["AT", RiskType.WorkAccident],
  ])("of the nature %j that a card reader gives", (code, risk) => {
    expect(RiskTypeHelper.fromNatureCode(code)).toBe(risk);
  });

  test.each([RiskType.FreeCare, RiskType.Prevention])("%d comes from no card reader", (risk) => {
    // Both risks have a nature code to write, but `fromNatureCode` has no entry for it: the
    // conversion works in one direction only.
    expect(() => RiskTypeHelper.fromNatureCode(RiskTypeHelper.toNatureCode(risk, false))).toThrow("svEnums.NatureCode");
    expect(() => RiskTypeHelper.fromNatureCode("SG")).toThrow("svEnums.NatureCode");
  });

  test("shows the local regime only for a disease", () => {
    const { toText, toNatureCode } = RiskTypeHelper;
    const { Disease, Maternity } = RiskType;
    // The flag is ignored for a maternity, whose text is the same under both regimes.
    expect([toText(Disease, true), toText(Maternity, true), toText(null)]).toEqual([
      "Maladie Régime Local",
      "Maternité",
      null,
    ]);
    expect(toNatureCode(Disease, true)).not.toBe(toNatureCode(Disease, false));
    // Neither null nor None has an entry, so both end at the default, NatureCode.None.
    expect(toNatureCode(null, false)).toBe(toNatureCode(RiskType.None, true));
  });

  test("is an accident of private life as soon as there is a date", () => {
    const { toEditingRiskType } = RiskTypeHelper;
    // The empty date is still a Date object and therefore truthy, which is all that the conversion
    // tests.
    expect(toEditingRiskType(RiskType.Disease, emptyDate())).toBe(EditingRiskType.PrivacyAccident);
    expect(toEditingRiskType(RiskType.Disease, null)).toBe(EditingRiskType.Disease);
    expect(toEditingRiskType(RiskType.FreeCare, emptyDate())).toBe(EditingRiskType.FreeCare);
    // Prevention has no counterpart among the risks on the screen, and no default stands in for
    // it.
    expect(() => toEditingRiskType(RiskType.Prevention)).toThrow("svEnums.RiskType");
  });
});

// Without a mandatory answer the mode is None whatever the complementary one says, while a null
// complementary answer counts as no.
test.each([
  [null, true, "None", "AMC"],
  [true, true, "AmoAndAmc", "AMO+AMC"],
  [true, false, "Amo", "AMO"],
  [true, null, "Amo", "AMO"],
  [false, true, "Amc", "AMC"],
  [false, false, "NoThirdPaying", "HTP"],
  [false, null, "NoThirdPaying", "HTP"],
])("third paying: mandatory %s, complementary %s", (isAmo, isAmc, name, text) => {
  const { determineMode, toText, isAmoAtLeast, isAmcAtLeast } = ThirdPayingModeHelper;
  const mode = determineMode(isAmo, isAmc);
  expect(ThirdPayingMode[mode]).toBe(name);
  // The text is made from the two answers and not from the mode: in the first row the mode is
  // None, yet the text is "AMC".
  expect(toText(isAmo, isAmc)).toBe(text);
  // The first row is left out because its mode None no longer tells that the complementary part
  // was true.
  if (isAmo !== null) expect([isAmoAtLeast(mode), isAmcAtLeast(mode)]).toEqual([isAmo, isAmc ?? false]);
});
