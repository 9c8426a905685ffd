/*
 * Checks the invoice helper against records built from fixtures: the reference date for AMC
 * rights, the term of payment, the HTML details of a prescription or an invoice, and the travel
 * lines of an act. Inputs are chosen so that a wrong branch gives a visibly different date, text
 * or code. The term of payment depends on the current day and the certification mode, so its tests
 * call `configure` before the helper.
 */
import { describe, expect, test } from "vitest";
import { configure } from "../../../test/configure.fixture.js";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmoRightsDocumentType } from "../../codes/amo/AmoRightsDocumentType.js";
import { eCndaMode } from "../../codes/runtime/eCndaMode.js";
import { day } from "../../records/acts/acts.fixture.js";
import { aLine, anAmoSupport, anInvoice, aVisit, march as passage } from "../../records/invoices/invoices.fixture.js";
import { aPatient, aPrescriber } from "../../records/people/people.fixture.js";
import { Locality } from "../../records/places/Locality.js";
import { Rdv } from "../../records/planning/Rdv.js";
import { RdvTreatmentCare } from "../../records/planning/RdvTreatmentCare.js";
import { aCare, anNgap, aPrescription, aTreatment, march } from "../../records/prescriptions/prescriptions.fixture.js";
import { engine } from "../../shared.js";

/**
 * Read once when the module loads, so the imports above must have filled `engine` by then.
 */
const { InvoiceHelper } = engine;
/**
 * Assigning to a real `Locality` keeps its methods, such as `getInvoiceIkQuantity`, which a plain
 * object would lack.
 */
const localityOf = (values: Partial<Locality>) => Object.assign(new Locality(), values);

// Under single management the regime decides: "01" gives the first date and "03" the third.
// Separate management gives the second for "01".
test.each([
  [AmcManagementType.Separate, "01", 5],
  [AmcManagementType.Single, "01", 1],
  [AmcManagementType.Single, "03", 20],
])("in management %i under regime %s the AMC rights count on March %i", (management, regime, expected) => {
  // The three dates differ, so the day that comes back tells which argument was picked.
  const date = InvoiceHelper.getAmcRightsReferenceDate(march(1), march(5), march(20), false, regime, management);
  expect(date).toEqual(march(expected));
});

// The oldest payable day is 27 months before the reference day, plus one day. From 15/04/2022 that
// is 15/01/2020, then 16/01/2020: an act of the 16th passes and one of the 15th is refused.
describe("the term of payment", () => {
  // The 31/05/2022 row has no matching day in February 2020, so the count lands on the 29th and
  // the limit is 01/03/2020. An invoice of the same day at 14:00 must not move the limit by its
  // hours. One dated tomorrow moves it to 17/01/2020, while one of 2021 is ignored in favour of
  // today, or its old act would pass.
  test.each([
    ["15/04/2022", null, "16/01/2020", null],
    ["15/04/2022", null, "15/01/2020", "2 ans et 3 mois.*avant le <strong>16/01/2020"],
    ["15/04/2022", null, "16/01/2019", "plus de <strong>3 ans et 2 mois"],
    ["31/05/2022", null, "29/02/2020", "avant le <strong>01/03/2020"],
    ["15/04/2022", "15/04/2022", "16/01/2020", null],
    ["15/04/2022", "16/04/2022", "16/01/2020", "avant le <strong>17/01/2020"],
    [
      "15/04/2022",
      "01/01/2021",
      "15/01/2020",
      "facture que vous souhaitez établir ont été exécutés le <strong>15/01/2020",
    ],
  ])("on %s, an invoice of %s at 14:00 with an act of %s", (today, invoiced, act, refusal) => {
    configure({ dateNow: day(today) });
    const box = InvoiceHelper.checkInvoiceItemDatesValidity(invoiced ? day(invoiced, 14) : null, day(act, 8));
    // A null refusal stays null through `&&` and expects no box. Any other is a piece of a regular
    // expression searched for in the message.
    expect(box?.message ?? null).toEqual(refusal && expect.stringMatching(refusal));
  });

  test("certification tests have none", () => {
    // An act of 2010 is far past the term, so only the early return for this mode can give null.
    configure({ cndaMode: eCndaMode.Enabled });
    expect(InvoiceHelper.checkInvoiceItemDatesValidity(null, day("01/01/2010"))).toBeNull();
  });
});

describe("the details of a record", () => {
  // Splitting at the line breaks lets each test compare whole lines by position. The tuple of
  // parameters passes on the optional second argument too.
  const linesOf = (...record: Parameters<typeof InvoiceHelper.getMessageBoxToolTipInfosTextHtml>) =>
    InvoiceHelper.getMessageBoxToolTipInfosTextHtml(...record).split("<br />");

  test("a prescription with one act", () => {
    // The last name is markup on purpose: it must come out escaped, since the text is shown as
    // HTML.
    const Patient = aPatient({ LastName: "<b>", Locality: localityOf({ Name: "Lyon" }) });
    expect(linesOf(aPrescription({ Patient, Prescriber: aPrescriber() }))).toEqual([
      expect.stringMatching(
        /^Patient : <strong>&lt;b&gt; Marie<\/strong> né\(e\) le <strong>05\/05\/1955<\/strong> habitant à <strong>Lyon<\/strong>$/i,
      ),
      "Prescription : <strong>du 01/03/2024</strong>",
      "Prescripteur : <strong>Martin Paul</strong> (751123456)",
      "Acte : <strong>INJ (AMI 1)</strong> <strong>à 08:00</strong>",
      "Période : <strong>du 05/03/2024 au 14/03/2024</strong>",
    ]);
  });

  test("what is missing or unreadable is left out", () => {
    // This birthday can't be read as a date, so the whole birth phrase must go rather than show
    // the raw text.
    const Patient = aPatient({ Birthday: "vers 1955" });
    expect(linesOf(aPrescription({ Patient, PrescriptionDate: null, Treatments: [] }))).toEqual([
      "Patient : <strong>Dupont Marie</strong>",
      "Prescription : /",
      "Prescripteur : /",
      "Acte : /",
      "Période : <strong>/</strong>",
    ]);
  });

  test("acts come by favourite code, then by value; deleted and open treatments don't count for the period", () => {
    // The allowance code and the coefficient vary while the name stays "A", so the order of the
    // result can only come from those two.
    const care = (AllowanceCodeList: string, Coefficient: number) =>
      aCare({}, anNgap("A", { AllowanceCodeList, Coefficient }));
    // AMI 1 occurs in two treatments but is named once. The third treatment has no end and the
    // fourth is deleted; if they counted, the period would begin before March 1 or end on March
    // 31.
    const Treatments = [
      aTreatment({ TreatmentCares: [care("AIS", 3), care("AMI", 1), care("DI", 1)], CareBeginDate: march(1) }),
      aTreatment({ TreatmentCares: [care("AMI", 2), care("AMI", 1)], CareEndDate: march(20) }),
      aTreatment({ TreatmentCares: [], CareBeginDate: march(0), CareEndDate: null }),
      aTreatment({ isDeleted: true, CareEndDate: march(31) }),
    ];
    expect(linesOf(aPrescription({ Treatments })).slice(3)).toEqual([
      "Actes : <strong>A (DI 1), A (AIS 3), A (AMI 2), A (AMI 1)</strong>",
      "Période : <strong>du 01/03/2024 au 20/03/2024</strong>",
    ]);
  });

  test("an invoice names a repeated act once, without its allowances, and the rights service's period", () => {
    const rights = { ADRiRightsPeriodBegin: march(1), ADRiRightsPeriodEnd: march(31) };
    const AmoSupport = anAmoSupport({ AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi, ...rights });
    // The added line repeats the act on another day: the act is still named once, but the period
    // stretches to March 12.
    const lines = linesOf(anInvoice([...aVisit(), aLine({ RdvDate: passage(12) })], { AmoSupport }), true);
    expect([lines[0], ...lines.slice(4)]).toEqual([
      "Facture : n° <strong>57</strong> du <strong>31/03/2024</strong>",
      "Acte : <strong>AMI 4</strong>",
      "Période : <strong>du 11/03/2024 au 12/03/2024</strong>",
      "Droits Service ADR : <strong>du 01/03/2024 au 31/03/2024</strong>",
    ]);
  });
});

describe("travel lines", () => {
  // Gives the arguments that both builders take, in their order; `as const` keeps them a tuple
  // that can be spread. The values are distinctive, so that each copied field can be traced to its
  // source.
  const actOf = (Locality: Locality | null, QualifierCode = "") =>
    [
      aPrescription({ Patient: aPatient({ Locality }), PreventionQualifier: "12" }),
      aCare({ AldRelated: true }),
      Object.assign(new Rdv(), { RdvDateTime: march(5, 8), HpExecuteId: "pair" }),
      Object.assign(new RdvTreatmentCare(), { Id: "link" }),
      aLine({ LineNumber: 3, QualifierCode }),
    ] as const;

  // Qualifier N of the act passes to its allowance, whereas E is dropped and leaves an empty text.
  test.each([
    ["N", "N"],
    ["E", ""],
  ])("the flat allowance of an act with qualifier %s has %j", (qualifier, QualifierCode) => {
    // The prescription has prevention qualifier "12", so the null shows that it isn't copied. The
    // locality is null here: the flat allowance doesn't need one.
    expect(InvoiceHelper.build_IFx_InvoiceItem(...actOf(null, qualifier))).toMatchObject({
      ...{ AllowanceCode: "IFA", OriginalQuantity: 1, MainLineNumber: 3, QualifierCode, PreventionQualifier: null },
      ...{ RdvDate: march(5, 8), HpExecuteId: "pair", RdvTreatmentCareId: "link", aldRelated: true },
    });
  });

  test("only the first kind of kilometres to invoice gets a line", () => {
    const build = (values: Partial<Locality>) => InvoiceHelper.build_IKx_InvoiceItem(...actOf(localityOf(values)));
    // The expected quantity is asked of the locality itself, so this test doesn't fix how
    // kilometres become a quantity.
    const mountain = localityOf({ KilometersNumberMontain: 9 }).getInvoiceIkQuantity(engine.KilometerType.Montain);
    // With both kinds present, plain wins and the mountain kilometres get no line.
    expect(build({ KilometersNumberPlain: 10, KilometersNumberMontain: 9 })?.AllowanceCode).toBe("IK");
    expect(build({ KilometersNumberMontain: 9 })).toMatchObject({ AllowanceCode: "IKM", OriginalQuantity: mountain });
    expect(build({})).toBeNull();
    // A locality without kilometres gives null, but a patient without any locality is an error.
    expect(() => InvoiceHelper.build_IKx_InvoiceItem(...actOf(null))).toThrow("Aucune localité affectée au Patient");
  });
});
