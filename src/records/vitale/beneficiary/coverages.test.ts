/*
 * Checks what a beneficiary's periods and reserved data lead to: the coverage of a day, the
 * wording of periods, the message on outdated rights, the use of an answer for a forced ALD, and
 * the attending doctor. Each test builds a card or an answer from a few raw fields, then asks the
 * records made from it.
 */
import { expect, it } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { emptyDate } from "../../../foundation/dates/arithmetic.js";
import { chosenBeneficiary } from "../insured/chosenBeneficiary.js";
import type { VitaleGeneric } from "../insured/VitaleGeneric.js";
import { adriAnswer, chosenCard, day } from "../vitale.fixture.js";

/**
 * The three periods follow each other without a gap: up to 29 February, 1 March to 30 June, and
 * from 1 July.
 */
const before = { P02: "202402290000", P04: "0100" };
const maternity = { P01: "202403010000", P02: "202406300000", P04: "0103" };
const after = { P01: "202407010000", P03: "1", P04: "0102" };

// The columns are the day, the real end of the maternity and the expected code. On 15 June, after
// an end on the 14th, the next period answers with 10102; without one, the earlier period gives
// 100; alone, the maternity still gives 103.
it.each([
  ["on its last day", [before, maternity, after], "2024-06-30", null, 103],
  ["after a maternity that ended early", [before, maternity, after], "2024-06-15", "2024-06-14", 10102],
  ["on the day that it ended", [before, maternity, after], "2024-06-14", "2024-06-14", 103],
  ["after it, where nothing follows", [before, maternity], "2024-06-15", "2024-06-14", 100],
  ["after it, where there is nothing else", [maternity], "2024-06-15", "2024-06-14", 103],
  ["during a maternity that ends late", [before, maternity, after], "2024-07-10", "2024-07-15", 103],
  ["before any maternity", [before, maternity, after], "2024-02-10", "2024-07-15", 100],
  ["outside every period", [maternity], "2024-02-10", null, undefined],
])("finds the coverage %s", (_, G106, date, maternityEnd, code) => {
  const beneficiary = chosenBeneficiary(chosenCard({ G106 }));
  expect(
    beneficiary.getVitaleCoverage(day(date), maternityEnd ? day(maternityEnd) : emptyDate())?.getCoverageCode(),
  ).toBe(code);
});

it("words the periods", () => {
  // Given out of order on purpose: the two periods without an end are expected first, then the
  // others by their end.
  const card = chosenCard({ G106: [maternity, before, after, { P04: "0100" }] });
  expect(card.getVitaleCoverages().map((coverage) => coverage.getCoveragePeriodeText())).toEqual([
    "à partir du 01/07/2024",
    "illimité",
    "jusqu'au 29/02/2024",
    "du 01/03/2024 Au 30/06/2024",
  ]);
});

it("tells since when the card's rights are out of date", () => {
  // The rights end on 31 March, so they are out of date from the next day.
  const beneficiary = chosenBeneficiary(chosenCard({ G105: [{ P02: "202403310000" }] }));
  const info = {
    refDate: day("2024-06-15"),
    refDateName: "date de prescription",
    refDateType: 2,
    realRefDateNullOrEmpty: false,
  };
  expect(beneficiary.getObsoleteVitaleAmoRightsMessageHtml(info)).toMatch(/droits AMO.*depuis le 01\/04\/2024/);
});

it("lets an answer serve a forced ALD only where it shows one, and a card never", () => {
  // The ALD starts after the AMO reference date, so the care date decides: 1 July is covered, 30
  // June is not.
  const VitaleCoverages = [{ CoverageBegin: "2024-07-01T00:00:00", AldCode: 1, ContextCode: 100 }];
  const isUsable = (vitale: VitaleGeneric, careDate: string) =>
    chosenBeneficiary(vitale).isADRiDatasUsable({
      amoRefDate: day("2024-06-15"),
      riskType: RiskType.Disease,
      isLinkedToAld: true,
      isAldForced: true,
      regimeCode: "01",
      careDate: day(careDate),
    });
  expect(isUsable(adriAnswer({ VitaleCoverages }), "2024-07-01")).toBe(true);
  expect(isUsable(adriAnswer({ VitaleCoverages }), "2024-06-30")).toBe(false);
  expect(isUsable(chosenCard(), "2024-07-01")).toBe(false);
});

// Only the first character counts, so "0X" reads as "0"; an unknown or missing one gives no
// information.
it.each([
  ["0X", "a déclaré"],
  ["1", "n’a pas déclaré"],
  ["2", "Aucune information"],
  ["", "Aucune information"],
])("reads the attending doctor from %j", (P18, text) => {
  expect(chosenBeneficiary(chosenCard({ P18 })).getDoctorDeclarationMessageInfos()).toContain(text);
});
