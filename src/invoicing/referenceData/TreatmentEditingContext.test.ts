/*
 * Checks the treatment tables as they are built from plain replies: the days that allow a holiday
 * increase, what survives a rebuild, and how null tables, prices and act choices turn out. Cases
 * go through build, so the context's mappings and its finishing step have run before anything is
 * expected. The one case that loads a further year answers the request by hand through the server
 * double.
 */
import { expect, it } from "vitest";
import { AllowanceType } from "../../codes/acts/AllowanceType.js";
import { SpecialityCode } from "../../codes/people/professionals/SpecialityCode.js";
import { buildWithProperties } from "../../foundation/model/Prototype.js";
import { ServerDouble } from "../../foundation/requests/ServerDouble.fixture.js";
import { day } from "../../records/acts/acts.fixture.js";
import { TreatmentEditingContext } from "./TreatmentEditingContext.js";

const { Infirmier, MasseurKine } = SpecialityCode;
const build = (reply: object) => buildWithProperties(reply, TreatmentEditingContext);
const act = (AllowanceCode: string, type = AllowanceType.Support) => ({ AllowanceCode, AllowanceType: type });

it("allows the holiday increase on holidays, Saturdays and Sundays of the years that it has loaded", () => {
  const server = ServerDouble.install();
  const { increaseManager } = build({ publicHolidayDates: ["2024-05-01T00:00:00"] });
  const isAllowed = (date: string) => increaseManager.isPublicHolidayIncreaseAllowed(day(date, 9), Infirmier);
  // A listed Wednesday, a plain Thursday, a Saturday and a Sunday. One date of 2024 is enough for
  // that year to count as loaded, so the Thursday gives false instead of throwing.
  expect(["01/05/2024", "02/05/2024", "04/05/2024", "05/05/2024"].map(isAllowed)).toEqual([true, false, true, true]);

  const answers: boolean[] = [];
  increaseManager.loadForYear(day("01/01/2025"), (success) => answers.push(success));
  // The double holds the request until it is told to reply, so 2025 is still missing here, and
  // asking about it throws rather than answering false.
  expect(() => isAllowed("01/01/2025")).toThrow("Les jours fériés de l'année 2025 n'ont pas été chargée.");
  server.sent[0]?.reply({ Data: ["2025-01-01T00:00:00"] });
  expect(server.sent).toMatchObject([{ url: "PublicHoliday/GetActivatedPublicHolidayDates", params: { year: 2025 } }]);
  expect([answers, isAllowed("01/01/2025")]).toEqual([[true], true]);
});

it("hands its holidays, Saturday rows and codification on to a context that is rebuilt from it", () => {
  // The inner context is itself the reply, so its lists arrive as _publicHolidayDates and
  // _specialitySaturdayIncreases, not under the names that the server uses.
  const copy = build(
    build({
      publicHolidayDates: ["2024-05-01T00:00:00"],
      specialitySaturdayIncreases: [{ SpecialityCode: Infirmier, IsIncreaseOnSaturdayUnallowable: true }],
      amoCodificationManager: { svAmoCodifications: [{ RegimeCode: "03", CaisseCode: "001", CentreCode: "????" }] },
    }),
  );
  const isAllowed = (date: string) => copy.increaseManager.isPublicHolidayIncreaseAllowed(day(date), Infirmier);
  // The Saturday is refused only because the speciality's row came along; the first test, without
  // such a row, allows it.
  expect(["01/05/2024", "04/05/2024"].map(isAllowed)).toEqual([true, false]);
  expect(copy.amoCodificationManager.isAmoCodeKnown("03", "001", "0010")).toBe(true);
});

it("bears a reply whose tables are null", () => {
  const context = build({ allowancePrices: null, publicHolidayDates: null, amoCodificationManager: null });
  expect([context.allowancePrices, context.increaseManager.isYearLoaded(2024)]).toEqual([[], false]);
  expect(context.amoCodificationManager.getAmoName("017510001")).toBe("CPAM 751 0001");
});

it("puts the latest prices first, and those of one day in reverse", () => {
  const price = (Price: number, year: number) => ({ Price, ApplicationDate: `${year}-01-01T00:00:00` });
  // Prices 1 and 3 begin on the same day, and 3 goes first because it comes later in the reply.
  const { allowancePrices } = build({ allowancePrices: [price(1, 2020), price(2, 2019), price(3, 2020)] });
  expect(allowancePrices.map(({ Price }) => Price)).toEqual([3, 1, 2]);
});

it("simulates the first support act that has a rate, or else the speciality's usual one", () => {
  const allowances = [act("SFI"), act("AMX"), act("AIS"), act("AAA", AllowanceType.Secondary)];
  const simulated = (rated: string[], speciality: SpecialityCode) =>
    build({
      allowances,
      allowanceDiverses: rated.map((code) => act(code)),
    }).getPreferedAllowanceCodeForInvoicingSimulation(speciality);
  // SFI and AMX are both support acts with a rate, and AMX is first in the alphabet. AIS has no
  // rate, and AAA is a secondary act.
  expect(simulated(["SFI", "AMX", "AAA"], MasseurKine)).toBe("AMX");
  expect([simulated(["AAA"], Infirmier), simulated([], MasseurKine)]).toEqual(["AMI", "AMC"]);
  expect(() => simulated([], SpecialityCode.MedecineGenerale)).toThrow(
    "Le cas de la spécialité 1 n'est pas implémentée.",
  );
});

it("heeds the speciality table for compatible acts only when given a speciality", () => {
  const context = build({
    allowances: [act("AMI"), act("AMK"), act("IFA", AllowanceType.Secondary)],
    allowanceSpecialities: [{ AllowanceCode: "AMI", SpecialityCode: Infirmier }],
  });
  // No speciality row names AMK, so it drops out once a speciality is given.
  const codes = (speciality?: SpecialityCode) =>
    context.getCompatibleSupportAllowances("IFA", day("02/05/2024"), true, speciality).map((row) => row.AllowanceCode);
  expect([codes(), codes(Infirmier)]).toEqual([["AMI", "AMK"], ["AMI"]]);
});
