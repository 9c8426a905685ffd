import { expect, test, vi } from "vitest";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcRightsReferenceDateType } from "../../codes/amc/AmcRightsReferenceDateType.js";
import { globals } from "../../shared.js";
import { getAmcRightsReferenceDate, getAmcRightsReferenceDateType } from "./rightsReferenceDates.js";

const { Single, Separate } = AmcManagementType;
const march = (day: number, hour = 9) => new Date(2024, 2, day, hour);

test.each([
  ["a series managed separately", "1.40.11", Separate, false, "01", march(10), 10],
  ["the same without a first act", "1.40.11", Separate, false, "01", null, 20],
  ["the same before 1.40.11", "1.40.10", Separate, false, "01", march(10), 1],
  ["a series managed with the AMO", "1.40.11", Single, false, "01", march(10), 1],
  ["the same for the self-employed", "1.40.11", Single, false, "03", march(10), 20],
  ["isolated acts", "1.40.11", Separate, true, "03", march(10), 10],
])("the complementary rights of %s", (_case, STR, management, isolated, regime, firstAct, day) => {
  vi.stubGlobal("KelmConfig", Object.create(globals.KelmConfig, { STR: { value: STR } }));
  expect(getAmcRightsReferenceDate(march(1), firstAct, march(20), isolated, regime, management)).toEqual(march(day, 0));
});

test("a series managed separately has no date to fall back on", () => {
  expect(getAmcRightsReferenceDate(null, null, null, false, "01", Separate)).toBeNull();
});

test.each([
  ["ExecuteDate", march(10, 0), march(10)],
  ["PrescriptionDate", march(1, 0), march(1)],
  ["InvoiceDate", march(20, 0), march(1)],
  ["ToDayDate", new Date(), march(1)],
  ["None", march(2), march(1)],
] as const)("a reference date is recognised as %s", (type, refDate, prescriptionDate) => {
  expect(getAmcRightsReferenceDateType(refDate, prescriptionDate, march(10), march(20))).toBe(
    AmcRightsReferenceDateType[type],
  );
});
