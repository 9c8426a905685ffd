/*
 * Pins down how a treatment is rebuilt from server data, dated, described and compared with its
 * stored state. Most cases build a treatment with the fixture helpers, override a few values and
 * call one method on it. Those that start from server data go through buildWithProperties instead,
 * because the mapping hooks and the split of the acts run there. Cases that depend on today's date
 * or on the user's type call configure before the method under test.
 */
import { describe, expect, it } from "vitest";
import { configure } from "../../../../test/configure.fixture.js";
import { BeneficiaryType } from "../../../codes/people/patients/BeneficiaryType.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { CareIntervalType } from "../../../codes/prescriptions/CareIntervalType.js";
import { ePrescriptionSavingMode } from "../../../codes/prescriptions/ePrescriptionSavingMode.js";
import { UserType } from "../../../codes/products/UserType.js";
import { emptyDate, toTime } from "../../../foundation/dates/arithmetic.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AllowanceAssociation } from "../../acts/allowances/AllowanceAssociation.js";
import { AllowanceBeneficiary } from "../../acts/allowances/AllowanceBeneficiary.js";
import type { NgapRule } from "../../acts/ngap/NgapRule.js";
import { BDK } from "../../people/medicalFile/BDK.js";
import { aPatient } from "../../people/people.fixture.js";
import type { TreatmentCare } from "../cares/TreatmentCare.js";
import {
  aCare,
  anEditingContext,
  anInterval,
  anNgap,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../prescriptions.fixture.js";
import { MixedInvoicingRatioManager } from "./MixedInvoicingRatioManager.js";
import { Treatment } from "./Treatment.js";
import { TreatmentProposedHour } from "./TreatmentProposedHour.js";

const { Days, Weeks, Months, Acts, Rdvs } = CareDurationType;

// CareComment holds the same text as the requested day. The day becomes a Date, while the comment
// must stay a string, which its String mapping in ctorMappings ensures. The split then finds one
// act with a BDK and two without.
it("is rebuilt with its requested first day, unless it is counted in sessions", () => {
  const received = {
    RequestedCareBeginDate: "2024-03-05",
    CareComment: "2024-03-05",
    TreatmentCares: [{ BDK: {} }, {}, {}],
  };
  const treatment = buildWithProperties(received, Treatment);
  expect(treatment).toMatchObject({
    CareBeginDate: march(5),
    CareComment: "2024-03-05",
    bdks: { length: 1 },
    actes: { length: 2 },
  });
  // Counted in sessions, the treatment keeps no first day, since finalizeCtorMappings skips the
  // requested one for that unit.
  expect(buildWithProperties({ ...received, CareDurationType: Rdvs }, Treatment).CareBeginDate).toBeUndefined();
});

// The first day counts, so 10 days from 3 March end on 12 March. A month from 31 January is cut to
// 29 February in the leap year 2024, and one day less gives the 28th. A number of acts or an empty
// first day gives no end.
it.each([
  [march(3), 10, Days, march(12)],
  [march(25), 1, Weeks, march(31)],
  [new Date(2024, 0, 31), 1, Months, new Date(2024, 1, 28)],
  [march(3), 10, Acts, null],
  [emptyDate(), 10, Days, null],
])("from %s for %d of unit %d ends on %s", (CareBeginDate, CareDuration, CareDurationType, end) => {
  expect(aTreatment({ CareBeginDate, CareDuration, CareDurationType }).calculateCareEndDate()).toEqual(end);
});

describe("the rules of the acts are read", () => {
  // This act's rule ends on 9 March, before the configured today of 20 March, so the last case
  // must fall back to the 9th.
  const ended = anNgap("OLD", { EndApplicationDate: march(9) });
  const session = (...days: number[]) =>
    days.map((it) => anInterval(CareIntervalType.CalendarDates, { PassingDate: march(it, 8) }));
  const assessed = [aCare({ BDK: Object.assign(new BDK(), { InvoicingDate: march(7) }) })];

  // The sessions are given as 12 then 8 March, so the expected 8 March shows that the earliest
  // date counts and not the first in the list.
  it.each<[string, Partial<Treatment>, Date]>([
    ["on the first day", {}, march(5)],
    ["at the first session", { CareDurationType: Rdvs, TreatmentIntervals: session(12, 8) }, march(8, 8)],
    ["at an assessment without sessions", { CareDurationType: Rdvs, TreatmentCares: assessed }, march(7)],
    ["today, while nothing is planned", { CareDurationType: Rdvs }, march(20)],
    [
      "on the last day of an act",
      { CareDurationType: Rdvs, TreatmentCares: [aCare(), aCare({ ngap: ended })] },
      march(9),
    ],
  ])("%s", (_name, values, date) => {
    configure({ dateNow: march(20) });
    // A treatment in sessions gets no first day here, otherwise that day could hide the sessions,
    // the assessment or today as the source of the date. The case's own values are spread last and
    // win.
    const treatment = aTreatment({ CareBeginDate: values.CareDurationType === Rdvs ? null : march(5), ...values });
    expect(treatment.getCareInfoRefDate()).toEqual(date);
  });
});

// A holder whose code is None counts as having no speciality, so getSpecialityCode falls back to
// the configured one, whose start is expected at 8 instead of 12.
it("starts the Saturday increase by the speciality of its holder, or else the configured one", () => {
  const startFor = (code: SpecialityCode) =>
    buildWithProperties(
      { CareBeginHp: { HolderHp: { SpecialityCode: code } } },
      Treatment,
    ).getSaturdayIncreaseStartTime();
  expect(startFor(SpecialityCode.Orthophoniste)).toEqual(toTime(receivedHour(12)));
  expect(startFor(SpecialityCode.None)).toEqual(toTime(receivedHour(8)));
});

describe("the description of the acts", () => {
  // The first set of values goes to the care itself, the second to the rule that quotes it.
  const act = (name: string, values: Partial<TreatmentCare> = {}, rule: Partial<NgapRule> = {}) =>
    aCare(values, anNgap(name, rule));
  const passages = (values: Partial<Treatment>) =>
    aTreatment({ Id: "t", ...values }).getGroupForDisplay((care) => care.ngapName, aPrescription(), null, null, null);

  // The 17:00 group comes first although its act stands fifth in the array, so neither the clock
  // nor the array position orders the hours. The AMK act ends its group despite a coefficient of
  // 9, the highest given here. The deleted act leaves no 12:00 group behind.
  it("lists the hours as they were entered, and in each the favourite and heaviest acts first", () => {
    const TreatmentCares = [
      act("OTHER", { LineNumber: 2 }, { AllowanceCodeList: "AMK", Coefficient: 9 }),
      act("LIGHT", { LineNumber: 3 }),
      act("FIRST", { LineNumber: 4, Hour: toTime(receivedHour(8)) }, { Coefficient: 2 }),
      act("SECOND", { LineNumber: 5, Counting: 2 }),
      act("EVENING", { Hour: receivedHour(17) }),
      act("DELETED", { Hour: receivedHour(12), isDeleted: true }),
    ];
    expect(passages({ TreatmentCares })).toEqual([
      { key: "17:00:00", items: ["EVENING"] },
      { key: "08:00:00", items: ["SECOND", "FIRST", "LIGHT", "OTHER"] },
    ]);
    // Counted in sessions, the acts are no longer divided by hour: one group holds the five that
    // are not deleted.
    expect(passages({ TreatmentCares, CareDurationType: Rdvs })).toMatchObject([{ key: 10, items: { length: 5 } }]);
  });

  // When a rule allows both automatic increases, MCI displaces MAU. An MCI act that was keyed in
  // keeps the palliative support from adding a second one, and MauAddingDisabled suppresses the
  // MAU altogether.
  it.each<[Partial<Treatment>, string[]]>([
    [
      { TreatmentCares: [act("A", { IncreaseCode: "N" }, { AddMauAllowance: true })] },
      ["A", "Nuit", "MAU Automatique"],
    ],
    [{ TreatmentCares: [act("A", {}, { AddMauAllowance: true, AddMciAllowance: true })] }, ["A", "MCI Automatique"]],
    [
      { TreatmentCares: [act("A"), act("M", {}, { AllowanceCodeList: "MCI" })], MciPalliativeSupport: true },
      ["A", "M"],
    ],
    [{ TreatmentCares: [act("A", {}, { AddMauAllowance: true })], MauAddingDisabled: true }, ["A"]],
  ])("adds the increases of case %#", (values, items) => {
    expect(passages(values)[0]?.items).toEqual(items);
  });

  // The 08h00 group already holds an act coded MIE and gets no automatic one, while 17h30 does.
  // The name A<B checks that act names are escaped before they are joined with the break tags.
  it("adds a child's increase to the hours that have none keyed in", () => {
    const prescription = aPrescription({ Patient: aPatient({ Birthday: "10/03/2020" }) });
    const associations = [Object.assign(new AllowanceAssociation(), { AllowanceCode: "MIE", SupportCodes: "AMI" })];
    const ages = { AllowanceCode: "MIE", BeneficiaryType: BeneficiaryType.Assure, AgeMaximum: "7:0" };
    const beneficiaries = [Object.assign(new AllowanceBeneficiary(), ages)];
    const evening = { Hour: receivedHour(17, 30), LineNumber: 3 };
    const TreatmentCares = [act("A<B"), act("E", {}, { AllowanceCodeList: "MIE" }), act("C", evening)];
    const text = (values: Partial<Treatment>) =>
      aTreatment({ TreatmentCares, ...values }).getActesDescriptions(
        prescription,
        anEditingContext().allowances,
        associations,
        beneficiaries,
      );
    expect(text({})).toBe("08h00 : A&lt;B (AMI 1) + E (MIE 1)</br>17h30 : C (AMI 1) + MIE Automatique");
    expect(text({ MieAddingDisabled: true })).not.toContain("Automatique");
  });

  // The act also carries the night increase, yet the exempted user sees just INJ, without Nuit.
  // The user type is configured after the first assertion, since it would stop the exception
  // expected there.
  it("refuses an act without quotation, except for the partner service's users", () => {
    const values = () => ({ TreatmentCares: [aCare({ ngap: null, IncreaseCode: "N" })] });
    expect(() => passages(values())).toThrow(InvalidOperationException);
    configure({ logedUserType: UserType.TarvoTempsLibre });
    expect(passages(values())[0]?.items).toEqual(["INJ"]);
  });
});

describe("the need for a new planning", () => {
  const weekDays = (...days: number[]) =>
    days.map((PassingDayOfWeek) => anInterval(CareIntervalType.WeekDays, { PassingDayOfWeek }));
  const assessment = (InvoicingDate: Date, Id = "bdk") =>
    aCare({ Id, BDK: Object.assign(new BDK(), { InvoicingDate }) });
  // Line numbers follow the order of the arguments, so swapping two hours gives each line another
  // hour.
  const at = (...hours: Date[]) => hours.map((Hour, i) => aCare({ Hour, LineNumber: i + 1 }));
  const [morning, evening] = [receivedHour(8), receivedHour(17)];
  const values = {
    TreatmentCares: [...at(morning, evening), assessment(march(6))],
    TreatmentIntervals: weekDays(1, 3),
  };
  // The flags are set on newly built intervals, so those shared through values stay undeleted for
  // the other cases.
  const replaced = weekDays(1, 3).map((interval) => Object.assign(interval, { isDeleted: true }));

  // A repeated hour, a date part in the hour, the order of the week days and deleted intervals
  // must not ask for a new planning. A replaced assessment must, even on the same date, because
  // its Id differs. Two hours that change places between lines count as a change too.
  it.each<[string, Partial<Treatment>, boolean]>([
    [
      "hours from the editor",
      { TreatmentCares: [...at(toTime(morning), morning, toTime(evening)), assessment(march(6))] },
      false,
    ],
    ["the same days saved anew", { TreatmentIntervals: [...weekDays(3, 1), ...replaced] }, false],
    ["another day", { TreatmentIntervals: weekDays(1, 4) }, true],
    ["a further day", { TreatmentIntervals: weekDays(1, 3, 5) }, true],
    ["swapped hours", { TreatmentCares: [...at(evening, morning), assessment(march(6))] }, true],
    ["a moved assessment", { TreatmentCares: [...at(morning, evening), assessment(march(7))] }, true],
    ["a replaced assessment", { TreatmentCares: [...at(morning, evening), assessment(march(6), "new")] }, true],
    ["no end", { CareEndDate: null }, true],
    ["care on holidays", { CareOnPublicHoliday: true }, true],
  ])("after %s", (_edit, edited, isNeeded) => {
    // The edited treatment is the receiver and the stored one the argument. Both are built from
    // the same values, so a difference can come from the case's edit alone.
    expect(aTreatment({ ...values, ...edited }).isRdvsBuildDatasDifferent(aTreatment(values))).toBe(isNeeded);
  });

  // A later first day is ignored when a prescription is duplicated, but the same pair differs
  // without that mode.
  it("lets a duplicate begin on another day", () => {
    const moved = aTreatment({ CareBeginDate: march(6) });
    expect(moved.isRdvsBuildDatasDifferent(aTreatment(), ePrescriptionSavingMode.DuplicatePrescription)).toBe(false);
    expect(moved.isRdvsBuildDatasDifferent(aTreatment())).toBe(true);
  });
});

// Accepting 8 o'clock also covers 8 o'clock on 5 March, because the manager keeps the time without
// its day. An hour of null is a separate entry and stays unaccepted.
it("remembers the hours with accepted mixed ratios by time of day", () => {
  const ratios = new MixedInvoicingRatioManager();
  ratios.setAccepted(receivedHour(8));
  expect([
    ratios.isAccepted(),
    ratios.isAccepted(march(5, 8)),
    ratios.isAccepted(receivedHour(9)),
    ratios.isAccepted(null),
  ]).toEqual([true, true, false, false]);
  // Resetting with the bare time removes the entry made from the full date, which leaves the list
  // empty.
  ratios.resetAccepted(toTime(receivedHour(8)));
  expect(ratios.isAccepted()).toBe(false);
});

it("counts the equal acts of a proposed hour that the server sent", () => {
  const TreatmentCares = ["INJ", "PST", "INJ"].map((ngapName) => ({ ngapName }));
  const hour = buildWithProperties({ Hour: "08:00:00", TreatmentCares }, TreatmentProposedHour);
  // The description is built on demand, so this call must come before the text is read. The two
  // INJ are counted together although PST stands between them.
  hour.buildDescription();
  expect(hour.Description).toBe("2 X INJ + PST");
});
