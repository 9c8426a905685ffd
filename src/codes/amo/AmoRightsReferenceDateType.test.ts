/*
 * Checks which date the mandatory rights are tested at, and what stands in when that date is
 * missing. Each source of a date has its own day, so the expected day tells which source was
 * taken. The table covers the order of the rules, where isolated acts win over the AMPI regime;
 * the last test empties the defaults too.
 */
import { expect, test } from "vitest";
import { DateRange } from "../../foundation/objects/DateRange.js";
import { dateNow, emptyDate } from "../../foundation/objects/Values.js";
import { AmoRightsReferenceDateTypeHelper } from "./AmoRightsReferenceDateType.js";

/**
 * Months count from zero in a JavaScript Date, so these days are in March 2020.
 */
const day = (date: number, hour = 0) => new Date(2020, 2, date, hour);

/**
 * The hour matters: the prescription date is expected back unchanged, at 9 o'clock.
 */
const prescribed = day(2, 9);
/**
 * The hours must vanish from the result: the act on the 12th at 14:00 is expected as the 12th at
 * midnight.
 */
const acts = new DateRange(day(12, 14), day(20, 18));
/**
 * One end is null and the other an empty date, so the isolated rows and the AMPI row each try a
 * different form of "missing".
 */
const noActs = new DateRange(null, emptyDate());
const defaultDay = day(1);
const defaultActs = new DateRange(day(5, 7), day(6, 7));

const { getAmoRightsReferenceDateInfo } = AmoRightsReferenceDateTypeHelper;

// Regime 3, "3" and "03" count as the same code, while "003" falls under the prescription rule.
test.each([
  ["isolated acts", prescribed, acts, true, "01", defaultActs, day(12), "date de l'acte", false],
  ["isolated acts of the AMPI regime", prescribed, acts, true, "03", defaultActs, day(12), "date de l'acte", false],
  ["isolated acts without a date", prescribed, noActs, true, "01", defaultActs, day(5), "date de l'acte", true],
  ["isolated acts without any date", prescribed, noActs, true, "01", noActs, defaultDay, "date de l'acte", true],
  ["the AMPI regime", prescribed, acts, false, "03", defaultActs, day(20), "date du dernier acte", false],
  ["the AMPI regime as a number", prescribed, acts, false, 3, defaultActs, day(20), "date du dernier acte", false],
  ["the AMPI regime on one digit", prescribed, acts, false, "3", defaultActs, day(20), "date du dernier acte", false],
  ["the AMPI regime without acts", prescribed, noActs, false, "03", defaultActs, day(6), "date du dernier acte", true],
  ["another regime", prescribed, acts, false, "01", defaultActs, prescribed, "date de prescription", false],
  ["a code on three digits", prescribed, acts, false, "003", defaultActs, prescribed, "date de prescription", false],
  ["no prescription date", emptyDate(), acts, false, "01", defaultActs, defaultDay, "date de prescription", true],
])("%s", (_, prescription, range, isIsolated, regime, defaultRange, refDate, refDateName, realRefDateNullOrEmpty) => {
  const info = getAmoRightsReferenceDateInfo(prescription, range, isIsolated, regime, defaultDay, defaultRange);
  expect(info).toMatchObject({ refDate, refDateName, realRefDateNullOrEmpty });
});

// Both paths are run, by act and by prescription, since each reaches today's date by its own
// fallback.
test("today stands in where even the defaults are missing", () => {
  const refDateOf = (isIsolated: boolean) =>
    getAmoRightsReferenceDateInfo(null, noActs, isIsolated, "01", emptyDate(), new DateRange(null, null)).refDate;
  expect([refDateOf(true), refDateOf(false)]).toEqual([dateNow(), dateNow()]);
});
