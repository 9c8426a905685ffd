/*
 * Pins down how a period treats its bounds, how two periods compare, which period of a list counts
 * as nearest, and the exact French wording built from them. Most cases look from one reference
 * day, 15 June 2024, at whole calendar years, so a year alone tells whether rights are past,
 * current or still to come.
 */
import { expect, test } from "vitest";
import { AmoRightsReferenceDateType } from "../../../codes/amo/AmoRightsReferenceDateType.js";
import { emptyDate } from "../../../foundation/objects/Values.js";
import { RightsPeriod } from "./RightsPeriod.js";

/**
 * Months count from zero, so 0 and 11 give 1 January to 31 December, both at midnight as
 * isInPeriod needs.
 */
const year = (y: number, isForced = false) => new RightsPeriod(new Date(y, 0, 1), new Date(y, 11, 31), isForced);
const june = new Date(2024, 5, 15);

test.each([
  [year(2024), "before in in after -", "du 01/01/2024 au 31/12/2024"],
  [new RightsPeriod(new Date(2024, 0, 1), emptyDate()), "before in in in -", "à partir du 01/01/2024"],
  [new RightsPeriod(emptyDate(), new Date(2024, 11, 31)), "in in in after -", "jusqu'au 31/12/2024"],
  [new RightsPeriod(), "in in in in -", ""],
])("bounds are included, and a missing or empty one is open (%#)", (period, places, text) => {
  const days = [new Date(2023, 11, 31), new Date(2024, 0, 1), new Date(2024, 11, 31), new Date(2025, 0, 1), null];
  // A day that fell in two places at once would give "before,in" and fail; "-" means none of the
  // three, as for the null day.
  const placeOf = (day: Date | null) =>
    [period.isBeforePeriod(day) && "before", period.isInPeriod(day) && "in", period.isAfterPeriod(day) && "after"]
      .filter(Boolean)
      .join() || "-";
  expect(days.map(placeOf).join(" ")).toBe(places);
  expect(period.toText()).toBe(text);
});

test("periods are the same by their dates, but a missing bound isn't the empty date", () => {
  expect(year(2024).isSamePeriod(year(2024, true))).toBe(true);
  expect(new RightsPeriod(june, null).isSamePeriod(new RightsPeriod(june))).toBe(true);
  // Both ends are open, yet the comparison works on the raw fields and keeps null apart from the
  // empty date.
  expect(new RightsPeriod(june, null).isSamePeriod(new RightsPeriod(june, emptyDate()))).toBe(false);
  expect(year(2024).isSamePeriod(null)).toBe(false);
});

test.each([
  [[2025, 2024, 2024], 1],
  [[2026, 2025, 2020], 1],
  [[2022, 2020], 1],
  [[], -1],
])("the nearest of the years %j is at %i", (years, index) => {
  // For 2026, 2025, 2020 no year holds June 2024; two are still to come and the later in the list,
  // index 1, wins. Index -1 finds nothing, hence the null.
  const periods = years.map((y) => year(y));
  expect(RightsPeriod.getNearestRightsPeriod(periods, june)).toBe(periods[index] ?? null);
});

// In the second case 2023 neither holds the day nor lies ahead, so no dates are shown. In the
// third, rights still to come are worded as open although isOpened is false.
test.each<[boolean, RightsPeriod | null, boolean, boolean, string]>([
  [true, null, true, false, "les droits sont <strong>ouverts</strong>"],
  [true, year(2023), true, false, " les droits sont <strong>ouverts</strong>"],
  [
    false,
    year(2025, true),
    true,
    true,
    " - Droits ouverts <strong>du 01/01/2025 au 31/12/2025</strong> (forçage)<br/>",
  ],
  [false, year(2023), true, true, "- Droits fermés <strong>depuis le 01/01/2024</strong> <br/>"],
  [
    false,
    year(2023),
    false,
    true,
    "- Droits fermés (pas de garanties compatibles cochées dans les données additionnelles)",
  ],
])("the wording of rights at a date (%#)", (isOpened, period, areCompatible, isShort, text) => {
  expect(RightsPeriod.toTextCompared(isOpened, june, period, areCompatible, isShort)).toBe(text);
});

test("says why the rights of a card don't hold", () => {
  const message = (periods: RightsPeriod[], realRefDateNullOrEmpty = false) =>
    RightsPeriod.getObsoleteVitaleRightsMessageHtml("AMO", periods, {
      refDate: june,
      refDateName: "date de prescription",
      refDateType: AmoRightsReferenceDateType.PrescriptionDate,
      realRefDateNullOrEmpty,
    });
  const start =
    "La <strong>carte Vitale doit être mise à jour</strong> car les <strong>droits AMO</strong> sont <strong>périmés au 15/06/2024</strong>";
  expect(message([], true)).toBe(`${start}.`);
  expect(message([year(2023)])).toBe(`${start} (date de prescription) <strong>depuis le 01/01/2024</strong>.`);
  // The 2025 period ends after the reference day, so the card isn't called outdated.
  expect(message([year(2025)])).toBe(
    "Il n'existe <strong>pas de droits AMO ouverts au 15/06/2024</strong> en carte Vitale (droits ouverts du 01/01/2025 au 31/12/2025).",
  );
});
