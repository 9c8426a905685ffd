/*
 * Checks the code tables of the complementary part against expectations written out in full:
 * processing indicators, flows, conventional codes and formula parameters. Several tests also
 * compare with all values of the enumeration, so that a code added without its expectation fails.
 * Others pin down which functions throw on an undetermined or unknown value and which ones
 * tolerate it.
 */
import { expect, test } from "vitest";
import { getValues } from "../../foundation/enums/Enum.js";
import { AmcFormulaParamCode, AmcFormulaParamCodeHelper } from "../amcPhase/AmcFormulaParamCode.js";
import { AmcFormulaParamValueType } from "../amcPhase/AmcFormulaParamValueType.js";
import { InvoicingFlowType } from "../invoices/InvoicingFlowType.js";
import { CategoryCode } from "../people/professionals/CategoryCode.js";
import { ConventionalCodeHelper } from "../people/professionals/ConventionalCode.js";
import { AmcFlowType, AmcFlowTypeHelper } from "./AmcFlowType.js";
import { AmcProcessingIndicator } from "./AmcProcessingIndicator.js";
import { MutualProcessingIndicator } from "./MutualProcessingIndicator.js";

test("a processing indicator says in which mode a DRE is possible", () => {
  const { isDreAllowed, isDreInThirdPayingAllowed, isDreInOffThirdPayingAllowed, isPotentiallyCmuC } =
    AmcProcessingIndicator;
  // The order of these tests is the order of the four marks in each row of the table.
  const tests = [isDreAllowed, isDreInThirdPayingAllowed, isDreInOffThirdPayingAllowed, isPotentiallyCmuC];
  // DRE allowed, in third paying, off third paying, CMU-C.
  const table = [
    [" - - - -", "", "00"],
    [" x - x -", "12", "13"],
    [" x x - -", "22", "23", "72", "73"],
    [" x x x -", "32", "33"],
    [" - x - -", "60"],
    [" x x - x", "62", "63"],
  ];
  for (const [marks, ...codes] of table) {
    // Code "12" gives " x - x -": a DRE is allowed, but only off third paying. The code is put in
    // front on both sides so that a failure names it.
    for (const code of codes)
      expect(`${code}: ${tests.map((t) => (t(code) ? " x" : " -")).join("")}`).toBe(`${code}: ${marks}`);
  }
  // The object holds functions beside its codes, so only the strings are kept.
  const codes = getValues(AmcProcessingIndicator).filter((value) => typeof value === "string");
  // Makes the table complete: a code that is missing from the rows, or listed twice, breaks the
  // equality.
  expect(table.flatMap(([, ...row]) => row).sort()).toEqual(codes.sort());
});

test("a typed indicator must be one of the codes, to the letter", () => {
  for (const { isEditedCodeValid } of [AmcProcessingIndicator, MutualProcessingIndicator]) {
    // "1" is too short, "012" too long and "62 " has a trailing blank; none of them is corrected.
    expect(["00", "62", "1", "012", "62 "].map((code) => isEditedCodeValid(code, true))).toEqual([
      ...[true, true],
      ...[false, false, false],
    ]);
    expect([isEditedCodeValid("", true), isEditedCodeValid("", false)]).toEqual([true, false]);
  }
  // The two sets differ: "71" belongs to the mutual indicator only, "72" to the AMC indicator
  // only.
  expect([
    AmcProcessingIndicator.isEditedCodeValid("71", true),
    MutualProcessingIndicator.isEditedCodeValid("72", true),
  ]).toEqual([false, false]);
});

test("every indicator that can be chosen has a designation", () => {
  const designated = AmcProcessingIndicator.dataSource().map(({ value }) => value);
  // The empty code is left out of this list, whereas the list of the mutual indicator starts with
  // it. "00" stays, being a non-empty string.
  expect(designated).toEqual(getValues(AmcProcessingIndicator).filter((value) => typeof value === "string" && value));
  expect(MutualProcessingIndicator.dataSource().map(({ value }) => value)).toEqual(["", "00", "01", "02", "62", "71"]);
});

test("a complementary flow adds its document to the invoice, once it is determined", () => {
  const { toInvoicingFlowType, isDrpPrintable } = AmcFlowTypeHelper;
  const { None, NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp } = AmcFlowType;
  const flows = [NoAmcFlow, InFse, InFseByCoordinatedManagement, InDre, InDrp];
  // Both ways of riding in the FSE lead to the same invoicing flow. The numeric result is turned
  // back into its member name to make the row readable.
  expect(flows.map((flow) => InvoicingFlowType[toInvoicingFlowType(flow)]).join(" ")).toBe(
    "None Fse_Only Fse_Only Dre_Only Drp_Only",
  );
  // None means not determined yet and is refused, unlike NoAmcFlow, which is a real answer.
  expect(() => toInvoicingFlowType(None)).toThrow("La valeur « None » de l'enum « svEnums.AmcFlowType »");
  // Here None and null are tolerated and simply give false; only a value outside the enumeration
  // throws.
  expect([None, NoAmcFlow, InFse, InDrp, null].map(isDrpPrintable)).toEqual([false, false, true, true, false]);
  expect(() => isDrpPrintable(9 as AmcFlowType)).toThrow("svEnums.AmcFlowType");
});

test("a health centre only has contracted professionals", () => {
  const codesOf = (category: CategoryCode) => ConventionalCodeHelper.dataSource(category).map(({ value }) => value);
  expect(codesOf(CategoryCode.None)).toEqual([]);
  expect(codesOf(CategoryCode.Etablissement)).toEqual([1]);
  expect(codesOf(CategoryCode.Infirmier)).toEqual([0, 1, 2, 3]);
  // Code 9 has a text although none of the lists above offers it.
  expect(ConventionalCodeHelper.toTextWithCode(9)).toBe("9 - Employé(e) d'un centre de soins");
});

test("a formula's parameter has a name and a value type, no parameter only a label", () => {
  const { toText, toPropertyName, toLabel, toValueType } = AmcFormulaParamCodeHelper;
  const { None, TR, ForfaitDNR } = AmcFormulaParamCode;
  const unknown = 15 as AmcFormulaParamCode;
  expect([toText(TR), toPropertyName(TR), toValueType(TR)]).toEqual(["%TR", "TR", "P"]);
  expect([toText(ForfaitDNR), toPropertyName(ForfaitDNR), toValueType(ForfaitDNR)]).toEqual([
    "Forfait DNR",
    "forfait DNR",
    "M",
  ]);
  // The label is the tolerant function: no parameter, an unknown code and null all get the same
  // text.
  expect([None, unknown, null].map(toLabel)).toEqual(Array(3).fill("Libellé non renseigné"));
  // The value type accepts None but not an unknown code, whereas the text and the property name
  // refuse None as well.
  expect(toValueType(None)).toBe("");
  for (const refused of [() => toText(None), () => toPropertyName(None), () => toValueType(unknown)]) {
    expect(refused).toThrow("svEnums.AmcFormulaParamCode");
  }
  // The empty value type that None yields cannot be passed on to the numeric options, so a caller
  // has to rule it out first.
  expect(() => AmcFormulaParamValueType.getNumericTextBoxOptions("")).toThrow("svEnums.AmcFormulaParamValueType");
});
