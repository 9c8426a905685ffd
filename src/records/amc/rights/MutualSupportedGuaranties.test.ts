/*
 * Checks how guaranty letters become ticked boxes and are written back, which changes reach a
 * listener, and that the compatibility check depends on the configured speciality.
 */
import { expect, test, vi } from "vitest";
import { globals } from "../../../shared.js";
import { MutualSupportedGuaranties } from "./MutualSupportedGuaranties.js";

test.each([
  ["", "", false, false],
  ["NNNNNNNN", "NNNNNNNN", false, false],
  ["OOo", "OONNNNNN", true, true],
  ["NOOOOOOO", "NOOOOOOO", true, false],
])("the letters %j are written back as %j", (letters, written, isAny, coversFees) => {
  // Only a capital "O" ticks a box and missing positions read as "N", so "OOo" comes back as
  // "OONNNNNN".
  const guaranties = new MutualSupportedGuaranties(letters);
  expect(guaranties.getEffectiveGuaranties()).toBe(written);
  expect([guaranties.isAnyEffectiveGuaranties(), guaranties.isGuarantiesCompatible()]).toEqual([isAny, coversFees]);
});

test("a screen hears of each box that changes", () => {
  const guaranties = new MutualSupportedGuaranties("ONONNNNO");
  const heard: string[] = [];
  guaranties.bind("change", ({ field }) => heard.push(field));
  guaranties.clearEffectiveGuaranties();
  // Letters 0, 2 and 7 were ticked; boxes that were already clear send nothing, and the presence
  // flag is set before them.
  expect(heard).toEqual(["guarantiesPresence", "honoraire", "transport", "fraisAccompagnement"]);
  guaranties.setEffectiveGuaranties(true);
  expect(guaranties.getEffectiveGuaranties()).toBe("OOOOOOOO");
});

test("only medical auxiliaries are handled", () => {
  vi.stubGlobal("KelmConfig", { ...globals.KelmConfig, specialityCode: 1 });
  expect(() => new MutualSupportedGuaranties("O").isGuarantiesCompatible()).toThrow("La spécialité 1 n'est pas gérée.");
});
