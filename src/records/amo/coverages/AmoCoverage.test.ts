import { expect, test } from "vitest";
import { AmoCoverage } from "./AmoCoverage.js";

test("a coverage code holds the ALD, the regime and the situation", () => {
  const { getAldCode, getSituationCode, getRegimeCode } = AmoCoverage;
  expect([getAldCode(30105), getSituationCode(30105), getRegimeCode(30105)]).toEqual([3, 105, "01"]);
});

test.each([
  ["isAldBeneficiary", [10100, 30105, "100 % si liés à une ald"], [105, 40105, "Non exonéré", null]],
  ["isLocalPlan", [105, 10110, 1405, 9107, 9910, 205, 227, "ALSACE-Moselle"], [104, 111, 9007, 208, 305, undefined]],
  ["isFsvExemption", [104, 1004, 10104, "80 % FSV"], [404, 904, 105]],
  ["isMaternity", [10103, 405, 9003, "Accouchement"], [104, 303]],
  ["isAskingForSncfPrescriber", [10401, "médecin SNCF"], [101, 402]],
] as const)("%s", (name, holding, others) => {
  expect([...holding, ...others].filter((coverage) => AmoCoverage[name](coverage))).toEqual(holding);
});

test.each([
  ["100 % toutes prestations", true, "100 %", "toutes prestations"],
  ["100 % si liés à une ALD", false, "100 %", "si liés à une ALD"],
  ["100 % si ALD, sinon 100 %", true, "100 %", "si ALD, sinon 100 %"],
  ["60 jours sans taux", false, "", "60 jours sans taux"],
  ["  ", false, "", ""],
])("the text %j", (CoverageText, ...expected) => {
  const row = Object.assign(new AmoCoverage(), { CoverageText });
  expect([AmoCoverage.isMaxRateExceptForAld(CoverageText), row.getRateText(), row.getLibelle()]).toEqual(expected);
});

test("regimes and specialities are sought on two digits", () => {
  const row = Object.assign(new AmoCoverage(), { RegimeList: "10;02", SpecialityList: "24;06" });
  expect(["2", "10", "1"].map((code) => row.isCoverageForRegimeCode(code))).toEqual([true, true, false]);
  expect([6, 24, 2].map((code) => row.isCoverageForSpecialityCode(code))).toEqual([true, true, false]);
});
