/*
 * Checks the rate that SchemaST.getAmoRateInfosForCoverage gives for a coverage code or text,
 * against the simulated nurse tables and further rows added by each suite. The first suite
 * compares the rate, the exemption code and the coverage of the result; the second puts competing
 * rows under one coverage code and looks only at whose rate comes out. Both rely on the fallback
 * to the base rate of 60 %, which is how a search without a result shows itself.
 */
import { describe, expect, it } from "vitest";
import { Reimbursement, ReimbursementType, Response, SearchInList } from "../../../codes/amo/AmoRateSearch.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AmoRateGettingContext } from "../../../invoicing/referenceData/AmoRateGettingContext.js";
import type { AmoCoverage } from "../../../records/amo/coverages/AmoCoverage.js";
import { AmoCoverageAllowance } from "../../../records/amo/coverages/AmoCoverageAllowance.js";
import { AmoCoverageSpeciality } from "../../../records/amo/coverages/AmoCoverageSpeciality.js";
import { aldCoverageText } from "../../../simulation/referenceData/nurse/coverages.js";
import type { AmoRateInfos } from "./AmoRateInfos.js";
import { aBillingContext } from "./pricing.fixture.js";
import { SchemaST } from "./SchemaST.js";

const { Infirmier } = SpecialityCode;

/** Unlike a billing context, it simulates an AMI for a nurse. */
const tablesWith = (...coverages: Partial<AmoCoverage>[]) =>
  buildWithProperties(aBillingContext(...coverages), AmoRateGettingContext);

/**
 * A result without a text shows its code, which is 0 once the base rate has replaced the coverage.
 */
const summary = (rate: AmoRateInfos) => [rate.amoRate, rate.exemptionCode, rate.coverageText || rate.coverageCode];

describe("the rate of a coverage", () => {
  // A row with these values sends the search on to coverage 101, so 102 and "Renvoi" are both
  // expected to give 100 % with exemption "5", as 101 itself does.
  const redirect = { ExemptionType: ReimbursementType.CoverageCode, CoverageCodeResponse: 101 };
  // What a row leaves out comes from coverageRow, such as speciality 24 and its list of regimes.
  // Coverage 120 is listed for speciality 26 instead, so a nurse doesn't get its 95 %.
  const context = tablesWith(
    { CoverageCode: 102, CoverageText: "Renvoi", ...redirect },
    { CoverageCode: 104, CoverageText: "Taux FSV", Rate: 80, ExemptionCode: "9" },
    { CoverageText: "FSV Alsace", Rate: 80, ExemptionCode: "9" },
    { CoverageCode: 105, Rate: 90, ExemptionCode: " " },
    { CoverageCode: 300, ReimbursementType: Reimbursement.No },
    { CoverageCode: 1000, ExemptionType: ReimbursementType.DefaultRate },
    { CoverageCode: 120, Rate: 95, SpecialityList: "26" },
  );

  // Coverage 300 stays at 0 % because a refusal of reimbursement isn't raised to the base rate.
  // "Taux FSV" under regime 05, which the row doesn't list, does fall back to 60 %.
  it.each<[number | string, string | null, boolean, (number | string)[]]>([
    [100, null, false, [60, "0", 100]],
    [101, null, false, [100, "5", 101]],
    [10100, null, true, [100, "4", 10100]],
    [10100, null, false, [60, "0", 10100]],
    [101, null, true, [60, "0", 0]],
    [102, null, false, [100, "5", 102]],
    [105, null, false, [90, "0", 105]],
    [120, null, false, [60, "0", 0]],
    [300, null, false, [0, "0", 300]],
    [1000, null, false, [80, "0", 1000]],
    ["Non exonéré", "10", false, [80, "0", "Non exonéré"]],
    [aldCoverageText, null, true, [100, "4", aldCoverageText]],
    [aldCoverageText, "00", false, [60, "0", aldCoverageText]],
    ["Taux FSV", "01", false, [80, "9", "Taux FSV"]],
    ["Taux FSV", "05", false, [60, "0", 0]],
    ["FSV Alsace", "01", false, [90, "9", "FSV Alsace"]],
    ["Renvoi", "01", false, [100, "5", "Renvoi"]],
  ])("%s in regime %s, related to the ALD: %s", (coverage, regime, isAld, expected) => {
    expect(summary(SchemaST.getAmoRateInfosForCoverage(context, coverage, Infirmier, regime, isAld))).toEqual(expected);
  });

  // Failures of the coverage search are swallowed, so an error reaches the caller only when the
  // last resort is missing too.
  it("fails without the base rate of the speciality's usual act", () => {
    expect(() => SchemaST.getAmoRateInfosForCoverage(context, 100, SpecialityCode.MasseurKine)).toThrow(
      "pour le code prestation <strong>AMC</strong>",
    );
  });
});

describe("among the rows of a coverage", () => {
  const { Yes, No } = Response;
  const [listed, unlisted] = [SearchInList.Yes, SearchInList.No];
  // A field left out reaches the rules as a default: no accident, no SNCF prescriber, and a
  // prescriber in MedecineGenerale.
  type Care = { avp?: boolean; sncf?: boolean; prescriber?: number; allowance?: string };

  // The row that must win pays 90 %; a search that fails gives the base rate of 60 %.
  it.each<[string, Care, Partial<AmoCoverage>, Partial<AmoCoverage>[]]>([
    ["an accident takes its own", { avp: true }, { AccidentResponse: Yes }, [{}, { AccidentResponse: No }]],
    ["an accident without one takes that of other care", { avp: true }, { AccidentResponse: No }, [{}]],
    ["other care never takes that of an accident", {}, {}, [{ AccidentResponse: Yes }]],
    ["an SNCF prescriber takes their own", { sncf: true }, { PrescriberResponse: Yes }, [{}]],
    ["an SNCF prescriber never takes that of the others", { sncf: true }, {}, [{ PrescriberResponse: No }]],
    ["a listed prescriber", { prescriber: 3 }, { PrescriberType: listed }, [{}, { PrescriberType: unlisted }]],
    ["an unlisted prescriber", { prescriber: 5 }, { PrescriberType: unlisted }, [{}, { PrescriberType: listed }]],
    ["a listed allowance", { allowance: "AMI" }, { AllowanceType: listed }, [{}, { AllowanceType: unlisted }]],
    ["an unlisted allowance", {}, { AllowanceType: unlisted }, [{}, { AllowanceType: listed }]],
    ["the accident weighs more than the prescriber", {}, { AccidentResponse: No }, [{ PrescriberResponse: No }]],
    ["a dead end is left", {}, {}, [{ AccidentResponse: No, AllowanceType: listed }]],
  ])("%s", (_name, { avp, sncf, prescriber, allowance = "AIS" }, winner, others) => {
    // The winner goes in after its rivals, so it can't win by merely coming first. A result of 70
    // means that a wrong row was chosen, and 60 that none was.
    const context = tablesWith(...others.map((row) => ({ ...row, CoverageCode: 401, Rate: 70 })), {
      ...winner,
      CoverageCode: 401,
      Rate: 90,
    });
    // Speciality 3 is on the list of coverage 401, so prescriber 3 counts as listed and prescriber
    // 5 as unlisted.
    context.amoCoverageSpecialities = [
      Object.assign(new AmoCoverageSpeciality(), { CoverageCode: 401, SpecialityCode: 3 }),
    ];
    // The act being priced is an AMI, so it is listed only where a case passes "AMI" and not with
    // the default "AIS". In the dead end case, the 70 % row fits the accident answer but wants a
    // listed act, and the search has to come back to the general row.
    context.amoCoverageAllowances = [
      Object.assign(new AmoCoverageAllowance(), { CoverageCode: 401, AllowanceCode: allowance }),
    ];
    expect(
      SchemaST.getAmoRateInfosForCoverage(context, 401, Infirmier, null, false, avp, prescriber, sncf).amoRate,
    ).toBe(90);
  });
});
