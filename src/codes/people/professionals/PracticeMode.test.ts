/*
 * Pins down how practice modes convert to invoice conditions, fit invoicing numbers and turn into
 * labels. Each conversion runs through a wrapper that turns a refusal into a plain value, so
 * results and refusals sit side by side in one table.
 */
import { expect, test } from "vitest";
import { InvalidEnumException } from "../../../foundation/exceptions/InvalidEnumException.js";
import { PracticeMode, PracticeModeHelper } from "./PracticeMode.js";

const { None, Liberal, Salaried, Substitute, Volunteer } = PracticeMode;
const { toPracticeCondition, isPracticeModeConsistency, toText } = PracticeModeHelper;

/**
 * Only an InvalidEnumException counts as a refusal; another kind of error fails the assertion in
 * the catch block instead of passing as "refused".
 */
const orRefused = (convert: () => unknown) => {
  try {
    return convert();
  } catch (error) {
    expect(error).toBeInstanceOf(InvalidEnumException);
    return "refused";
  }
};

test.each([
  // Mode, condition on invoices, and whether a hospital's, a nurse's and an empty number fit.
  [None, "refused", "refused", "refused", "refused"],
  [Liberal, "L", false, true, true],
  [Salaried, "S", true, false, false],
  [Substitute, "refused", false, true, true],
  [Volunteer, "B", true, false, false],
])("the mode %d", (mode, condition, hospital, nurse, empty) => {
  expect(orRefused(() => toPracticeCondition(mode))).toBe(condition);
  // The order of the numbers must match the hospital, nurse and empty columns. For Substitute, the
  // hospital number gives false === true, hence false.
  const fits = ["750012345", "756012345", ""].map((number) => orRefused(() => isPracticeModeConsistency(mode, number)));
  expect(fits).toEqual([hospital, nurse, empty]);
});

test("a mode is also read as the card writes it", () => {
  // The text is parsed in base 10 before the lookup, so "07" becomes 7, which is Volunteer, hence
  // "B".
  expect([toPracticeCondition("00"), toPracticeCondition("07")]).toEqual(["L", "B"]);
  expect(() => toPracticeCondition("")).toThrow("svEnums.PracticeMode");
});

test("a home-hospitalisation service has a label instead of a mode", () => {
  // Both conditions are needed for the special label: the two variants below change one field each
  // and get the ordinary label of their mode.
  const prescriber = { IsHadSsiad: true, PracticeMode: None };
  expect(toText(prescriber)).toBe("HAD / SSIAD");
  expect(toText({ ...prescriber, PracticeMode: Liberal })).toBe("Libéral");
  expect(toText({ ...prescriber, IsHadSsiad: false })).toBe("Aucun");
});
