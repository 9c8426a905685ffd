/*
 * Builds small sessions and checks which increases `CareSessionIncreaseManager` finds in them.
 * `session` turns a list of NGAP names and some circumstances into a manager, which the table of
 * cases asks for the MAU, the MCI and the night increase. The age tests also hand over a patient,
 * allowances, associations and age rows, and end with a direct check of the rule for a single act.
 */
import { describe, expect, test } from "vitest";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import type { FixedIncreaseCode } from "../../../codes/acts/FixedIncreaseCode.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { toDictionary } from "../../../foundation/lists/querying.js";
import { Patient } from "../../people/patients/Patient.js";
import { day, ngap, row, secondaryRow, supportRow } from "../acts.fixture.js";
import { AllowanceAssociation } from "../allowances/AllowanceAssociation.js";
import { AllowanceBeneficiary } from "../allowances/AllowanceBeneficiary.js";
import { isAgeAutomaticIncreaseApplicable } from "../lookups/ageIncreases.js";
import type { TreatmentIncreaseAddingInfo } from "./CareSessionIncreaseInfo.js";
import { CareSessionIncreaseManager } from "./CareSessionIncreaseManager.js";

const { Domicile, Cabinet, Gratuit } = CareLocationType;

/**
 * PSTD changes its rule on 1 January 2022: the MAU alone may be added before, the MCI too from
 * then on. Sessions on either side of that day show that the rule is picked by the care date.
 */
const careNgaps = [
  ngap(
    "PSTD",
    { StartApplicationDate: day("01/01/2020"), EndApplicationDate: day("31/12/2021"), AddMauAllowance: true },
    { StartApplicationDate: day("01/01/2022"), AddMauAllowance: true, AddMciAllowance: true },
  ),
  ngap("IM", { AddMauAllowance: true }),
  ngap("NUR", { AllowanceCodeList: "AIS" }),
  ...["MAU", "MCI", "MM", "MIE"].map((code) => ngap(code, { AllowanceCodeList: code })),
];

interface Circumstances extends Partial<TreatmentIncreaseAddingInfo> {
  date?: string;
  at?: CareLocationType | null;
  IncreaseCode?: FixedIncreaseCode;
}

/**
 * The treatment "other" belongs to no act. It stands first and has palliative support, so a
 * manager that read treatments without matching them to the acts would find an MCI in every
 * session at home.
 */
function session(acts: (string | null)[], circumstances: Circumstances = {}) {
  // `IncreaseCode` goes to the acts and whatever is left over goes to the treatment. The defaults
  // replace only undefined, so a case with `at: null` does test a session without a location.
  const { date = "01/01/2022", at = Domicile, IncreaseCode = "", ...treatment } = circumstances;
  return new CareSessionIncreaseManager({
    careDate: day(date),
    careLocation: at,
    careNgaps,
    treatmentCareIncreaseInfos: acts.map((NgapId) => ({ NgapId, IncreaseCode, getTreatmentId: () => "own" })),
    treatmentIncreaseAddingInfos: [
      { Id: "other", MciPalliativeSupport: true },
      { Id: "own", ...treatment },
    ],
  });
}

// An automatic MAU needs exactly one act, so IM with a second act gets none, while IM beside a MAU
// act keeps the manual one. A manual MCI counts at the cabinet too and shuts out the MAU.
test.each<[acts: (string | null)[], Circumstances, increases: string]>([
  [["PSTD"], { date: "31/12/2021" }, "MAU"],
  [["PSTD"], {}, "MCI"],
  [["PSTD"], { at: Cabinet }, "MAU"],
  [["PSTD"], { at: Gratuit }, "MCI"],
  [["PSTD"], { at: null }, "MAU"],
  [["PSTD"], { MciAddingDisabled: true }, "MAU"],
  [["IM"], { MauAddingDisabled: true }, ""],
  [["IM", null], {}, ""],
  [["IM", "MAU"], {}, "MAU"],
  [["MAU", "MCI"], { at: Cabinet }, "MCI"],
  [[null], { MciPalliativeSupport: true, MciAddingDisabled: true }, "MCI"],
  [["NUR"], { MciPalliativeSupport: true, at: Cabinet }, ""],
  [["NUR"], { IncreaseCode: "N" }, "night"],
  [["NUR"], { IncreaseCode: "F" }, ""],
  [["NUR", "MM"], {}, "night"],
  [[], {}, ""],
])("%j %j carries %j", (acts, circumstances, increases) => {
  const manager = session(acts, circumstances);
  const carried = [manager.isMau() && "MAU", manager.isMci() && "MCI", manager.isNightIncrease() && "night"];
  expect(carried.filter(Boolean).join()).toBe(increases);
});

// The first rule of PSTD starts on 01/01/2020, one day after this session: the call throws instead
// of answering false.
test("a session before the act's first rule can't be judged", () => {
  expect(() => session(["PSTD"], { date: "31/12/2019" }).isMau()).toThrow(
    "Aucun NgapRule applicable au 31/12/2019 pour l'acte PSTD",
  );
});

describe("age increases", () => {
  const born = (Birthday: string | null) =>
    Object.assign(new Patient(), { Birthday, BeneficiaryType: BeneficiaryType.Enfant });
  const child = born("10/03/2018");
  const ages = (code: string, fields: Partial<AllowanceBeneficiary> = {}) =>
    row(AllowanceBeneficiary, code, { BeneficiaryType: BeneficiaryType.Enfant, ...fields });
  // Has a higher limit than the row in force, so it would still admit the child at seven if its
  // end date were ignored.
  const ended = ages("MIE", { AgeMaximum: "10:0", EndApplicationDate: day("31/12/2019") });
  const inForce = ages("MIE", { AgeMaximum: "7:0", StartApplicationDate: day("01/01/2020") });
  const allowances = [supportRow("AMI"), supportRow("AIS"), secondaryRow("MIE"), secondaryRow("MIP")];
  const associations = ["MIE", "MIP"].map((code) => row(AllowanceAssociation, code, { SupportCodes: "AMI" }));
  const automatic = (manager: CareSessionIncreaseManager, patient = child, rows = [ended, inForce]) =>
    manager.getAutomaticAgeIncreaseAllowanceCodes(patient, allowances, associations, rows);

  test("the row in force decides, until the seventh birthday", () => {
    // Born on 10/03/2018, the child is six on this day and seven on the next, where the limit
    // "7:0" no longer admits him. Two acts still give a single MIE.
    expect(automatic(session(["IM", "PSTD"], { date: "09/03/2025" }))).toEqual(["MIE"]);
    expect(automatic(session(["IM"], { date: "10/03/2025" }))).toEqual([]);
    expect(automatic(session(["IM"]), child, [ended])).toEqual([]);
  });

  test("an act that both increases accept takes the MIE first", () => {
    // The MIP row has no age limits and so admits both patients; only the limit of the MIE rules
    // out the one born in 1930.
    const rows = [inForce, ages("MIP")];
    expect(automatic(session(["IM"]), child, rows)).toEqual(["MIE"]);
    expect(automatic(session(["IM"]), born("01/01/1930"), rows)).toEqual(["MIP"]);
  });

  test("nothing is added to other acts, beside a manual one, against the treatment or without a birthday", () => {
    // NUR is billed as AIS, a support act that the associations don't list; the other act has no
    // NGAP and so no code.
    expect(automatic(session(["NUR", null]))).toEqual([]);
    expect(automatic(session(["IM", "MIE"]))).toEqual([]);
    expect(automatic(session(["IM"], { MieAddingDisabled: true }))).toEqual([]);
    // The MIP row sets no age limit, yet a patient without a birthday gets nothing.
    expect(automatic(session(["IM"]), born(null), [ages("MIP")])).toEqual([]);
    expect(session(["IM"]).getAutomaticAgeIncreaseAllowanceCodes(child, allowances, null, [inForce])).toEqual([]);
  });

  test("an act takes none when it is on the list of exceptions, or the increase has ended", () => {
    stubEngine({ NgapNamesNurseHelper: { MieMipIncompatibleNgapNames: ["VAC"] } });
    const applies = (name: string | null, rows = allowances) => {
      const byCode = toDictionary(rows, (allowance) => allowance.AllowanceCode);
      const act = name ? ngap(name, {}) : null;
      return isAgeAutomaticIncreaseApplicable("MIE", child, "AMI", act, {
        allowancesByCode: byCode,
        associations,
        beneficiaries: [inForce],
        actDate: day("01/01/2022"),
      });
    };
    expect([applies("IM"), applies("VAC"), applies(null)]).toEqual([true, false, false]);
    // The age row is still in force here; the MIE allowance itself ended the day before the act.
    expect(applies("IM", [secondaryRow("MIE", { EndApplicationDate: day("31/12/2021") })])).toBe(false);
  });
});
