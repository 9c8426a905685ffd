/*
 * Checks the rows of the allowance tables: when a code applies, which acts, ages and risks it
 * accepts, and what validation refuses or changes. The fixture marks its rows as published, so a
 * case about a changed row has to say so. Validation writes to the row that it checks, which is
 * why the last tests read the fields after calling it.
 */
import { describe, expect, test, vi } from "vitest";
import { AllowanceFunctionalGroup } from "../../../codes/acts/AllowanceFunctionalGroup.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { emptyDate } from "../../../foundation/objects/Values.js";
import { day, row, secondaryRow, supportRow } from "../acts.fixture.js";
import { AllowancePrice } from "../prices/AllowancePrice.js";
import { Allowance } from "./Allowance.js";
import { AllowanceAssociation } from "./AllowanceAssociation.js";
import { AllowanceBeneficiary } from "./AllowanceBeneficiary.js";
import { AllowanceDiverse } from "./AllowanceDiverse.js";
import type { AllowanceObject } from "./AllowanceObject.js";
import { AllowanceQualifier } from "./AllowanceQualifier.js";
import { AllowanceSmg } from "./AllowanceSmg.js";
import { AllowanceSpeciality } from "./AllowanceSpeciality.js";

test("an FSE lists acts, flat travel, kilometres and increases in this order", () => {
  // IFI is a support row here, and that is tested before the code, so it ranks with the acts. The
  // other three are secondary and are told apart by their codes.
  const rows = [supportRow("IFI"), secondaryRow("IFA"), secondaryRow("IKM"), secondaryRow("MCI")];
  expect(rows.map((allowance) => allowance.getFseLevel())).toEqual([1, 2, 3, 4]);
});

test("a code may be invoiced until the end of its last day", () => {
  // The empty start date leaves the beginning open, so 1950 passes. The end is stored as midnight
  // but counts for the whole day, so 23:00 passes too, and a missing date is accepted.
  const ami = supportRow("AMI", { StartApplicationDate: emptyDate(), EndApplicationDate: day("31/12/2021") });
  const dates = [day("01/01/1950"), day("31/12/2021", 23), null, day("01/01/2022")];
  expect(dates.map((date) => ami.isAllowanceApplicable(date))).toEqual([true, true, true, false]);
});

describe("the acts that go with a secondary allowance", () => {
  // The cases cover both separators in one list, stray separators that leave blank pieces, an
  // empty list that accepts nothing and a missing list that accepts everything.
  test.each([
    ["AMI - AIS – DI", "AMI, AIS, DI", true],
    [" - AMI- -AMX ", "AMI, AMX", false],
    ["", "", false],
    [null, "Toutes les prestations supports", true],
  ])("%j", (SupportCodes, text, acceptsAis) => {
    const association = row(AllowanceAssociation, "MCI", { SupportCodes });
    expect(association.supportCodesToString()).toBe(text);
    expect(association.isCodeCompatible("AIS", true)).toBe(acceptsAis);
  });

  test("a changed row keeps the published list apart", () => {
    const association = row(AllowanceAssociation, "MCI", { IsCdcSv: false, CdcSvSupportCodes: "AMI" });
    // Only the row's own list is rewritten, in sorted order. DI is then accepted from that list
    // and still refused from the published one, which holds AMI alone.
    association.initCompatibleSupportCodes(["AMI", "AIS", "DI"]);
    expect(association.SupportCodes).toBe("AIS - AMI - DI");
    expect(association.isCodeCompatible("DI", false)).toBe(true);
    expect(association.isCodeCompatible("DI", true)).toBe(false);
  });
});

describe("ages", () => {
  const ages = (AgeMinimum: string | null, AgeMaximum: string | null, code = "MIE") =>
    row(AllowanceBeneficiary, code, { AgeMinimum, AgeMaximum });
  // The bounds of 20 and 30 years are there to be ignored: a MIP row uses its fixed ranges, under
  // 7 and from 80 on.
  const mip = ages("20:0", "30:0", "MIP");

  // A maximum excludes its own day and a minimum includes it. Someone born on 10/03/2016 turns 7
  // on 10/03/2023 and is refused from that day, while someone born on 10/03/1943 turns 80 on it
  // and is accepted.
  test.each([
    ["the eve of the maximum", mip, "10/03/2016", "09/03/2023", true],
    ["the day of the maximum", mip, "10/03/2016", "10/03/2023", false],
    ["the eve of the minimum", mip, "10/03/1943", "09/03/2023", false],
    ["the day of the minimum", mip, "10/03/1943", "10/03/2023", true],
    ["a birth on a leap day", ages("1:0", ""), "29/02/2020", "28/02/2021", true],
    ["below both bounds", ages("0:6", "3:0"), "10/03/2023", "09/09/2023", false],
    ["between both bounds", ages("0:6", "3:0"), "10/03/2023", "10/09/2023", true],
    ["before the birth", ages(null, null), "10/03/2023", "09/03/2023", false],
  ])("%s", (_, range, birthday, date, fits) => {
    // The act takes place at nine and the birthday is at midnight, so the hour must not shift the
    // result on the day of a bound or on its eve.
    expect(range.isAgeCompatible(day(birthday), day(date, 9))).toBe(fits);
  });

  // The MIP starts at 0 because its first range has no minimum, and has no maximum because its
  // second range is open. For "3:6" the text drops the months but the number keeps them, as 42 /
  // 12 = 3.5.
  test.each([
    [mip, "moins de 7 ans ou au moins 80 ans", 0, null, ""],
    [ages("0:6", "3:6"), "entre 6 mois et 3 ans", 0.5, 3.5, "C"],
    [ages(null, ""), "", 0, null, "C"],
  ])("range %#", (range, ...expected) => {
    const bounds = [range.getMinimumAgeInYears(), range.getMaximumAgeInYears()];
    expect([range.getAgeRangeText(), ...bounds, range.getAgeForcingIndicator()]).toEqual(expected);
  });
});

test("each risk has its own flag, and prevention has none", () => {
  const { None, Disease, Maternity, WorkAccident, FreeCare, Prevention } = RiskType;
  // Lists the risks that a row accepts, in the order of the array below, so one comparison also
  // shows that the other risks are refused.
  const allowed = (fields: Partial<AllowanceDiverse>) =>
    [None, Disease, Maternity, WorkAccident, FreeCare, Prevention].filter((risk) =>
      row(AllowanceDiverse, "AMI", fields).isRiskTypeAllowed(risk),
    );
  expect(allowed({ MaladyAllowed: true, MaternityAllowed: true })).toEqual([Disease, Maternity]);
  expect(allowed({ MaladyAllowed: true, WorkAccidentAllowed: true })).toEqual([Disease, WorkAccident]);
  expect(allowed({ FreeMedicalCareAllowed: true })).toEqual([FreeCare]);
});

test.each([
  ["VAC", 1, 1, true],
  ["VAC", 1, 2, false],
  ["VAC", 2, 1, false],
  ["AMI", 1, 1, false],
])("the holiday increase within the price of %s %d x %d", (code, quantity, coefficient, isIncluded) => {
  // The row leaves its own compatibility flags at null, so the result rests on the price alone:
  // just VAC with quantity 1 and coefficient 1 includes the increase.
  const diverse = row(AllowanceDiverse, code);
  expect(diverse.isPublicHolidayCompatibleOrIncludedInAllowancePrice(quantity, coefficient)).toBe(isIncluded);
  expect(diverse.isNightCompatibleOrIncludedInAllowancePrice()).toBe(false);
});

describe("an edited row", () => {
  // Turns the outcome into one comparable value: true for success, otherwise the refused property
  // and the title of its message. The callback must have run exactly once by the time
  // validateInputs returns.
  function validate(edited: AllowanceObject): string | true | undefined {
    const callback = vi.fn();
    edited.validateInputs(callback);
    expect(callback).toHaveBeenCalledOnce();
    const result = callback.mock.lastCall?.[0];
    return result.success || `${result.invalidModelProperty}: ${result.invalidMsgBoxInfo.title}`;
  }

  const ApplicationDate = day("01/01/2020");

  // Validation reports one problem at a time, so each case fills in what the earlier checks want
  // in order to reach the next. NotApplicable counts as a chosen functional group, unlike None,
  // and a null maximum coefficient skips the comparison with the minimum.
  test.each([
    [new Allowance(), "AllowanceCode: Code prestation requis"],
    [new AllowanceSmg("Sélectionner une valeur", true), "AllowanceCode: Code prestation requis"],
    [row(Allowance, "AMI"), "AllowanceType: Type requis"],
    [supportRow("AMI"), "FunctionalGroup: Groupe fonctionnel requis"],
    [supportRow("AMI", { FunctionalGroup: AllowanceFunctionalGroup.NotApplicable }), true],
    [row(AllowanceAssociation, "MCI"), "SupportCodes: Prestations Support requises"],
    [row(AllowanceBeneficiary, "MIE"), "BeneficiaryType: Qualité du bénéficiaire requis"],
    [row(AllowanceDiverse, "AMI", { CoeffMinimumValue: 1 }), "CoeffMaximumValue: Coefficient incohérent"],
    [row(AllowanceDiverse, "AMI", { CoeffMinimumValue: 1, CoeffMaximumValue: null }), true],
    [row(AllowanceQualifier, "AMI"), "QualifierCode: Qualificatif de dépense requis"],
    [row(AllowanceSpeciality, "AMI", { AgreementRequired: null }), "AgreementRequired: Soumission à DAP requis"],
    [row(AllowanceSpeciality, "AMI"), true],
    [row(AllowancePrice, "AMI", { SpecialityCode: SpecialityCode.None }), "SpecialityCode: Code Spécialité requis"],
    [row(AllowancePrice, "AMI", { ApplicationDate: emptyDate() }), "ApplicationDate: Date d'application requise"],
    [row(AllowancePrice, "AMI", { ApplicationDate }), "Price: Tarif requis"],
  ])("%# gives %s", (edited, outcome) => {
    expect(validate(edited)).toBe(outcome);
  });

  test("is stored without zero ages and without missing prices", () => {
    const fields = { BeneficiaryType: BeneficiaryType.Assure, AgeMinimum: "0:0", AgeMaximum: "" };
    const ages = row(AllowanceBeneficiary, "MIE", fields);
    // One price is enough: the overseas price lets the row pass and the missing one becomes 0,
    // whereas a row without either is refused above.
    const price = row(AllowancePrice, "AMI", { ApplicationDate, Price: null, PriceDomTom: 3.3 });
    expect([validate(ages), validate(price)]).toEqual([true, true]);
    expect([ages.AgeMinimum, ages.AgeMaximum, price.Price]).toEqual([null, null, 0]);
  });

  test("counts as published only if the server already has it", () => {
    // Both rows start as published. The one without an Id and a timestamp loses the mark when it
    // is validated.
    const [copy, stored] = [supportRow("AMI"), supportRow("AMI", { Id: "1", TimeStampDatas: "v1" })];
    validate(copy);
    validate(stored);
    expect([copy.IsCdcSv, stored.IsCdcSv]).toEqual([false, true]);
  });
});
