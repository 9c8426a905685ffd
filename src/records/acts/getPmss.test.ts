/*
 * Checks that `getPmss` goes by dates, not by positions.
 */
import { expect, test } from "vitest";
import { getPmss } from "./getPmss.js";
import { Pmss } from "./prices/Pmss.js";

test("the ceiling in force is the latest that has begun, wherever it stands", () => {
  const ceilings = [2023, 2025, 2024, 2022].map((year) =>
    Object.assign(new Pmss(), { ApplicationDate: new Date(year, 0, 1) }),
  );
  // The first day counts: the 2024 row stands at index 2.
  expect(getPmss(ceilings, new Date(2024, 0, 1))).toBe(ceilings[2]);
  expect(getPmss(ceilings, new Date(2021, 11, 31))).toBeNull();
});
