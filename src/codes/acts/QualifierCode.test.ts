/*
 * Checks the French texts of the qualifier codes in four forms, then the lists of choices built
 * from them. An unknown code such as Z borrows the text for no qualifier, while the field still
 * shows the code itself.
 */
import { expect, test } from "vitest";
import { QualifierCode, QualifierCodeHelper } from "./QualifierCode.js";

const { toText, toShortText, toSelectedItemText, toListItemText } = QualifierCodeHelper;

// An undefined last column takes the default built from the two others, so Z is listed as "pas de
// qualificatif (Z) - pas de qualificatif".
test.each([
  // Code, text, short text, in a field and in a list.
  ["", "Sélectionnez un code...", "...", "", "Aucun"],
  ["G", "acte gratuit", "GR", "GR (G)", "GR (G) - acte gratuit"],
  ["Z", "pas de qualificatif", "pas de qualificatif", "pas de qualificatif (Z)", undefined],
  [null, "pas de qualificatif", "pas de qualificatif", "", "Aucun"],
])("the texts of %j", (code, text, shortText, selected, listed = `${selected} - ${text}`) => {
  expect([toText, toShortText, toSelectedItemText, toListItemText].map((write) => write(code))).toEqual([
    text,
    shortText,
    selected,
    listed,
  ]);
});

test("choices begin with no qualifier, and leave the given codes as they are", () => {
  const { NonRemboursableAMO, ExigenceMalade, None } = QualifierCode;
  const codes = [NonRemboursableAMO, ExigenceMalade, None];
  // The choices come out sorted, with None first, although the codes were given as N, E, None.
  expect(QualifierCodeHelper.dataSource(codes).map(({ value, text }) => [value, text])).toEqual([
    ["", "Aucun"],
    ["E", "E - exigence particulière du patient"],
    ["N", "N - non remboursable AMO"],
  ]);
  // Sorting the given array in place would reorder the caller's codes; this line catches it.
  expect(codes).toEqual(["N", "E", ""]);
});

test("the lists of choices", () => {
  const {
    getAllowanceAllowedOrderedQualifierCodes: onActs,
    getCdcSvTableEditionAllowedQualifierCodesDataSource: inTable,
    getAllValuesDataSource: all,
  } = QualifierCodeHelper;
  // Joining is unambiguous because each code is a single letter.
  expect(onActs().join("")).toBe("EFGN");
  expect(inTable().map(({ value }) => value)).toEqual(["", "E", "F", "G", "L", "N"]);
  // Spreading the text gives one code per letter; H to K are not among them.
  expect(all().map(({ value }) => value)).toEqual(["", ..."ABCDEFGLMN"]);
});
