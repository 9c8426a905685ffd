/*
 * Checks how AMC formulas are stored, priced, described and exported. Parameters are written in
 * their packed text form, so most cases go through the reader of AmcFormulaParam before reaching
 * the code under test. Pricing cases then run calculateAmcAmount from the parameter values to the
 * final rounding, while the text and group cases read the same formula objects. The visibility
 * setting in globals is the one state shared between tests, and the test that changes it puts it
 * back.
 */
import { describe, expect, onTestFinished, test } from "vitest";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { globals } from "../../../shared.js";
import { AmcFormula } from "./AmcFormula.js";
import { AmcFormulaParam } from "./AmcFormulaParam.js";
import { AmcSupportFormula } from "./AmcSupportFormula.js";

/**
 * Builds the packed form with no tops and a default of 0, so 12.5 becomes "3=1250/P:?0". The
 * reader uses parseInt, so choose values whose product by 100 is exact: 1.15 * 100 falls just
 * below 115 and would be read as 1.14.
 */
const percent = (code: number, value: number) => `${code}=${value * 100}/P:?0`;
const amount = (code: number, value: number) => `${code}=${value * 100}/M:?0`;
const plafond = (value: number) => amount(1, value);
const fullTR = percent(3, 100);

/**
 * The fields are assigned last and override the expression or parameters.
 */
const formula = (Expression: string, params: string[] = [], fields: Partial<AmcFormula> = {}) =>
  Object.assign(new AmcFormula(), { Expression, AmcFormulaParams: params.map((p) => new AmcFormulaParam(p)) }, fields);

describe("a stored parameter", () => {
  test.each([
    ["3=10000/P:OF?10000", "3=10000/P:OF?10000", true, true],
    ["1=115/M:ON?0", "1=115/M:ON?0", true, false],
    ["1=115/M:NF?0", "1=115/M:NF?0", false, true],
    ["3=10000/P:OF", "3=10000/P:?0", true, true],
    ["3=10000/P:N", "3=10000/P:N?0", false, false],
    ["3=10000/P:O", "3=10000/P:O?0", true, false],
    ["3=10000/P:F", "3=10000/P:F?0", true, true],
  ])("%s is written back as %s", (text, written, isShown, isEditable) => {
    const param = new AmcFormulaParam(text);
    expect([param.getPropertiesString(), param.topVisible(), param.topEdit()]).toEqual([written, isShown, isEditable]);
  });

  // Each text breaks one split or one number: a missing or repeated separator, separators in the
  // wrong order, a value that is not a number, an empty default after "?".
  test.each(["3=10000/P", "3/10000=P:OF?0", "3=1=1/P:?0", "3=NaN/P:?0", "3=100/P:?", ""])("%j is malformed", (text) => {
    expect(() => new AmcFormulaParam(text)).toThrow("pour initialiser AmcFormulaParam est incorrect.");
  });

  // Reading accepts any tops placed before a "?"; their length is checked only when a top is asked
  // for.
  test("has at most two tops", () => {
    expect(() => new AmcFormulaParam("3=1/P:OFF?0").topEdit()).toThrow("La valeur OFF du top STS n'est pas supportée");
  });
});

test("a formula of the server's table starts from its default values, and survives being packed", () => {
  const AmcFormulaParams = [
    { Code: 1, ValueType: "M", DefaultValue: 1.15 },
    { Code: 3, ValueType: "P", DefaultValue: 100 },
  ];
  // The parameters carry no val: building the formula copies DefaultValue into it, hence 115 on
  // both sides of the packed text.
  const received = { Code: "024", Text: "Plafonnée", Expression: "Min(Plafond, %TR)", AmcFormulaParams };
  const packed = buildWithProperties(received, AmcFormula).toAmcSupportFormula();
  expect(packed).toMatchObject({ FormulaLabel: "Plafonnée", FormulaParamValues: "1=115/M:?115;3=10000/P:?10000" });
  expect(packed.toAmcFormula()).toMatchObject(received);
  expect(packed.toAmcFormula().getParamCountText()).toBe("2");
});

test("the count of a packed formula decides on its parameters", () => {
  const unpack = (FormulaParamCount: number) =>
    buildWithProperties({ FormulaParamCount, FormulaParamValues: fullTR }, AmcSupportFormula).toAmcFormula();
  // A count of 0 gives no parameters even though the text holds one.
  expect([unpack(0).AmcFormulaParams, unpack(0).getParamCountText()]).toEqual([[], ""]);
  expect(() => unpack(2)).toThrow("Le nombre de paramètres indiqué");
});

// With this act TM is 10 - 6 = 4, and no result can exceed the 30 - 6 = 24 left by the mandatory
// part.
describe("the complementary part", () => {
  const priced = (expression: string, params: string[]) =>
    formula(expression, params).calculateAmcAmount(
      { conventionalPrice: 11, ReimbursableBasis: 10, TotalAmo: 6, TotalAmount: 30 },
      3864,
    );

  // A zero amount is dropped only when it follows a comma and one space and stands alone:
  // "Min(%TR, Plafond)" becomes "Min(%TR)" and gives 10, but without the space the 0 stays and
  // wins. Percentages are rounded to whole points first, so 12.5 counts as 13 and gives 1.3.
  // Division runs from left to right, 8/4/2 being 1. A negative result becomes 0, and 100% of DR,
  // 30, is cut to 24.
  test.each<[string, string[], number]>([
    ["Min(Plafond, %TR + Forfait)", [plafond(12), fullTR, amount(7, 5)], 12],
    ["Min(Plafond, %TR + Forfait)", [plafond(12), fullTR, amount(7, 0)], 10],
    ["Min(%TR, Plafond)", [fullTR, plafond(0)], 10],
    ["Min(%TR,Plafond)", [fullTR, plafond(0)], 0],
    ["Min(Plafond, %TR)", [fullTR, plafond(0)], 0],
    ["Min(%TR, Forfait MTM)", [fullTR, amount(13, 0)], 10],
    ["Min(Plafond, Min(%TR, Forfait)) + Min(1)", [plafond(12), fullTR, amount(7, 5)], 6],
    ["%TM", [percent(6, 30)], 1.2],
    ["%TR", [percent(3, 12.5)], 1.3],
    ["%PMSS/10", [percent(5, 1)], 3.86],
    ["DR - TC - MRO - 2*3 + 8/4/2", [], 8],
    ["-(MRO - TR) * -.5 + 3.005", [], 1.01],
    ["MRO - TR", [], 0],
    ["%DR", [percent(2, 100)], 24],
  ])("%s with %j gives %d", (expression, params, expected) => {
    expect(priced(expression, params)).toBe(expected);
  });

  // Names are case-sensitive and looked up in a Map, so "constructor" finds nothing inherited.
  // Divisions by zero do parse, but their infinite or NaN result is refused at the end.
  test.each(["", "TR +", "(TR", "TR MRO", "tr", "%TM", "%DNR", "Min()", "TR/0", "0/0", "TR; throw 1", "constructor"])(
    "%j gives no amount",
    (expression) => {
      expect(() => priced(expression, [percent(10, 100)])).toThrow(InvalidOperationException);
    },
  );

  test("refuses a parameter of an unknown kind", () => {
    // The kind is not checked on reading. Pricing values every parameter first, so it throws even
    // though "TR" doesn't use this one.
    expect(() => priced("TR", ["3=100/X:?0"])).toThrow(InvalidEnumException);
  });

  test("takes each amount from its field of the act", () => {
    const act = { conventionalPrice: 11, ReimbursableBasis: 10, TotalAmo: 6, TotalAmount: 30 };
    // 15 + 1.1 + 4 + 0.05 = 20.15, which stays under the limit of 24 and so shows each term.
    expect(formula("DR/2 + TC/10 + TM + PMSS").calculateAmcAmount(act, 0.05)).toBe(20.15);
  });

  // One cent short of the remainder is raised to it, two cents are kept: 10 - 6 leaves 4, so 3.99
  // becomes 4, while 9.98 of 10 stays. A mandatory part above the total leaves 0.
  test.each([
    [3.99, 6, 10, 4],
    [9.98, 0, 10, 9.98],
    [0, 6, 6.01, 0.01],
    [0, 6, 6.02, 0],
    [5, 6, 4, 0],
  ])("%d beside %d of %d becomes %d", (computed, amo, total, expected) => {
    expect(new AmcFormula().applyCdcSvRoundingRules(computed, amo, total)).toBe(expected);
  });
});

describe("the texts of a formula", () => {
  const sts = { Code: "052", Text: "Ticket", amcFormulaSts: true };
  const capped = formula("Min(Plafond,%TR-MRO)", [fullTR, plafond(15)], sts);

  // Dropping the ceiling keeps the Min only if several arguments remain; a Min with one argument
  // has no ceiling to drop.
  test.each([
    ["Min(Plafond,%TR,Forfait)", "Min(100% TR, Forfait)"],
    ["Min(%TR)", "Min(100% TR)"],
    ["%TR+%TR", "100% TR+100% TR"],
  ])("%s is shown as %s", (expression, valued) => {
    expect(formula(expression, [fullTR]).getValuedExpression()).toBe(valued);
  });

  test("show the label only where the settings ask for it", () => {
    const line = "Formule de calcul AMC (STS)  n° 052 = 100% TR - MRO";
    expect(capped.getFormulaInfos()).toBe(line);
    expect(capped.toAmcSupportFormula().getDescription()).toBe("Formule 052 (STS) : Mt RC = 100% TR - MRO");

    const { stsParams } = globals.KelmConfig;
    stsParams.IsStsAmcFormulaTextVisible = true;
    // Registered before the next expectations, so that the shared setting is restored even if one
    // of them fails.
    onTestFinished(() => void Object.assign(stsParams, { IsStsAmcFormulaTextVisible: false }));
    const label = "Libellé de la formule de calcul AMC (STS) : Ticket";
    expect(capped.getFormulaInfos()).toBe(`${line}<br />${label} (Plafond = 15.00 €)`);
    // Without a code the list names all parameters, percentages included; the numbered formula
    // above lists only its amounts. The stored valued text takes precedence over "TM".
    expect(formula("TM", [fullTR], { ...sts, Code: "", valuedExpression: "80% TR" }).getFormulaInfos()).toBe(
      `Formule de calcul AMC (STS)  = 80% TR<br />${label} (%TR = 100 %)`,
    );
    expect(formula("", [], { ...sts, Code: "" }).getFormulaInfos()).toBe(label);
  });
});

test("only a formula of the STS goes into its groups", () => {
  const sts = { Code: "052", amcFormulaSts: true };
  const capped = formula("", [fullTR, plafond(15)], sts);
  // Keeps the filled P fields in the order of their names. It needs a real group, since
  // Object.entries throws on null.
  const fields = (group: object | null) =>
    Object.entries(JSON.parse(JSON.stringify(group)))
      .filter(([name, value]) => /^P\d/.test(name) && value != null)
      .sort()
      .map(([, value]) => value)
      .join(" ");
  // Line number, code, count, then a code and a value for each parameter in the formula's own
  // order. Values take eight digits in hundredths: 15 becomes 00001500.
  expect(fields(capped.toGroup3710(3))).toBe("0003 052 02 03 00010000 01 00001500");
  expect(fields(capped.toGroup3720())).toBe("052 02 03 00010000 01 00001500");
  expect(fields(formula("", [], sts).toGroup3720())).toBe("052 0");
  expect([formula("TM").toGroup3710(1), formula("TM").toGroup3720()]).toEqual([null, null]);
});
