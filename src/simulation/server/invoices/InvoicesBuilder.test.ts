/*
 * Runs whole prescriptions through a practice fixture and checks the invoices that come back. Each
 * test opens its own practice, prescribes acts by hour, often changes the records in place, and
 * then invoices. The first group looks at the lines of a visit, the second at how lines are spread
 * over invoices, how these are dated and when invoicing is refused. Without a `from` option the
 * care starts on Monday 01/03/2021, on which many expected values rest.
 */
import { describe, expect, it } from "vitest";
import { KilometerType } from "../../../codes/acts/KilometerType.js";
import { ePatientPeriodType } from "../../../codes/people/patients/ePatientPeriodType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { day } from "../../../records/acts/acts.fixture.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { PatientPeriod } from "../../../records/people/patients/PatientPeriod.js";
import { aLocality } from "../../../records/places/places.fixture.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { describeLines, openPractice, support } from "../../practice/practice.fixture.js";

const { Cabinet, Domicile, Gratuit, IFsansIK, IKsansIF, IFIMultiPatientsSansIK, IFIMultiPatientsAvecIK } =
  CareLocationType;

/**
 * Changes the first care of the first treatment in place and returns the same prescription, so
 * that the call can be nested in `practice.invoice`. Other cares keep their values.
 */
function withCare(prescription: Prescription, values: Partial<TreatmentCare>): Prescription {
  Object.assign(first(first(prescription.Treatments).TreatmentCares), values);
  return prescription;
}

describe("the lines of a visit", () => {
  // In the expected text, `>n` marks a line that depends on line n: in "AMI 1, IFA >1, AMI 4, IFA
  // >3, MCI >3" the last two belong to AMI 4, the third line. An entered act has no mark. So PLU
  // with an entered MCI shows "MCI 1" and gets no second one, while IM with PLU at the same
  // location gets "MCI >3".
  it.each<[string[], CareLocationType, string]>([
    [["IM"], Domicile, "AMI 1, IFA >1, IK x6 >1, MAU >1"],
    [["IM"], Cabinet, "AMI 1, MAU >1"],
    [["PLU"], Cabinet, "AMI 4"],
    [["PLU"], Gratuit, "AMI 4, MCI >1"],
    [["IM", "PLU"], IFsansIK, "AMI 1, IFA >1, AMI 4, IFA >3, MCI >3"],
    [["IM", "PSG"], IKsansIF, "AMI 1, IK x6 >1, AMI 1.5, IK x6 >3"],
    [["PLU", "MCI 1"], IFsansIK, "AMI 4, IFA >1, MCI 1"],
    [["BSA"], Domicile, "BSA 1, IFI 1, IK x6 >1, IK x6 >2"],
    [["BSA"], IFIMultiPatientsSansIK, "BSA 1, IFI 0.01"],
    [["IFI"], IFsansIK, "IFI 1"],
    [["IFI"], IFIMultiPatientsAvecIK, "IFI 1, IFI >1, IK x6 >1"],
    [["HN"], Domicile, "HN 1"],
  ])("%s at location %i", async (acts, location, lines) => {
    const practice = openPractice();
    // The kilometres matter only at locations that pay them: Domicile and IKsansIF show IK lines,
    // Cabinet and IFsansIK none.
    const patient = practice.patient({ kilometers: 10 });
    const { invoice } = await practice.invoice(
      await practice.prescribe({ "08:00": acts }, { patient, location, increases: true }),
    );

    expect(describeLines(invoice).join(", ")).toBe(lines);
  });

  it("count every trip, and every kind of road", async () => {
    const practice = openPractice();
    // Both distances must be invoiced although the main type names only one of them: the plain
    // part gives IK lines, the mountain part IKM lines.
    const roads = { KilometersNumberPlain: 12, KilometersNumberMontain: 3, KilometersMainType: KilometerType.Montain };
    const patient = practice.patient({ Locality: aLocality(roads) });
    // One extra visit makes two trips. The flat travel fee stays on one line and is counted twice,
    // as "IFA x2", whereas each IK and IKM line is written once per trip.
    const prescription = withCare(await practice.prescribe({ "08:00": ["IM"] }, { patient }), { ExtraVisitCount: 1 });

    expect(describeLines((await practice.invoice(prescription)).invoice).join(", ")).toBe(
      "AMI 1, IFA x2 >1, IK x12 >1, IK x12 >1, IKM >1, IKM >1",
    );
  });

  // The three lines expected of IM are the act, its travel and the MAU. HN folds its count into
  // the price: an entered excess of 10, counted 3 times, gives a price of 30 with a count of 1.
  // Qualifier F and its excess vanish at Cabinet but stay at Gratuit, where 4 times 2 makes 8.
  // Qualifier G skips the travel line, N marks all three. A ratio of 50 on an IFI becomes 100,
  // while an entered 0 on ISCI is kept.
  it.each<[string, Partial<TreatmentCare>, CareLocationType, Partial<InvoiceItem>[]]>([
    [
      "IM",
      { ExtraVisitCount: undefined, ExcessAmount: undefined },
      Domicile,
      [{ ExceedingAmount: 0, Ratio: null }, { OriginalQuantity: 1, Ratio: 100 }, { Ratio: null }],
    ],
    ["HN", { Counting: 3 }, Domicile, [{ AllowancePrice: 30, Counting: 1, ExceedingAmount: 0, QualifierCode: "N" }]],
    ["ISCI", { CostQualifier: "F", ExcessAmount: 4 }, Cabinet, [{ QualifierCode: "", ExceedingAmount: 0 }]],
    [
      "ISCI",
      { CostQualifier: "F", ExcessAmount: 4, Counting: 2 },
      Gratuit,
      [{ QualifierCode: "F", ExceedingAmount: 8 }],
    ],
    ["IM", { CostQualifier: "G" }, Domicile, [{ QualifierCode: "G" }, { QualifierCode: "" }, { QualifierCode: "G" }]],
    ["IM", { CostQualifier: "N" }, Domicile, [{ QualifierCode: "N" }, { QualifierCode: "N" }, { QualifierCode: "N" }]],
    ["IFI", { InvoicingRatio: 50, AutomaticInvoicingRatio: false }, Domicile, [{ Ratio: 100 }]],
    ["ISCI", { InvoicingRatio: 0, AutomaticInvoicingRatio: false }, Cabinet, [{ Ratio: 0, automaticRatio: false }]],
    [
      "IM",
      { AldRelated: true, IfdCodeForcing: true, CoefficientForcing: true },
      Domicile,
      [
        { aldRelated: true, automaticRatio: true, allowanceForcing: false, coefficientForcing: true },
        { aldRelated: true, automaticRatio: false, allowanceForcing: true, coefficientForcing: false },
        { aldRelated: true, automaticRatio: false, allowanceForcing: false, coefficientForcing: false },
      ],
    ],
  ])("follow %s with %j", async (act, care, location, lines) => {
    const practice = openPractice();
    const prescription = await practice.prescribe({ "08:00": [act] }, { location, increases: true });
    const { invoice } = await practice.invoice(withCare(prescription, care));

    // The number of lines must match exactly, but within each line only the fields named in the
    // row are compared. The spread makes a plain array of the invoice's items.
    expect([...invoice.InvoiceItems]).toMatchObject(lines);
  });

  // 07/03/2021 is a Sunday, which counts as a holiday, and 08/03/2021 a Monday. IM keeps its night
  // increase. DAY forbids it, so N turns into F on the Sunday, and into nothing when increases are
  // off or on the Monday. An entered F is kept even on a working day with increases off.
  it.each([
    ["IM", "N", "07/03/2021", true, "N"],
    ["DAY", "N", "07/03/2021", true, "F"],
    ["DAY", "N", "07/03/2021", false, ""],
    ["DAY", "N", "08/03/2021", true, ""],
    ["IM", "F", "08/03/2021", false, "F"],
  ] as const)("give %s entered as %s on %s its increase", async (act, IncreaseCode, from, increases, expected) => {
    const practice = openPractice();
    practice.addAct("DAY", { NightIncreaseForbidden: true });
    const prescription = await practice.prescribe({ "08:00": [act] }, { from, increases });
    const { invoice } = await practice.invoice(withCare(prescription, { IncreaseCode }));

    expect(invoice.InvoiceItems[0]?.IncreaseCode).toBe(expected);
  });

  // The child born on 01/01/2016 is five on the day of care and gets the MIE unless the treatment
  // disables it. The one born on 01/03/2014 turns seven that very day and no longer does. The
  // location is Cabinet, so no travel lines mix with the increase.
  it.each([
    ["IM", "01/01/2016", {}, "AMI 1, MIE >1"],
    ["IM", "01/01/2016", { treatment: { MieAddingDisabled: true } }, "AMI 1"],
    ["IM", "01/03/2014", {}, "AMI 1"],
    ["FPAS", "01/01/1930", { values: { Type: ePrescriptionType.IPA } }, "PAI 1, MIP >1"],
  ])("add to %s the increase of a patient born on %s", async (act, Birthday, options, lines) => {
    const practice = openPractice();
    const patient = practice.patient({ Birthday });
    const prescription = await practice.prescribe({ "08:00": [act] }, { patient, location: Cabinet, ...options });

    expect(describeLines((await practice.invoice(prescription)).invoice).join(", ")).toBe(lines);
  });

  it("mark the Covid supplements on an act, not on the IFI that it brings", async () => {
    const practice = openPractice();
    // The period ends on the first day of care, so of the two visits at 23:00 only the one on
    // 01/03 falls within it, late as it is.
    const test = new PatientPeriod(null, ePatientPeriodType.CovidPositiveTest);
    Object.assign(test, { StartDate: day("20/02/2021"), EndDate: day("01/03/2021") });
    const options = {
      patient: practice.patient({ PatientPeriods: [test] }),
      days: 2,
      treatment: { EhpadSupplement: true },
    };
    const atHome = await practice.prescribe({ "23:00": ["BSA"] }, options);
    const inHospitalCare = await practice.prescribe(
      { "08:00": ["BSA"] },
      { ...options, days: 1, values: { SecureType: SecureType.HadSsiad } },
    );
    const { invoices } = await practice.invoice(atHome, inHospitalCare);

    // The first digit is the Ehpad flag, the second the Covid one. Unary plus turns true into 1
    // and false into 0; a flag left undefined would read NaN and fail the test.
    const flags = (line: InvoiceItem) =>
      `${+line.IsEhpadSupplementAsked}${+line.IsCovidPositiveTestSupplementApplicable}`;
    // At home, the BSA has both flags on the first day and only the Ehpad one on the second, with
    // a "00" for the IFI after each. Under HadSsiad the Ehpad flag is off, but the Covid flag
    // remains.
    expect([...invoices].map(({ InvoiceItems }) => InvoiceItems.map(flags).join())).toEqual(["11,00,10,00", "01,00"]);
  });
});

describe("the invoices", () => {
  it("gather prescriptions of one date, and part those of two", async () => {
    const practice = openPractice();
    // A function, so that each half of the test invoices a newly made prescription and not one
    // that has been through invoicing already.
    const injection = () => practice.prescribe({ "08:00": ["IM"] });
    const dressing = (date: string) =>
      practice.prescribe({ "08:00": ["PLU"] }, { values: { PrescriptionDate: day(date) } });

    const same = await practice.invoice(await injection(), await dressing("01/03/2021"));
    expect([...same.invoices].map(describeLines)).toEqual([["AMI 1", "IFA >1", "AMI 4", "IFA >3"]]);
    // Numbers run on through the whole invoice, across the two prescriptions.
    expect([...same.invoice.InvoiceItems].map((line) => line.LineNumber)).toEqual([1, 2, 3, 4]);

    const apart = await practice.invoice(await injection(), await dressing("26/02/2021"));
    expect([...apart.invoices].map(describeLines)).toEqual([
      ["AMI 1", "IFA >1"],
      ["AMI 4", "IFA >1"],
    ]);
  });

  // The act stands between IM and PSG, yet those two must end up together on the first invoice and
  // the act alone on the second, with travel of its own.
  it.each([
    ["VAC 1", ePrescriptionType.Standard],
    ["TLL", ePrescriptionType.RemoteInspection],
  ])("keep %s apart from other acts", async (act, Type) => {
    const practice = openPractice({ allowances: [support("VAC", 6.3)] });
    const prescription = await practice.prescribe({ "18:00": ["IM", act, "PSG"] }, { values: { Type } });
    const { invoices } = await practice.invoice(prescription);

    // The slice cuts "VAC 1" down to "VAC" and leaves "TLL" whole, so one template serves both
    // rows.
    expect([...invoices].map((invoice) => describeLines(invoice).join(", "))).toEqual([
      "AMI 1, IFA >1, AMI 1.5, IFA >3",
      `${act.slice(0, 3)} 1, IFA >1`,
    ]);
  });

  // Care that ends on 03/03 is invoiced with the date 15/03/2021, but care that runs on to 20/03
  // takes the day of its last visit, so the invoice is not dated before its own period ends.
  it.each([
    [3, "03/03/2021", "15/03/2021"],
    [20, "20/03/2021", "20/03/2021"],
  ])("of %i days end on %s and are dated %s", async (days, end, date) => {
    const practice = openPractice();
    const { invoice } = await practice.invoice(await practice.prescribe({ "08:00": ["IM"] }, { days }));

    expect(invoice).toMatchObject({
      PeriodBegin: day("01/03/2021"),
      PeriodEnd: day(end),
      InvoiceDate: day(date),
      AmoCoverageText: "Non exonéré",
      ignoreADRiDatas: true,
      useVitaleCoverage: false,
    });
  });

  // Each row spoils one thing in a prescription that could otherwise be invoiced. For the missing
  // nurse both the record and its id are cleared. The remote consultation is prescribed on 28/02,
  // a day before the care. Expected texts may be fragments, because `toThrow` looks for a string
  // within the message.
  it.each<[string, (prescription: Prescription) => unknown, string]>([
    [
      "kilometres without a locality",
      ({ Treatments }) => Object.assign(first(Treatments), { CareLocation: IKsansIF }),
      "Aucune localité n'est assignée au patient « MOREAU Louis ».\n\nVeuillez assigner une localité et recommencer",
    ],
    [
      "a locality that wasn't sent",
      ({ Patient }) => Object.assign(Patient ?? {}, { LocalityId: "lost" }),
      "ne précise pas le type d'indemnité kilométrique.",
    ],
    [
      "a visit without a nurse",
      ({ Treatments }) => Object.assign(first(Treatments), { CareBeginHp: null, CareBeginHpId: "" }),
      "Le rendez-vous du 01/03/21 à 08:00 chez MOREAU Louis n'est pas affecté à un Professionnel de Santé.",
    ],
    [
      "an inactive holder",
      ({ Treatments }) => Object.assign(first(Treatments).CareBeginHp?.HolderHp ?? {}, { IsInactive: true }),
      "Impossible de facturer l'acte du 01/03/21 à 08:00 pour le PS LAMBERT Claire car il est inactif.",
    ],
    [
      "a remote consultation of another day",
      (prescription) =>
        Object.assign(prescription, { Type: ePrescriptionType.RemoteInspection, PrescriptionDate: day("28/02/2021") }),
      "Impossible de facturer la prescription de téléconsultation du <strong>28/02/2021</strong>",
    ],
  ])("are refused for %s", async (_, change, message) => {
    const practice = openPractice();
    const prescription = await practice.prescribe({ "08:00": ["IM"] });
    // The change is made in place, after prescribing and before invoicing; what the callback
    // returns is ignored.
    change(prescription);

    await expect(practice.invoice(prescription)).rejects.toThrow(message);
  });
});
