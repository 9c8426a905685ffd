/*
 * Feeds lists of act names to NgapDerogation and checks the sets it forms, and the question it
 * asks when an analgesia and a heavy dressing don't match.
 */
import { expect, it } from "vitest";
import { ngap } from "../../../records/acts/acts.fixture.js";
import { BasicInformationForDerogation } from "./BasicInformationForDerogation.js";
import { NgapDerogation } from "./NgapDerogation.js";

const acts = (names: string[], code = "AMI") =>
  names.map((name) => new BasicInformationForDerogation(ngap(name), code));
const warn = (names: string[]) => new NgapDerogation().needInformForBadUseOfActe(acts(names));

it("forms complete sets of technical acts only", () => {
  // The third PUGC finds no ATPUGC left, and the PLE is coded AIS, so the ATPLE has no partner.
  // ISCI alone still makes a diabetes group.
  const all = [...acts(["PUGC", "ATPUGC", "PUGC", "ATPUGC", "PUGC", "ISCI", "ATPLE"]), ...acts(["PLE"], "AIS")];
  const groups = new NgapDerogation().getGroupedDerogationItems(all);
  expect(groups.map((group) => group.map((act) => all.indexOf(act)))).toEqual([[1, 0], [3, 2], [5]]);
});

it.each([[["ATPLE", "PLE"]], [["ATPLE"]], [["PLU"]], [["ATPD", "PSTD"]], [["ATPLE", "PLE", "PLU"]]])(
  "has nothing to say of %j",
  (names) => expect(warn(names)).toBeNull(),
);

// In the second row PSTD is a diabetes group of one, which must still count as standing alone.
it.each([
  ["ATPLE", "PLU", "PLE"],
  ["ATPLU", "PSTD", "PLU"],
  ["ATPD", "PLE", "PSTD"],
])("tells that %s goes not with %s but with %s", (analgesia, entered, right) => {
  expect(warn([entered, analgesia])).toBe(
    `Si l’acte <strong>${analgesia}</strong> doit se cumuler à taux plein avec le pansement, il faut saisir <strong>${right}</strong> et non <strong>${entered}</strong>.<br/><br/>Que voulez-vous faire ?`,
  );
});
