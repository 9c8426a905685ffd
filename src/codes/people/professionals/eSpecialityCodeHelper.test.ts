/*
 * Checks that the configured speciality selects the right family of rules, whether it is given as
 * a number or as text.
 */
import { expect, test } from "vitest";
import { globals } from "../../../shared.js";
import { eSpecialityCodeHelper } from "./eSpecialityCodeHelper.js";

test.each([
  [24, true, false],
  [28, false, true],
  [27, false, false],
  // As a host may pass it.
  ["26", false, true],
])("the configured speciality %j follows the nurses' rules: %s, the physiotherapists': %s", (code, nurse, likeKine) => {
  // The cast lets the text "26" through; the helper converts it before comparing.
  globals.KelmConfig.specialityCode = code as number;
  expect([eSpecialityCodeHelper.isNurse(), eSpecialityCodeHelper.isLikeKine()]).toEqual([nurse, likeKine]);
});
