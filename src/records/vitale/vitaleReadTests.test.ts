/*
 * Checks through two tables of cases when the card's cover counts for an invoice and when a card
 * read has to be repeated.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { isFinallyVitaleCoverageUsed, isVitaleReadRequired } from "./vitaleReadTests.js";

const { SV_Vitale, SV_Visite, SV_Degraded, SV_Desynchro, Paper } = SecureType;

test.each([
  [SV_Vitale, false, false, true],
  [SV_Degraded, false, false, false],
  [SV_Degraded, true, false, true],
  [SV_Degraded, null, true, true],
  [Paper, true, true, false],
])("type %s, card chosen %s, ADRi %s: the card's cover is used %s", (type, chosen, fromAdri, isUsed) => {
  // The last argument is the final secure type; the first row gives true although it is
  // SV_Degraded there, because that argument is ignored.
  expect(isFinallyVitaleCoverageUsed(type, chosen, fromAdri, SV_Degraded)).toBe(isUsed);
});

test.each([
  ["exactly 20 minutes old", SV_Vitale, true, new Date(2024, 2, 1, 10, 0, 0), false],
  ["a second older", SV_Desynchro, true, new Date(2024, 2, 1, 9, 59, 59), true],
  ["without a time", SV_Vitale, true, null, true],
  ["that didn't happen", SV_Vitale, false, new Date(2024, 2, 1, 10, 19), true],
  ["that the secure type doesn't need", SV_Visite, false, null, false],
])("a read %s", (_case, type, isRead, time, isRequired) => {
  // At 10:20 a read of 10:00:00 is exactly 20 minutes old and still valid; one of 9:59:59 is not.
  vi.useFakeTimers({ now: new Date(2024, 2, 1, 10, 20) });
  onTestFinished(() => void vi.useRealTimers());
  expect(isVitaleReadRequired(type, isRead, time)).toBe(isRequired);
});
