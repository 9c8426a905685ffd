/*
 * Checks the initials and the full name, with missing names and with requested letter cases.
 */
import { expect, test } from "vitest";
import { StringCaseMode } from "../../codes/runtime/StringCaseMode.js";
import * as Person from "./Person.js";

test("initials need both names", () => {
  expect(Person.computeInitials({ FirstName: "marie", LastName: "Dupont" })).toBe("M.DU");
  expect(Person.computeInitials("Marie", "")).toBe("");
});

test("a missing name leaves no blank, and the case changes only on request", () => {
  // The odd capital shows that the name is left as typed when no mode is given.
  expect(Person.getFullName(null, "jEan")).toBe("jEan");
  expect(Person.getFullName("Dupont", "JEAN", StringCaseMode.Lower, StringCaseMode.Proper)).toBe("dupont Jean");
});
