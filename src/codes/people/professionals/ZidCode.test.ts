/*
 * Checks which tariff zones are offered for each contract status and configured speciality, and
 * how zone and kilometre codes are displayed. The speciality is read from shared configuration, so
 * the tests set it before asking for zones or labels.
 */
import { afterEach, expect, test } from "vitest";
import { globals } from "../../../shared.js";
import { ConventionalCode } from "./ConventionalCode.js";
import { SpecialityCode } from "./SpecialityCode.js";
import { ZidCode, ZidCodeHelper } from "./ZidCode.js";
import { ZikCode, ZikCodeHelper } from "./ZikCode.js";

// The configuration object is shared by the tests, so the speciality is put back after each one;
// otherwise the MasseurKine row would leak into what runs next.
afterEach(() => {
  globals.KelmConfig.specialityCode = SpecialityCode.Infirmier;
});

test.each([
  ["Infirmier", [10, 20], "20 - Zone B (Autres départements et localités)"],
  ["MasseurKine", [10, 20, 30], "20 - Zone B (Lyon, Marseille)"],
] as const)("the tariff zones of the speciality %s", (speciality, contracted, zoneB) => {
  globals.KelmConfig.specialityCode = SpecialityCode[speciality];
  const { NotContracted, Contracted, ContractedWithExceed, ContractedWithFreeFies, Undefined } = ConventionalCode;
  const zonesOf = (code: ConventionalCode) => ZidCodeHelper.dataSource(code).map(({ value }) => value);
  for (const code of [Contracted, ContractedWithExceed, ContractedWithFreeFies])
    expect(zonesOf(code)).toEqual(contracted);
  // These two statuses do not depend on the speciality, so both rows expect the same lists.
  expect([zonesOf(NotContracted), zonesOf(Undefined)]).toEqual([[40, 50, 60], []]);
  // The cast gets a number outside the enum past the type checker, to show that it is refused
  // rather than answered with an empty list.
  expect(() => zonesOf(4 as ConventionalCode)).toThrow("ConventionalCode");
  expect(ZidCodeHelper.toTextWithCode(ZidCode.Contracted_ZoneB)).toBe(zoneB);
});

test("a code is shown on two digits", () => {
  expect(ZikCodeHelper.toTextWithCode(ZikCode.NoIK)).toBe("00 - Sans indemnités kilométriques");
  // Undefined (9) has a label but is not offered as a choice.
  expect(ZikCodeHelper.getCmbDataSource().map(({ value }) => value)).toEqual([0, 1, 2]);
});
