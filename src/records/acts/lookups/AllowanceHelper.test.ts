/*
 * Checks the searches and checks that `AllowanceHelper` gathers, mostly against one small set of
 * tables. The first tests cover single rows, code lists and the support acts of an increase; the
 * next group picks a beneficiary row by age and date, from rows of its own. The last group covers
 * forcing, where a check answers through a callback that may run again once the user has replied,
 * so `record` keeps each answer in order.
 */
import { describe, expect, test } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { eCndaMode } from "../../../codes/runtime/eCndaMode.js";
import type { InputsValidationResult } from "../../../services/popups/InputsValidationResult.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { day, row, secondaryRow, supportRow } from "../acts.fixture.js";
import { AllowanceAssociation } from "../allowances/AllowanceAssociation.js";
import { AllowanceBeneficiary } from "../allowances/AllowanceBeneficiary.js";
import { AllowanceDiverse } from "../allowances/AllowanceDiverse.js";
import { AllowanceSpeciality } from "../allowances/AllowanceSpeciality.js";
import * as AllowanceHelper from "./AllowanceHelper.js";

const { Infirmier, MasseurKine } = SpecialityCode;
const { Travel, SD_SMG } = AllowanceFunctionalGroup;

/**
 * The odd rows serve particular cases: AIS ended in 2019, AMK and IFS belong to another
 * speciality, and OWN and BARE were added by the practice. OWN has a row in `allowanceDiverses`
 * and BARE has none, which sets their outcomes apart under forcing.
 */
const tables = {
  allowances: [
    supportRow("DI"),
    supportRow("AMI"),
    supportRow("AIS", { EndApplicationDate: day("31/12/2019") }),
    supportRow("AMK"),
    supportRow("IFI", { FunctionalGroup: Travel }),
    secondaryRow("IFS", { FunctionalGroup: Travel }),
    secondaryRow("IFA", { FunctionalGroup: Travel }),
    secondaryRow("SGA", { FunctionalGroup: SD_SMG }),
    secondaryRow("MFD"),
    secondaryRow("MCI"),
  ],
  allowanceSpecialities: [
    ...["DI", "AMI", "AIS", "IFI", "IFA", "SGA", "MFD", "MCI"].map((code) => row(AllowanceSpeciality, code)),
    ...["AMK", "IFS"].map((code) => row(AllowanceSpeciality, code, { SpecialityCode: MasseurKine })),
    ...["OWN", "BARE"].map((code) => row(AllowanceSpeciality, code, { IsCdcSv: false })),
  ],
  allowanceDiverses: [
    row(AllowanceDiverse, "AMI", { CoeffMinimumValue: 1 }),
    row(AllowanceDiverse, "AIS", { CoeffMinimumValue: 1, CoeffMaximumValue: 3 }),
    row(AllowanceDiverse, "DI", { CoeffMinimumValue: 1, CoefficientRequired: false }),
    row(AllowanceDiverse, "AMK", { CoeffMinimumValue: 1 }),
    row(AllowanceDiverse, "OWN"),
  ],
};

test("a code has at most one row", () => {
  expect(AllowanceHelper.getAllowance(tables.allowances, "BSA")).toBeNull();
  expect(() => AllowanceHelper.getAllowance([supportRow("AMI"), supportRow("AMI")], "AMI")).toThrow(
    "2 actes correspondent à la clé AMI",
  );
});

test("the code lists of a speciality are sorted, and hold only its own codes", () => {
  // IFS is left out as a code of the other speciality, SGA because its functional group isn't
  // `Travel`.
  expect(AllowanceHelper.getSpecialityIfdCodes(tables, Infirmier)).toEqual(["IFA", "IFI"]);
  expect(AllowanceHelper.isManyIfdCodes(tables, MasseurKine)).toBe(false);
  // AIS stays in the list although its row has ended, while the travel codes, SGA and MFD are left
  // out.
  expect(AllowanceHelper.getSpecialityPraticableAllowanceCodes(tables, Infirmier)).toEqual(["AIS", "AMI", "DI", "MCI"]);
});

test("increases and unknown codes are no support acts", () => {
  const cares = ["MCI", "AMI", "XYZ", null, "DI"].map((AllowanceCode) => ({ AllowanceCode }));
  expect(AllowanceHelper.getSupportTreatmentCares(tables, cares)).toEqual([cares[1], cares[4]]);
});

// The MAU has no association row here, so every support act in force on the date fits; AIS had
// ended by then. The MCI is limited to its listed codes, which come back in the order of the
// allowances: DI before AMK. A speciality then removes the codes of others, such as AMK.
test.each([
  ["MAU", false, null, ["DI", "AMI", "AMK", "IFI"]],
  ["MAU", false, Infirmier, ["DI", "AMI", "IFI"]],
  ["MCI", false, null, ["DI", "AMK"]],
  ["MCI", false, Infirmier, ["DI"]],
  ["MCI", true, Infirmier, ["AMI"]],
])("the supports of %s, published only: %s, speciality %s", (code, fromCdcSv, speciality, codes) => {
  // The two lists share no code, so the result shows which one was read: `CdcSvSupportCodes` when
  // only published codes are wanted, `SupportCodes` otherwise.
  const fields = { IsCdcSv: false, SupportCodes: "AMK - AIS - DI", CdcSvSupportCodes: "AMI" };
  const query = [
    tables.allowances,
    [row(AllowanceAssociation, "MCI", fields)],
    code,
    day("01/03/2024"),
    fromCdcSv,
  ] as const;
  const found = speciality
    ? AllowanceHelper.getCompatibleSupportAllowances(...query, tables.allowanceSpecialities, speciality)
    : AllowanceHelper.getCompatibleSupportAllowances(...query);
  expect(found.map((allowance) => allowance.AllowanceCode)).toEqual(codes);
});

describe("the row of a patient's age", () => {
  const from = (AgeMinimum: string, start: string, end: string | null, IsCdcSv = true) =>
    row(AllowanceBeneficiary, "BSA", {
      BeneficiaryType: BeneficiaryType.Assure,
      AgeMinimum,
      StartApplicationDate: day(start),
      EndApplicationDate: end ? day(end) : null,
      IsCdcSv,
    });
  const find = (birthday: string, ...rows: AllowanceBeneficiary[]) =>
    AllowanceHelper.getAllowanceBeneficiary(rows, "BSA", BeneficiaryType.Assure, birthday, day("30/06/2022", 18));

  // Born in 1938, the patient is 84 on 30/06/2022, below both limits: a lower limit that starts
  // the next day is already taken, one that starts in November isn't. Born in 1930, the patient is
  // 92, meets the limit in force and keeps that row, which still counts on its last day.
  test.each([
    ["01/01/1938", "01/07/2022", "85:0"],
    ["01/01/1938", "01/11/2022", "90:0"],
    ["01/01/1930", "01/07/2022", "90:0"],
  ])("born %s, with a lower limit from %s on", (birthday, start, limit) => {
    const rows = [from("90:0", "01/01/2020", "30/06/2022"), from("85:0", start, null)];
    expect(find(birthday, ...rows)?.AgeMinimum).toBe(limit);
  });

  test("the latest published row that fits replaces the practice's own", () => {
    const published = [from("90:0", "01/01/2020", "31/12/2020"), from("88:0", "01/01/2021", "31/12/2021")];
    const own = from("80:0", "01/01/2022", null, false);
    // At 92 the patient meets both published limits, and the later row wins although it ended in
    // 2021.
    expect(find("01/01/1930", ...published, own)).toBe(published[1]);
    // At 82 only the practice's limit of 80 is met, so its own row stays.
    expect(find("01/01/1940", ...published, own)).toBe(own);
    // Without an own row in force to replace, the ended published rows give nothing.
    expect(find("01/01/1930", ...published)).toBeNull();
  });

  // Both rows are open-ended and so overlap on the date; their different age limits don't prevent
  // the error.
  test("two rows in force are an error of the table", () => {
    expect(() => find("01/01/1930", from("90:0", "01/01/2020", null), from("85:0", "01/01/2021", null))).toThrow(
      "contient des doublons\r\n- pour la prestation BSA\r\n- pour le type 0\r\n- à la date 30/06/2022",
    );
  });
});

describe("forcing", () => {
  // `outcomes` sums up each call of the callback in a word or in the title of its message box, so
  // a test can compare the whole sequence. A result that must be forced and yet fails gets a text
  // of its own, which no case expects.
  function record(check: (callback: AllowanceHelper.ForcingCallback) => void) {
    const results: InputsValidationResult[] = [];
    const outcomes: string[] = [];
    check((result, mustForce) => {
      results.push(result);
      if (mustForce) outcomes.push(result.success ? "forced" : "forced, but failed");
      else outcomes.push(result.success ? "passed" : (result.invalidMsgBoxInfo?.title ?? "refused"));
    });
    return { results, outcomes };
  }
  const checkCoefficient = (code: string, coefficient: number, isForced = false) =>
    record((callback) =>
      AllowanceHelper.checkAllowanceCoefficientForcing(
        isForced,
        tables,
        code,
        Infirmier,
        coefficient,
        "Soin 1",
        callback,
      ),
    );
  const checkCode = (code: string, isForced = false) =>
    record((callback) =>
      AllowanceHelper.checkAllowanceSpecialityForcing(isForced, tables, code, Infirmier, "", callback),
    );
  const question = AllowanceHelper.checkAllowanceCoefficientForcingTitle;

  // The limits are inclusive, so AIS passes at 3, and a missing maximum leaves AMI open upwards at
  // 40. DI passes below its minimum because its coefficient isn't required. AMK fails on its code,
  // which isn't one of this speciality.
  test.each([
    ["AMI", 40, "passed"],
    ["AMI", 0.5, question],
    ["AIS", 3, "passed"],
    ["AIS", 4, question],
    ["DI", 0.5, "passed"],
    ["AMK", 0.5, "Prestation « AMK » inconnue (table SV 1 et 2)"],
  ])("%s %d: %s", (code, coefficient, outcome) => {
    expect(checkCoefficient(code, coefficient).outcomes).toEqual([outcome]);
    // Once forced, an act passes whatever the tables say, even with the unknown AMK.
    expect(checkCoefficient(code, coefficient, true).outcomes).toEqual(["passed"]);
  });

  test.each([
    ["Oui", "forced"],
    ["Non", "refused"],
  ])("the answer %s comes in a second call", (button, outcome) => {
    const host = HostDouble.install();
    const { results, outcomes } = checkCoefficient("AIS", 3.5);
    expect(results[0]?.invalidMsgBoxInfo?.message).toBe(
      "En principe, le coefficient pour la prestation « AIS » doit être situé entre 1 et 3.\n\n" +
        "Or, le coefficient a la valeur 3.5.\n\nSoin 1\n\nDésirez-vous forcer cette règle ?",
    );
    // The first call only carries the question. Showing its box and pressing a button triggers the
    // second call, so `outcomes` must hold both, in this order.
    results[0]?.showInvalidMsgBox();
    host.press(button);
    expect(outcomes).toEqual([question, outcome]);
  });

  // A code that the practice added is forced without a question outside test mode, but refused
  // within it. BARE is stopped earlier, for want of a row in table 4, and AMK because the
  // speciality doesn't have it.
  test.each([
    ["AMI", eCndaMode.Enabled, "passed"],
    ["OWN", eCndaMode.Disabled, "forced"],
    ["OWN", eCndaMode.Enabled, "Prestation incompatible avec la spécialité du PS"],
    ["BARE", eCndaMode.Disabled, "Données manquantes pour la prestation « BARE » (table SV 4)"],
    ["AMK", eCndaMode.Enabled, "Prestation « AMK » inconnue (table SV 1 et 2)"],
  ])("the code %s in test mode %d: %s", (code, cndaMode, outcome) => {
    configure({ cndaMode });
    expect(checkCode(code).outcomes).toEqual([outcome]);
    expect(checkCode(code, true).outcomes).toEqual(["passed"]);
  });

  test("a keyed-in code is no markup", () => {
    // The code reaches the message as escaped text, and only the surrounding `strong` element is
    // real markup.
    expect(checkCode("<b>").results[0]?.invalidMsgBoxInfo?.message).toContain("<strong>&lt;b&gt;</strong>");
  });
});
