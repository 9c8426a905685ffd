/*
 * Checks how many kilometres are deducted for each kind, given the main kind of the locality, and
 * that the kind None is refused for billing.
 */
import { expect, test } from "vitest";
import { FixedKilometersNumberHelper } from "./FixedKilometersNumberHelper.js";
import { KilometerType, KilometerTypeHelper } from "./KilometerType.js";

const { None, Plain, Montain, Special } = KilometerType;

test.each([
  [null, [4, 2, 0]],
  [Plain, [4, 0, 0]],
  [Montain, [0, 2, 0]],
])("with the main kilometres %j, %j are deducted", (KilometersMainType, deducted) => {
  const locality = { KilometersMainType };
  // Both helpers must agree on the three real kinds; they differ only for None, which the second
  // one accepts.
  for (const { getFixedKilometersNumber } of [KilometerTypeHelper, FixedKilometersNumberHelper]) {
    expect([Plain, Montain, Special].map((type) => getFixedKilometersNumber(locality, type))).toEqual(deducted);
  }
});

test("kilometres of no kind are refused where they would be billed", () => {
  // The main kind must be null here: with Plain, None would merely differ from it and yield 0
  // without an error.
  expect(() => KilometerTypeHelper.getFixedKilometersNumber({ KilometersMainType: null }, None)).toThrow();
  expect(() => KilometerTypeHelper.getKilometerAllowanceCode(None)).toThrow();
  expect(KilometerTypeHelper.getKilometerAllowanceCode(Montain)).toBe("IKM");
});
