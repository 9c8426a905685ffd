/*
 * Checks the form and uniqueness of new identifiers, and what counts as a valid or an empty one.
 */
import { expect, test } from "vitest";
import * as Guid from "./Guid.js";

test("a new identifier is valid, unique and in upper case", () => {
  const guids = Array.from({ length: 50 }, Guid.newGuid);
  expect(new Set(guids).size).toBe(50);
  for (const guid of guids) expect(guid).toMatch(/^[\dA-F]{8}(-[\dA-F]{4}){3}-[\dA-F]{12}$/);
  // The text around the first identifier and its lower case don't matter. Without its first digit,
  // the second has a group of seven and fails.
  expect([`id=${guids[0]?.toLowerCase()}`, guids[0]?.slice(1), null].map(Guid.isValidGuid)).toEqual([
    true,
    false,
    false,
  ]);
});

test("the empty identifier counts as none", () => {
  expect([null, "   ", Guid.empty(), Guid.newGuid()].map(Guid.isNullOrEmpty)).toEqual([true, true, true, false]);
});
