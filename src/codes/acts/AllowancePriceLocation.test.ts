/*
 * Checks the price of an allowance by name and zone, with 6.3 as the metropolitan price and 7 as
 * the one overseas.
 */
import { expect, test } from "vitest";
import { AllowancePriceLocation, AllowancePriceLocationHelper } from "./AllowancePriceLocation.js";

test.each([
  ["PINJ19", AllowancePriceLocation.Metropolitan, 7.8],
  ["PINJI19", AllowancePriceLocation.Metropolitan, 9.15],
  ["PINJI19", AllowancePriceLocation.OverSeas, 9.85],
  ["PINJI19", AllowancePriceLocation.None, 0],
  ["INJ19", AllowancePriceLocation.Metropolitan, 6.3],
  [null, AllowancePriceLocation.OverSeas, 7],
])("the allowance of %s in the zone %i costs %f", (ngapName, location, price) => {
  const { getNgapLocationAllowancePriceAmount } = AllowancePriceLocationHelper;
  // For PINJI19 overseas, 7 + 1.5 = 8.5, then 8.5 + 1.35 = 9.85; toBe demands the exact number,
  // which the rounding provides.
  expect(getNgapLocationAllowancePriceAmount(ngapName, location, 6.3, 7)).toBe(price);
});
