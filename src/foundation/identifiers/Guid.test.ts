import { expect, test } from "vitest";
import { empty, isNullOrEmpty, isValidGuid, newGuid } from "./Guid.js";

test("a new identifier is valid, unique and in upper case", () => {
  const guids = Array.from({ length: 50 }, newGuid);
  expect(new Set(guids).size).toBe(50);
  for (const guid of guids) expect(guid).toMatch(/^[\dA-F]{8}(-[\dA-F]{4}){3}-[\dA-F]{12}$/);
  expect([`id=${guids[0]?.toLowerCase()}`, guids[0]?.slice(1), null].map(isValidGuid)).toEqual([true, false, false]);
});

test("the empty identifier counts as none", () => {
  expect([null, "   ", empty(), newGuid()].map(isNullOrEmpty)).toEqual([true, true, true, false]);
});
