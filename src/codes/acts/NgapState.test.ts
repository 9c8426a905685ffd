/*
 * Checks which acts may be used at a date. Small factories build acts and allowances with only the
 * fields that the filter reads. The same five acts are then filtered by the state of their rule
 * alone, and again with allowances, which also demand a code in force.
 */
import { expect, test } from "vitest";
import { emptyDate } from "../../foundation/objects/Values.js";
import { NgapState, NgapStateHelper } from "./NgapState.js";

const { getActiveNgap } = NgapStateHelper;
const { Activated, Deactivated, Tarvo8Imported } = NgapState;

/**
 * 15 May 2020 at 10 o'clock, as months count from 0; the hour matters for the allowance that ends
 * that day.
 */
const date = new Date(2020, 4, 15, 10);

/**
 * Each code list becomes one rule, and the rule in force has the given state whatever the date.
 */
const ngap = (name: string, state: NgapState, ...codeLists: string[]) => ({
  name,
  NgapRules: codeLists.map((AllowanceCodeList) => ({ AllowanceCodeList })),
  getProperRule: () => ({ ActivationState: state }),
});

const allowance = (AllowanceCode: string, start: Date, end: Date | null) => ({
  AllowanceCode,
  StartApplicationDate: start,
  EndApplicationDate: end,
});

const ngaps = [
  ngap("converted", Activated, "AMI;AMX"),
  ngap("switched off", Deactivated, "AMX"),
  ngap("imported", Tarvo8Imported, "DI", "AMX"),
  ngap("ended", Activated, "AMI"),
  ngap("future", Activated, "BSA"),
];

test("without allowances only the rule in force counts", () => {
  expect(getActiveNgap(ngaps, date).map(({ name }) => name)).toEqual(["converted", "imported", "ended", "future"]);
});

test("an act needs a code in force, in any of its rules", () => {
  // At 10 o'clock AMI is over, since its end is midnight at the start of that day. AMX starts at
  // the very moment asked for, which counts as in force, and BSA starts a day later.
  const allowances = [
    allowance("AMI", new Date(2009, 0, 1), new Date(2020, 4, 15)),
    allowance("AMX", date, null),
    allowance("BSA", new Date(2020, 4, 16), null),
  ];
  // "converted" passes by the second code of its list and "imported" by its second rule. "switched
  // off" names AMX too, but its state excludes it.
  expect(getActiveNgap(ngaps, date, allowances).map(({ name }) => name)).toEqual(["converted", "imported"]);
});

test("a date is only needed where there are acts", () => {
  // Without acts the result is empty before the date is looked at, so a null date does no harm.
  expect([getActiveNgap([], null), getActiveNgap(null, null)]).toEqual([[], []]);
  expect(() => getActiveNgap(ngaps, null)).toThrow("La date d'application doit être passée en paramètre");
  expect(() => getActiveNgap(ngaps, emptyDate())).toThrow("La date d'application doit être passée en paramètre");
});
