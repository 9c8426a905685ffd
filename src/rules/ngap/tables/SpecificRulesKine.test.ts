/*
 * Runs the physiotherapists' rules on their real tables, with acts that carry only a name and the
 * AMK code. The cases check the direction of the incompatibilities, the exemptions from article
 * 11B and the answers left when the package and cumulation tables are empty.
 */
import { expect, it } from "vitest";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { day, ngap } from "../../../records/acts/acts.fixture.js";
import { SpecificRulesKine } from "./SpecificRulesKine.js";

const rules = new SpecificRulesKine();
const today = day("15/03/2021", 8);
const act = (name: string) => ngap(name, { AllowanceCodeList: "AMK" });

it.each([
  ["BDK20", "BDK50"],
  ["BDK20 (ancien)", "BDK20"],
  ["BDK20 (ancien)", "BDK50 (ancien)"],
  ["FAD", "FRD"],
])("%s is free beside %s, and not the reverse", (name, other) => {
  expect(rules.isIncompatible(act(name), act(other), today)).toBe(true);
  expect(rules.isIncompatible(act(other), act(name), today)).toBe(false);
});

it("ranks every act but the assessments and the packages", () => {
  const session = { careSessionDateTime: today, careSessionItems: [] };
  const isRanked = (name: string) => rules.isArticle11bApplicable(act(name), session);
  // The first two acts are exempt by name; NUR1 has no exemption here, so it is ranked.
  expect(["BDK50 (ancien)", "FRD", "NUR1"].map(isRanked)).toEqual([false, false, true]);
});

it("knows none of the nurses' packages, but their notes", () => {
  const { Standard } = ePrescriptionType;
  expect(rules.isPackageNgapName("BSA")).toBe(false);
  expect(rules.getCumulableWithPackageStartingNgapRank(act("NUR1"), act("BSA"), today, Standard)).toBe(1);
  // The companion comes from the shared derogation sets, since this speciality's own table is
  // empty.
  expect(rules.getFullRateCumulNgapNames("ATPLU")).toEqual(["PLU"]);
});
