/*
 * Calls the host's operations with plain data, as a host would, and checks what reaches the
 * callback, the practice's settings or the wizard that opens. One provider serves all the tests,
 * and each test begins with a new practice or phone, since the operations work on shared state
 * such as the settings and the loaded tables. The groups cover the parameters, the coverages, the
 * increases of appointments and the renewal of a prescription.
 */
import { describe, expect, test, vi } from "vitest";
import { eADRiFeatureLevel } from "../../codes/cards/eADRiFeatureLevel.js";
import { CareLocationType } from "../../codes/prescriptions/CareLocationType.js";
import { eTreatmentEditableLevel } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import { RdvCareLocationType } from "../../codes/prescriptions/RdvCareLocationType.js";
import { datePart } from "../../foundation/dates/arithmetic.js";
import { first } from "../../foundation/lists/elements.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { NgapEngine } from "../../rules/ngap/NgapEngine.js";
import { globals } from "../../shared.js";
import { getOtherNgapServerDatas_IF } from "../../simulation/referenceData/ngapMockOptionsBig.js";
import { asHostData, attestation, openPhone } from "../wizardDriver/phone.fixture.js";
import { Ui2EngineObjCProvider } from "./Ui2EngineObjCProvider.js";

const operations = new Ui2EngineObjCProvider();

describe("initParams", () => {
  // The second call changes neither value: "demain" can't be read as a date, and a speciality of 0
  // leaves 26 in place. The third has no dateNow at all, which sets today without a time, whereas
  // a given date keeps its 08:30.
  test("a text that is no date keeps the day, and none brings today back", () => {
    const { config } = newPractice();
    operations.initParams({ dateNow: "2024-03-05T08:30:00", specialityCode: 26 });
    operations.initParams({ dateNow: "demain", specialityCode: 0 });
    expect([config.dateNow, config.specialityCode]).toEqual([new Date(2024, 2, 5, 8, 30), 26]);
    operations.initParams({});
    expect(config.dateNow).toEqual(datePart(new Date()));
  });

  test("the speciality, which may be a text, brings the rules of its acts", () => {
    newPractice();
    // Sets the speciality, then tells which of the two codes the rules know: a code without a
    // finite favourite order counts as unknown.
    const knownCodes = (specialityCode: number | string) => {
      operations.initParams({ specialityCode });
      return ["AMI", "AMK"].filter((code) => Number.isFinite(NgapEngine.getAllowanceCodeFavoriteOrder(code)));
    };
    // The calls run in this order on the same engine, so each one must also drop the acts of the
    // speciality before it.
    expect([26, 24, "26", "24"].map(knownCodes)).toEqual([["AMK"], ["AMI"], ["AMK"], ["AMI"]]);
  });

  test("a group replaces all its fields, one that is left out stays, and the rights service is off", () => {
    const { config } = newPractice();
    operations.initParams({ prescription: { AmoPayingThird: true }, agendaAndPlanning: { MorningStart: "07:30" } });
    expect(config.invoicingParams?.ADRiFeatureLevel).toBe(eADRiFeatureLevel.Deactivated);
    const invoicing = { GenerateAsset: false, ADRiFeatureLevel: 2 };
    operations.initParams({ invoicing });
    // The second call sends the invoicing group alone. The prescription and agenda groups stay
    // from the first call, while a field that its own group leaves out, such as AcsTpiFlow,
    // becomes null. A time of day is held as a date on 1 January 1901.
    expect(config).toMatchObject({
      prescriptionParams: { AmoPayingThird: true, AmcPayingThird: null },
      invoicingParams: { GenerateAsset: false, AcsTpiFlow: null, ADRiFeatureLevel: eADRiFeatureLevel.Deactivated },
      agendaPlanning: { MorningStart: new Date(1901, 0, 1, 7, 30), WorkDayEnd: null },
    });
  });
});

describe("the coverages", () => {
  function ask(query: object) {
    const done = vi.fn();
    operations.getSupportedAmoCoverages({ regimeCode: "01", ...query }, done);
    return done;
  }

  test("select a copy of the entry that stands for the current one", () => {
    openPhone();
    const { supportedAmoCoverages, selectedAmoCoverage } =
      ask({ currentAmoCoverageValue: "Non exonéré" }).mock.lastCall?.[0] ?? {};
    expect(selectedAmoCoverage).toEqual({ value: "Non exonéré", text: expect.stringContaining("60") });
    expect(supportedAmoCoverages).toContainEqual(selectedAmoCoverage);
    // toContainEqual compares contents and toContain compares identity, so together they prove
    // that the selection is a separate object with the same values.
    expect(supportedAmoCoverages).not.toContain(selectedAmoCoverage);
    // One that the list lacks goes by its rate and exemption.
    expect(ask({ currentAmoCoverageValue: "Inconnue" }).mock.calls).toMatchObject([[{ selectedAmoCoverage }]]);
    expect(ask({ currentAmoCoverageValue: " " }).mock.calls).toMatchObject([[{ selectedAmoCoverage: null }]]);
  });

  test("are requested again after initParams, and a failure gives none", () => {
    const phone = openPhone();
    // With the prepared answers gone, the request for the tables stays open until the test makes
    // it fail.
    phone.server.mocks.length = 0;
    operations.initParams({});
    const done = ask({});
    phone.request("GetAmoRateGettingContext").fail(500);
    phone.host.press("Ok");
    expect(done.mock.calls).toEqual([[{ supportedAmoCoverages: [], selectedAmoCoverage: null }]]);
  });
});

test("each appointment gets its increases, at its own place or else at that of its treatments", () => {
  newPractice();
  const acts = getOtherNgapServerDatas_IF();
  const care = (Id: string, name: string, IncreaseCode = "") => {
    return { Id, IncreaseCode, TreatmentId: "T", NgapId: acts.find(({ NgapName }) => NgapName === name)?.Id };
  };
  // None leaves the place to the treatment, which is at the patient's home (Domicile) here.
  const rdv = (Id: string, CareLocation = RdvCareLocationType.None) => ({
    Id,
    CareLocation,
    RdvDateTime: "2021-03-01T08:00:00",
  });
  // "dressing" and "office" share care C2 and differ only in their place, so the MCI that the
  // first gets and the second lacks comes from the place alone. "empty" has no care and must still
  // get a row, with every increase false. The acts are split from their rules because the host
  // sends them as two separate lists.
  const input = {
    rdvs: [rdv("night"), rdv("dressing"), rdv("office", RdvCareLocationType.Cabinet), rdv("empty")],
    rdvTreatmentCares: [
      { RdvId: "night", TreatmentCareId: "C1" },
      { RdvId: "dressing", TreatmentCareId: "C2" },
      { RdvId: "office", TreatmentCareId: "C2" },
    ],
    treatmentCares: [care("C1", "IM", "N"), care("C2", "PLU")],
    treatments: [{ Id: "T", CareLocation: CareLocationType.Domicile }],
    ngaps: acts.map(({ NgapRules, ...ngap }) => ngap),
    ngapRules: acts.flatMap(({ NgapRules }) => NgapRules),
  };
  const done = vi.fn();
  operations.getMajorationsForRdvs(input, done);
  operations.getMajorationsForRdvs({}, done);
  const data = [
    { rdvId: "night", hasMau: true, hasMci: false, hasNight: true },
    { rdvId: "dressing", hasMau: false, hasMci: true, hasNight: false },
    { rdvId: "office", hasMau: false, hasMci: false, hasNight: false },
    { rdvId: "empty", hasMau: false, hasMci: false, hasNight: false },
  ];
  expect(done.mock.calls).toEqual([[{ data }], [{ data: [] }]]);
  // Without the acts, a care's NgapId leads nowhere. The error comes out of the call itself rather
  // than through the callback.
  expect(() => operations.getMajorationsForRdvs({ ...input, ngaps: [] }, done)).toThrow("La clé n'a pas été trouvée");
});

test("a renewal edits a copy, even of what is invoiced, with new supports in place of its own", async () => {
  const phone = openPhone();
  const prescription = await phone.prescribe({ "08:00": ["IM", "PSG"] });
  const treatment = first(prescription.Treatments);
  // Both the support and its formula carry this stamp, so the test can see that the renewal clears
  // it on each.
  const stored = { TimeStampDatas: "v1" };
  // Later keys replace those of the spread objects. The treatment is marked as invoiced, which
  // must not stop a renewal, and its cares are reversed so that the IM, PSG order expected below
  // can't come from the order received.
  const data: object = {
    ...asHostData(prescription),
    Patient: asHostData(prescription.Patient),
    AmcSupportId: "M1",
    AmcSupport: {
      ...attestation("M1"),
      ...stored,
      AmcSupportFormulaId: "M1",
      AmcSupportFormula: { Id: "M1", ...stored },
    },
    Treatments: [
      {
        ...asHostData(treatment),
        editableLevel: eTreatmentEditableLevel.Invoiced,
        TreatmentCares: treatment.TreatmentCares.map((it) => ({
          ...asHostData(it),
          ngap: asHostData(it.ngap),
        })).reverse(),
      },
    ],
  };
  operations.renewPrescription(data);

  const renewed = phone.prescription();
  expect(globals.TheMainContext?.isPrescriptionEditing()).toBe(true);
  expect(renewed.getNotDeletedTreatmentCares().map(({ ngap }) => ngap?.NgapName)).toEqual(["IM", "PSG"]);
  expect(renewed.AmoSupport?.Id).toBe(prescription.Patient?.AmoSupportId);
  // The formula shares its support's identifier, "M1" for both before the renewal, so the new
  // identifier must appear in all three places.
  const asNew = { Id: renewed.AmcSupportId, TimeStampDatas: null };
  expect(renewed.AmcSupport).toMatchObject({ ...asNew, AmcSupportFormulaId: asNew.Id, AmcSupportFormula: asNew });
  expect([asNew.Id === "M1", renewed.Id === prescription.Id]).toEqual([false, false]);
});
