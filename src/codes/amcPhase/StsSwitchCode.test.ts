/*
 * Checks which entered switch codes pass: editable ones in their exact case, and no code at all
 * only where the flag allows it.
 */
import { expect, test } from "vitest";
import { StsSwitchCode } from "./StsSwitchCode.js";

test.each([
  ["4", false, true],
  ["R", false, true],
  ["m", false, false],
  ["U", true, false],
  ["", true, true],
  ["", false, false],
])("the entered code %j, where none may be given: %s, is valid: %s", (code, noneValueAllowed, valid) => {
  expect(StsSwitchCode.isEditedStsSwitchCodeValid(code, noneValueAllowed)).toBe(valid);
});
