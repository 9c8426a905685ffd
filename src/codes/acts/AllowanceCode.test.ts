/*
 * Checks the table of allowance codes as a whole, then its predicates and the codes for
 * kilometres. Every predicate runs over all codes, so a new code that slips into the wrong group
 * makes a test fail.
 */
import { expect, test } from "vitest";
import { getNames, getValues } from "../../foundation/enums/Enum.js";
import { AllowanceCode } from "./AllowanceCode.js";
import { KilometerType } from "./KilometerType.js";

/**
 * AllowanceCode also holds functions and a list; the expected length shows that getValues leaves
 * them out.
 */
const codes = getValues(AllowanceCode) as string[];

test("every code is written like its name, and goes with an act or is one", () => {
  const { isSupport, isSecondary } = AllowanceCode;
  // 28 codes of acts, 16 of additions, and None.
  expect(codes).toHaveLength(45);
  expect(codes).toEqual(getNames(AllowanceCode).map((name) => (name === "None" ? "" : name)));
  // The two answers are equal when a code is in both groups or in neither; None alone may be in
  // neither.
  expect(codes.filter((code) => isSupport(code) === isSecondary(code))).toEqual([""]);
});

test.each([
  ["isBsxCode", "BSA BSB BSC"],
  ["isIfa", "IFA"],
  ["isIfiCode", "IFI"],
  ["isIfx", "IFA IFI IFS"],
  ["isIkx", "IK IKM IKS"],
  ["isMipCode", "MIP"],
  ["isPaiCode", "PAI"],
  ["isTllOrTld", "TLD TLL"],
  ["isTlxCode", "TLD TLL TLS"],
] as const)("%s accepts %s, and nothing else", (predicate, accepted) => {
  // The lower-case code shows that case matters.
  const candidates = [...codes, null, "bsa", "XYZ"];
  // Sorted, because the filter keeps the order of the table, while the accepted codes are listed
  // alphabetically.
  expect(candidates.filter(AllowanceCode[predicate]).sort()).toEqual(accepted.split(" "));
});

test("each kind of kilometres has its code", () => {
  const { Plain, Montain, Special, None } = KilometerType;
  const { getKilometerAllowanceCode, getIkxAllowanceCodes } = AllowanceCode;
  expect([Plain, Montain, Special].map((type) => getKilometerAllowanceCode(type))).toEqual(["IK", "IKM", "IKS"]);
  expect(() => getKilometerAllowanceCode(None)).toThrow("KelmEnums.KilometerType");
  // Spoils the returned array on purpose: the next call must still give three codes, so each call
  // has to build a new one.
  getIkxAllowanceCodes().pop();
  expect(getIkxAllowanceCodes()).toEqual(["IK", "IKM", "IKS"]);
});
