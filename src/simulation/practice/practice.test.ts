/*
 * Checks the builders of the simulated practice: the linking of records by Id, the shared people,
 * and the path from visits to the cares of a prescription. The `PrescriptionBuilder` cases all go
 * through `build`, which fixes the patient, the place, the first day and the length, so that a
 * case only states its acts. The expected codes and Ids come from the stored acts, so a change in
 * that reference data can fail these tests.
 */
import { describe, expect, it } from "vitest";
import { Ratio } from "../../codes/acts/Ratio.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import * as Checker from "../../foundation/identifiers/Checker.js";
import * as Guid from "../../foundation/identifiers/Guid.js";
import { day } from "../../records/acts/acts.fixture.js";
import { AmoSupport } from "../../records/amo/support/AmoSupport.js";
import { aPatient } from "../../records/people/people.fixture.js";
import { Rdv } from "../../records/planning/Rdv.js";
import { RdvTreatmentCare } from "../../records/planning/RdvTreatmentCare.js";
import { getNgaps } from "../referenceData/ngapMockOptionsBig.js";
import { cardNurse } from "../referenceData/nurse/professionals.js";
import { HpBuilder } from "./HpBuilder.js";
import { initNavigationObjectId } from "./NavigationObjects.js";
import { PatientBuilder } from "./PatientBuilder.js";
import { PrescriberBuilder } from "./PrescriberBuilder.js";
import { PrescriptionBuilder } from "./PrescriptionBuilder.js";
import { hour } from "./practice.fixture.js";
import { TreatmentCareInfos } from "./TreatmentCareInfos.js";

describe("initNavigationObjectId", () => {
  it("gives each record an Id, and notes it on every parent", () => {
    const support = new AmoSupport();
    // Both patients hold the same support, so its one new Id has to appear on both. The second
    // patient starts with an empty Id.
    const patients = [aPatient({ AmoSupport: support }), aPatient({ Id: Guid.empty(), AmoSupport: support })];
    // The null and the text must be passed over without an error.
    initNavigationObjectId([patients, null, "text"]);

    expect(Guid.isValidGuid(support.Id)).toBe(true);
    expect(patients.map((patient) => patient.AmoSupportId)).toEqual([support.Id, support.Id]);
    // Nothing points to the second patient as its parent record, and its empty Id stays as it was.
    expect(patients.map((patient) => Guid.isEmpty(patient.Id))).toEqual([false, true]);
  });

  it("ends on a cycle", () => {
    const rdv = new Rdv();
    const link = Object.assign(new RdvTreatmentCare(), { Rdv: rdv });
    // The appointment now leads to the link and the link back to the appointment, so a walk that
    // didn't remember where it had been would never end.
    rdv.RdvTreatmentCares = [link];
    initNavigationObjectId(rdv);

    expect(Guid.isValidGuid(link.RdvId)).toBe(true);
    expect(link.RdvId).toBe(rdv.Id);
  });

  it("refuses a parent that names another record", () => {
    // An Id already noted on the parent isn't overwritten when it disagrees with the record beside
    // it: the call throws and names both fields.
    expect(() => initNavigationObjectId(aPatient({ AmoSupport: new AmoSupport(), AmoSupportId: "other" }))).toThrow(
      "L'id indiqué dans Patient.AmoSupportId est différent de l'id indiqué dans Patient.AmoSupport.Id",
    );
  });
});

it("has people whose numbers pass the key checks, and who share their defaults", () => {
  const patient = new PatientBuilder().getDefaultSvDegradedPatient();
  const numbers = [
    PrescriberBuilder.defaultLiberalPrescriberInvoicingNumber,
    HpBuilder.defaultHpInvoicingNumber,
    cardNurse.InvoicingNumber,
  ];

  // `&&` gives false for a number that fails its check and its third character otherwise, so one
  // comparison covers both the validity and the expected digit.
  expect(numbers.map((number) => Checker.checkInvoicingNumber(number) && number[2])).toEqual(["1", "6", "6"]);
  expect(Checker.checkSocialSecurityNumber(patient.SocialSecurityNumber)).toBe(true);
  // `toBe` asks for the very same object: a test that changes one patient's support changes it for
  // the others too.
  expect(new PatientBuilder().buildSvDegradedPatient("other").AmoSupport).toBe(patient.AmoSupport);
});

describe("PrescriptionBuilder", () => {
  // What follows the four fixed arguments, taken from the builder's own signature. The cases below
  // use two forms: a list of visits, or a list of hours with a list of act Ids.
  type Acts =
    Parameters<PrescriptionBuilder["buildInvoicablePaperPrescription"]> extends [
      ...[unknown, unknown, unknown, unknown],
      ...infer Rest,
    ]
      ? Rest
      : never;
  const build = (...acts: Acts) =>
    new PrescriptionBuilder().buildInvoicablePaperPrescription(
      aPatient(),
      CareLocationType.Domicile,
      day("10/03/2021"),
      3,
      ...acts,
    );
  // Only the first treatment is read. Without one the list is empty, so the comparison fails
  // instead of the access.
  const caresOf = async (...acts: Acts) => (await build(...acts)).Treatments[0]?.TreatmentCares ?? [];
  // A name that isn't stored comes back unchanged and is then used as an Id, which the builder
  // refuses as an unknown key.
  const idOf = (name: string) => getNgaps().find((act) => act.NgapName === name)?.Id ?? name;
  const eight = hour("08:00");

  it("gives the same acts at each hour", async () => {
    // Two hours with two acts make four cares. The line numbers run on from one hour to the next,
    // so 18h starts at 3.
    const cares = await caresOf([eight, hour("18:00")], [idOf("NUR1"), idOf("BSA")]);

    expect(
      cares.map((care) => `${care.LineNumber} ${care.Hour?.getHours()}h ${care.AllowanceCode} ${care.IfdCode}`),
    ).toEqual(["1 8h AIS IFA", "2 8h BSA IFI", "3 18h AIS IFA", "4 18h BSA IFI"]);
  });

  it("dates the prescription and passes over names that are no acts", async () => {
    const prescription = await build([new TreatmentCareInfos(eight, ["IM", "EHPAD", "PSG"])]);

    expect(prescription).toMatchObject({ PrescriptionDate: day("10/03/2021"), AmoSupport: null, AmoSupportId: null });
    expect(prescription.Treatments).toMatchObject([
      { CareEndDate: day("12/03/2021"), TreatmentCares: [{ LineNumber: 1 }, { LineNumber: 2, NgapId: idOf("PSG") }] },
    ]);
  });

  // The arguments after the acts are read by their type. A text in third place is an increase and
  // a date opens a BDK; a number in fourth place is a ratio, while "G" there is a qualifier and
  // leaves the ratio automatic. In the last row, the BDK of type 1 that isn't to be invoiced gives
  // the ratio -1.
  it.each([
    [new TreatmentCareInfos(eight, "IM"), { InvoicingRatio: 0, AutomaticInvoicingRatio: true, ExcessAmount: 0 }],
    [new TreatmentCareInfos(eight, ["IM"], "N", Ratio.Free), { IncreaseCode: "N", AutomaticInvoicingRatio: false }],
    [new TreatmentCareInfos(eight, ["IM"], "", "G"), { CostQualifier: "G", AutomaticInvoicingRatio: true }],
    [
      new TreatmentCareInfos(eight, ["IM"], "", 50, "E", 4),
      { InvoicingRatio: 50, CostQualifier: "E", ExcessAmount: 4 },
    ],
    [new TreatmentCareInfos(eight, ["HN"]), { ExcessAmount: 10, BDK: null }],
    [new TreatmentCareInfos(eight, ["HN"], "", 100, "", 0), { ExcessAmount: 0 }],
    [new TreatmentCareInfos(eight, ["IM"], day("11/03/2021"), 1, false), { InvoicingRatio: -1, BDK: { Type: 1 } }],
  ])("reads the visit %j", async (visit, care) => {
    // Exactly one care is expected, but only the fields listed in the row are compared.
    expect(await caresOf([visit])).toMatchObject([care]);
  });

  it("refuses what gives no acts", async () => {
    // An empty list is refused, whether of visits or of acts. An unknown Id is refused too, unlike
    // a visit's name that is no act, which is skipped.
    await expect(build([])).rejects.toHaveProperty("name", "ArgumentException");
    await expect(build([eight], [])).rejects.toHaveProperty("name", "ArgumentException");
    await expect(build([eight], ["unknown"])).rejects.toThrow("La clé n'a pas été trouvée (clé : unknown)");
  });
});
