/*
 * Checks that the sample reference data fits together and survives the way a client receives it.
 * Some tests send a request to the mock options, others build records from the raw rows and ask
 * them the questions that the invoicing rules ask. The list of acts is shared by the tests, so the
 * one that adds an act also takes it out. The last tests compare computed holidays, ceilings,
 * formulas and accident tables with known results.
 */
import { describe, expect, it, onTestFinished } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { eNgapType } from "../../codes/acts/eNgapType.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { buildParamJSon } from "../../foundation/objects/Json.js";
import { TreatmentEditingContext } from "../../invoicing/referenceData/TreatmentEditingContext.js";
import { day, ngap } from "../../records/acts/acts.fixture.js";
import { getPmss } from "../../records/acts/getPmss.js";
import { AmcConvention } from "../../records/amc/normedFiles/AmcConvention.js";
import { verdict } from "../../records/settings/settings.fixture.js";
import { getAmcFormulas, getPmsses } from "./amcFormulas.js";
import * as invoiceMockOptionsBig from "./invoiceMockOptionsBig.js";
import { addNgap, getNgaps, getNgapsMockOptions, removeNgap } from "./ngapMockOptionsBig.js";
import { getPublicHolidays } from "./publicHolidays.js";
import { buildRows } from "./storedRows.js";
import { getAmoRefusingAvpFses, getAmoRegimeAcceptingAtFses } from "./WorkAccidentSvTables.js";

describe("the stored contexts", () => {
  it("answer for the speciality of the request, and only for nurses", () => {
    // The configured speciality is deliberately not the nurse's. The first request names 24 and
    // gets nurse data all the same; the second names none, falls back on the configured 26 and
    // fails.
    configure({ specialityCode: SpecialityCode.MasseurKine });
    const rates = invoiceMockOptionsBig.getAmoRateGettingContextMockOptions();
    const url = "/api/Invoice/GetAmoRateGettingContext";

    // One more letter in the address is enough for the filter to refuse it.
    expect([rates.filter({ url }), rates.filter({ url: `${url}s` })]).toEqual([true, false]);
    expect(rates.response({ url, params: { _specialityCode: 24 } })).toHaveProperty("Data.amoCoverages.length", 4);
    // This request names no speciality.
    expect(() => invoiceMockOptionsBig.getAmcNormedTablesManagerMockOptions().response({ url })).toThrow(
      "pas de données pour la spécialité 26",
    );
  });

  it("arrive whole as JSON", () => {
    // Going through text drops shared references and prototypes, so what is built below rests on
    // the data alone.
    const json = buildParamJSon(invoiceMockOptionsBig.getTreatmentEditingContextServerData_IF());
    const context = buildWithProperties(JSON.parse(json), TreatmentEditingContext);

    // The nurse is written twice in the text, yet both properties must end up as one object, or a
    // change to one would miss the other. The second pair is the nurse with a card.
    const pairs = context.hpExecutes.map((pair) => [pair.HolderHp === pair.PhysicalHp, pair.PhysicalHp?.SmartcardRead]);
    expect(pairs).toEqual([
      [true, false],
      [true, true],
    ]);
    const nurse = context.hpExecutes[1]?.HolderHp;
    // The card holds the number in two parts, 34620002 and the key 5, which must join up to her
    // 346200025.
    expect(nurse?.HpSmartcard?.HpSmartcardContext?.getInvoicingNumber()).toBe(nurse?.InvoicingNumber);
    // No holidays are requested here, so those of 2040 have to be part of the context.
    expect(context.increaseManager.isHoliday(day("14/07/2040")).isHoliday).toBe(true);
  });

  it("hold the rows that the rules ask of every act's code", () => {
    const context = invoiceMockOptionsBig.getTreatmentEditingContext();
    const { allowances, allowanceSpecialities, allowanceDiverses, allowanceQualifiers } = context;

    // An act added to the sample lists with a code that has no allowance entry fails here. The
    // flag shows that the rows passed through `publishedRows`.
    for (const act of getNgaps()) {
      const code = act.defaultAllowanceCode(day("15/03/2021"));
      for (const table of [allowances, allowanceSpecialities, allowanceDiverses, allowanceQualifiers]) {
        expect(table).toContainEqual(expect.objectContaining({ AllowanceCode: code, IsCdcSv: true }));
      }
    }
    // A second call gives the same object, so a change made to the context lasts beyond the call.
    expect(invoiceMockOptionsBig.getTreatmentEditingContext()).toBe(context);
  });
});

it("stores conventions that a user could have entered", () => {
  const { conventions } = invoiceMockOptionsBig.getAmcNormedTablesManagerServerData_IF();

  // `verdict` runs on built conventions, since raw rows have no methods to validate them.
  expect(buildRows(conventions, AmcConvention).map(verdict)).toEqual(["valid", "valid", "valid"]);
});

describe("the stored acts", () => {
  // Asks through the mock options as a client would, so the choice by type is tested too. The
  // parameter is a plain number to let a test send a type that doesn't exist, such as 9.
  const namesOf = (Type: number) => {
    const answer = getNgapsMockOptions().response({ url: "Ngap/ReadDatas", params: { Type } });
    return (answer as { Data: { NgapName: string }[] }).Data.map((act) => act.NgapName);
  };

  it("are answered by type, and hold the IFI once", () => {
    expect(namesOf(eNgapType.RemoteInspection)).toEqual(["TLS", "TLL", "TLD"]);
    expect(namesOf(eNgapType.IPA)).toContain("IFI");
    // The prefix also catches IFIMP, which shows that the two are kept apart and that IFI isn't
    // doubled.
    expect(namesOf(eNgapType.All).filter((name) => name.startsWith("IFI"))).toEqual(["IFI", "IFIMP"]);
    expect(() => namesOf(9)).toThrow("KelmEnums.eNgapType");
  });

  it("show what a scenario adds in the whole list only", () => {
    // Registered before the act is added, so the shared list is restored even if an expectation
    // fails. After a full run the act is already gone and this does nothing.
    onTestFinished(() => removeNgap("VAC"));
    addNgap(ngap("VAC", {}));

    // Added acts go to the end, behind the stored ones.
    expect(namesOf(eNgapType.All).at(-1)).toBe("VAC");
    expect(namesOf(eNgapType.Standard)).not.toContain("VAC");
    expect(() => addNgap(ngap("IM", {}))).toThrow("Il existe déjà un acte Ngap ayant le nom IM.");
    removeNgap("VAC");
    expect(namesOf(eNgapType.All)).not.toContain("VAC");
  });
});

// In 1981 the late full moon falls on Saturday 18 April; without the correction it would be Sunday
// the 19th, and Easter a week late. In 2021 the full moon is itself a Sunday.
it.each([
  [2016, "03-28"],
  [2019, "04-22"],
  [2021, "04-05"],
  [2024, "04-01"],
  [2038, "04-26"],
  [1981, "04-20"],
])("Easter Monday of %i is %s", (year, date) => {
  // Index 2 is Easter Monday in the order of the `holidays` list.
  expect(getPublicHolidays(year)[2]?.Date).toBe(`${year}-${date}T00:00:00.000Z`);
});

it("gives the ceiling of each year, and formulas that the engine can apply", () => {
  // The first date lies before the stored ceilings and must give undefined, not the nearest
  // amount. The two dates around the turn of 2012 must give different amounts.
  const ceilings = ["31/12/2004", "31/12/2011", "15/06/2012", "20/03/2021"].map(
    (date) => getPmss(getPmsses(), day(date))?.Amount,
  );
  const amounts = getAmcFormulas().map((formula) => [
    formula.Code,
    formula.calculateAmcAmount({ conventionalPrice: 10, ReimbursableBasis: 10, TotalAmo: 6, TotalAmount: 20 }, 0),
  ]);

  expect(ceilings).toEqual([undefined, 2946, 3031, 3218]);
  expect(amounts).toEqual([
    ["052", 4],
    ["060", 10],
    ["020", 4],
  ]);
});

it("builds the accident tables anew at each call", () => {
  const accepting = getAmoRegimeAcceptingAtFses().filter((row) => row.AtFseAccepted);

  expect(accepting.map((row) => row.getFormattedRegimeCodeText())).toEqual(["01"]);
  // Nine distinct identifiers show that no two rows share one.
  expect(new Set(getAmoRefusingAvpFses().map((row) => row.Id)).size).toBe(9);
  // Fresh rows let a test alter one without touching the next caller's.
  expect(getAmoRefusingAvpFses()[0]).not.toBe(getAmoRefusingAvpFses()[0]);
});
