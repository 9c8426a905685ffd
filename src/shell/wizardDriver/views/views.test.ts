/*
 * Drives the wizard's views from the side of the phone. Apart from the first test, which calls
 * convertDateFromNative directly, the tests open a simulated phone, start or edit a prescription,
 * jump to a view and answer it. They then check the view that follows, the alerts, or the
 * prescription itself. The summary is where accepted answers lead, so its data often serve to show
 * what was written.
 */
import { describe, expect, test } from "vitest";
import { AmcSupportAction } from "../../../codes/amc/AmcSupportAction.js";
import { EditingAldQuestionResponse } from "../../../codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity } from "../../../codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType } from "../../../codes/amo/EditingRiskType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { Gender } from "../../../codes/people/patients/Gender.js";
import { CareDurationType } from "../../../codes/prescriptions/CareDurationType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { first } from "../../../foundation/lists/elements.js";
import { buildWithProperties } from "../../../foundation/model/Prototype.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { TreatmentWorkAccident } from "../../../records/prescriptions/prescription/TreatmentWorkAccident.js";
import { act, attestation, openPhone, prescriber } from "../phone.fixture.js";
import { convertDateFromNative } from "./convertDateFromNative.js";

const summary = "PW_PrescriptionSummary";
/**
 * Also the prefix of the two question views that can come before it, about maternity and ALD.
 */
const careType = "PW_EditAmoSupportedCareType";
/**
 * Months count from zero, so 2 is March. The time is local midnight.
 */
const march5 = new Date(2021, 2, 5);

test("the host's dates are local times, in one form only", () => {
  // The suffix is ignored rather than applied: the texts with "Z" and "CET" give the same local
  // midnight as the bare one, so the day can't shift with the time zone. A blank text counts as no
  // date.
  const texts = ["2021-03-05T00:00:00", "2021-03-05T00:00:00.000Z", "2021-03-05T00:00:00 CET", " ", null];
  expect(texts.map(convertDateFromNative)).toEqual([march5, march5, march5, null, null]);
  // A date with the day first is refused, since guessing its order could turn 5 March into 3 May.
  expect(() => convertDateFromNative("05/03/2021")).toThrow("la valeur « 05/03/2021 » n'est pas compatible");
});

describe("the summary", () => {
  // The risk and the record are set together, because the summary describes an accident only when
  // it finds both.
  const accident = (values: object) => ({
    RiskType: RiskType.WorkAccident,
    TreatmentWorkAccident: Object.assign(new TreatmentWorkAccident(), values),
  });

  // A row gives the values put on the prescription and the part of the summary that they must
  // change; toMatchObject leaves the other fields unchecked. The first row shows the defaults. The
  // AMO code "01" is too short to be split into its parts, so only the date remains.
  test.each([
    [{}, { riskTypeText: "Maladie", amoCoverage: "CPAM CNDA", amcCoverage: "Non renseignée", smgAmount: 0 }],
    [
      { AmoPayingThird: true, AmcPayingThird: true },
      { amoCoverage: "CPAM CNDA, Tiers-payant", amcCoverage: "Tiers-payant" },
    ],
    [{ PrivacyAccidentDate: march5 }, { riskTypeText: "Accident de vie privée au 05/03/2021" }],
    [{ RiskType: RiskType.Maternity }, { riskTypeText: "Maternité (sans date saisie)" }],
    [{ RiskType: RiskType.Maternity, MaternityDate: march5 }, { riskTypeText: "Maternité du 05/03/2021" }],
    [
      accident({ AccidentDate: march5, AmoCode: "017510000" }),
      { workAccidentDescription: "Du 05/03/2021 (01 751 0000)" },
    ],
    [accident({ AccidentDate: march5, AmoCode: "01" }), { workAccidentDescription: "Du 05/03/2021" }],
    [accident({ AccidentDate: null, AmoCode: "017510000" }), { workAccidentDescription: "(01 751 0000)" }],
  ])("describes the coverage %#", async (values, data) => {
    const phone = openPhone();
    phone.edit(await phone.prescribe({ "08:00": ["IM"] }, { values }));
    expect(phone.view().data).toMatchObject(data);
  });

  test("gives a treatment in sessions their number in place of dates", async () => {
    const phone = openPhone();
    const treatment = { CareDurationType: CareDurationType.Rdvs, CareDuration: 10 };
    phone.edit(await phone.prescribe({ "08:00": ["IM"] }, { treatment }));
    // toEqual compares whole entries, so a begin or end date with a value would fail here, while
    // an undefined property counts as absent.
    expect(phone.view().data.treatments).toEqual([
      {
        id: expect.any(String),
        editableLevel: 0,
        cares: [{ hour: "10", cares: ["IM"] }],
        isSessionTreatment: true,
        sessionNumber: 10,
      },
    ]);
  });
});

describe("the header", () => {
  // The first date can be read but is refused, the second can't be converted at all. Both ways of
  // failing must end in the same state.
  test.each([
    ["is refused", "1940-01-01T00:00:00"],
    ["throws", "05/03/2021"],
  ])(
    "comes back with its first values, and without a prescriber, when its answer %s",
    async (_case, prescriptionDate) => {
      const phone = openPhone();
      phone.operations.createPrescription(phone.patient());
      await phone.jump("PW_EditPrescriptionHeader");
      const shown = phone.view();
      expect(shown.data).not.toHaveProperty("prescriberId");
      await phone.validate({ prescriptionDate, prescriber, toRenew: true });
      await phone.press("Ok");
      // The header counts twice, once for the jump and once for its return after the alert.
      expect(phone.views()).toHaveLength(3);
      expect(phone.view()).toMatchObject(shown);
      // The answer carried a prescriber along with the bad date. Neither the linked record nor its
      // identifier may survive the failure, as either would still name that prescriber.
      expect([phone.prescription().Prescriber, phone.prescription().PrescriberId]).toEqual([undefined, undefined]);
    },
  );

  test("of an invoicing needs a prescriber, and Back writes nothing", async () => {
    const phone = openPhone();
    phone.operations.startInvoicing(phone.patient());
    await phone.jump("PW_EditPrescriptionHeader");
    // The date is valid here, so the missing prescriber is the only reason for the alert.
    await phone.validate({ prescriptionDate: "2021-03-01T00:00:00", isolatedCare: false, prescriber: null });
    expect(phone.titles()).toEqual(["Prescripteur requis"]);
    await phone.press("Ok");
    // Back is sent with a prescriber on purpose: its data must be ignored, which the null
    // description then proves.
    await phone.answer("Back", { prescriber });
    expect(phone.view()).toMatchObject({ view: summary, data: { prescriberDescription: null } });
    // The property is absent rather than false: neither a refused answer nor Back counts as an
    // update.
    expect(phone.view().data).not.toHaveProperty("hasBeenUpdated");
  });
});

describe("the AMO view", () => {
  test("puts an exemption and a birth on the prescription, and not on the patient's file", async () => {
    const phone = openPhone();
    await phone.create();
    await phone.jump("PW_SelectAmoDataToEdit");
    expect(phone.view().data).not.toHaveProperty("amoId");
    await phone.validate({ warPensioner: true, childRealBirthDate: "2021-03-05T00:00:00", thirdPayingMode: false });
    expect(phone.titles()).toEqual([]);
    const { AmoSupport, Patient, AmoPayingThird } = phone.prescription();
    // The end of the maternity risk is derived from the birth: 5 March plus twelve days is 17
    // March.
    expect(AmoSupport).toMatchObject({ WarPensioner: true, MaternityRiskEndDate: new Date(2021, 2, 17) });
    // The patient's own support still says false, so the prescription must hold a support of its
    // own and not share the patient's object.
    expect([Patient?.AmoSupport?.WarPensioner, AmoPayingThird]).toEqual([false, false]);
  });

  test("keeps the fund of a paper prescription, when an exemption is only added at a second visit", async () => {
    const phone = openPhone();
    await phone.create();
    // Read before any visit, as the reference that both visits must leave unchanged.
    const { amoCoverage } = phone.view().data;
    // The first visit validates without an exemption and the second adds it. The fund could be
    // lost at either one, so the coverage is compared after both.
    for (const warPensioner of [false, true]) {
      await phone.jump("PW_SelectAmoDataToEdit");
      await phone.validate({ warPensioner });
    }
    expect(phone.view()).toMatchObject({ view: summary, data: { amoCoverage } });
    expect(phone.prescription().AmoSupport?.WarPensioner).toBe(true);
  });

  test("takes the fund that is chosen in the degraded mode, and restores the former after an error", async () => {
    const phone = openPhone();
    phone.edit(
      await phone.prescribe({ "08:00": ["IM"] }, { withCps: true, values: { SecureType: SecureType.SV_Degraded } }),
    );
    await phone.jump("PW_SelectAmoDataToEdit");
    const shown = phone.view();
    const amo = { Id: "A2", Name: "CPAM PARIS", RegimeCode: "01", CaisseCode: "751", CentreCode: "0001" };
    // The fund is valid but "hier" is no date, so the answer fails as a whole. The view must come
    // back with the former fund and not with the one just chosen.
    await phone.validate({ amoId: "A2", amo, childRealBirthDate: "hier" });
    await phone.press("Ok");
    expect(phone.view()).toMatchObject(shown);

    // The same fund without the bad date is accepted, which shows that the date alone caused the
    // failure.
    await phone.validate({ amoId: "A2", amo });
    expect(phone.view()).toMatchObject({ view: summary, data: { amoCoverage: "CPAM PARIS" } });
  });
});

describe("the AMC view", () => {
  const { EditPrescriptionAmcSupport, SelectPatientFileAmc } = AmcSupportAction;

  test("a refused attestation of the patient's file isn't followed by a second save", async () => {
    const phone = openPhone();
    await phone.create();
    await phone.jump("PW_SelectAmcSupportAction");
    expect(phone.view().data).toMatchObject({ unavailableAmcs: [6, 1, 5], prescriptionAmcSupport: null });
    await phone.validate({ amc: EditPrescriptionAmcSupport, amcSupport: attestation("M1") });
    // Kept by reference, to check at the end that the prescription still holds this very object
    // and not a copy.
    const own = phone.prescription().AmcSupport;
    expect(own?.Id).toBe("M1");

    await phone.jump("PW_SelectAmcSupportAction");
    // The rights cover 2020 only. The attestation can still be stored in the patient's file, but
    // is then refused for the prescription.
    const expired = {
      ...attestation("M2"),
      RightsPeriodBegin: "2020-01-01T00:00:00",
      RightsPeriodEnd: "2020-12-31T00:00:00",
    };
    await phone.validate({ amc: SelectPatientFileAmc, amcSupport: expired });
    // The refusal comes after the server's reply: the file is saved first, and the alert with
    // "Corriger" follows.
    phone.request("SaveItem").reply({ Item: { ...expired, TimeStampDatas: "v1" } });
    await phone.press("Corriger");
    // One request in all, the save above. Choosing to correct must not send the attestation again.
    expect(phone.server.sent).toHaveLength(1);
    // The view now proposes to edit the prescription's own support, and knows that the patient's
    // file has one.
    expect(phone.view().data).toMatchObject({ amc: EditPrescriptionAmcSupport, patientAmcSupportExists: true });
    expect(phone.prescription().AmcSupport).toBe(own);
  });

  // The first row picks an action that needs a support and gives none. In the second, 9 is not a
  // known action, so the message names the enumeration.
  test.each([
    [{ amc: EditPrescriptionAmcSupport, amcSupport: null }, "l'attestation papier"],
    [{ amc: 9 }, "KelmEnums.AmcSupportAction"],
  ])("refuses %j, and leaves no support behind", async (data, message) => {
    const phone = openPhone();
    await phone.create();
    await phone.jump("PW_SelectAmcSupportAction");
    await phone.validate(data);
    expect(phone.alert().message).toContain(message);
    await phone.press("Ok");
    // An undefined support and a null one both count as none.
    expect([phone.view().view, phone.prescription().AmcSupport ?? null]).toEqual(["PW_SelectAmcSupportAction", null]);
  });
});

describe("the care type", () => {
  // Opens the care type for a patient to whom both preliminary questions apply: a woman of
  // childbearing age, ALD beneficiary, whose coverage text names an ALD and a birth. The view on
  // screen at the end is therefore the maternity question.
  async function askAll() {
    const phone = openPhone();
    const patient = phone.patient({ Birthday: "01/01/1990", Gender: Gender.Female });
    const AmoCoverageText = "100 % si liés à une ALD ou à un accouchement sinon Non exonéré";
    patient.AmoSupport = buildWithProperties(
      { ...patient.AmoSupport, AmoCoverageText, AldBeneficiary: true },
      AmoSupport,
    );
    await phone.create(patient);
    await phone.jump(careType);
    return phone;
  }

  test("leads through the questions that apply, forward and back", async () => {
    const phone = await askAll();
    await phone.validate({ maternitySpecificQuestionResponse: false });
    // Saying that all care is for the ALD leads to the main view, where no specificity is left to
    // choose.
    await phone.validate({ aldSpecificQuestionResponse: EditingAldQuestionResponse.AllAldCare });
    expect(phone.view().data).toMatchObject({
      availableEditingRiskTypes: [EditingRiskType.Disease, EditingRiskType.PrivacyAccident],
      availableEditingDiseaseSpecificities: [],
    });
    // Three steps back undo the three views in reverse: from the care type to ALD, to maternity,
    // then out to the summary.
    for (let i = 0; i < 3; i++) await phone.answer("Back");
    const [maternity, ald] = [`${careType}_SpecificMaternity`, `${careType}_SpecificAld`];
    expect(phone.views().slice(-6)).toEqual([maternity, ald, careType, ald, maternity, summary]);
  });

  // A yes to the first question skips both the ALD question and the main view. The date in the
  // text is the presumed start of the pregnancy.
  test("ends at a maternity", async () => {
    const phone = await askAll();
    await phone.validate({ maternitySpecificQuestionResponse: true, pregnancyPresumedDate: "2020-06-05T00:00:00" });
    expect(phone.view()).toMatchObject({ view: summary, data: { riskTypeText: "Maternité du 05/06/2020" } });
  });

  test("takes the date of an accident after its risk, and no other action than Back and Validate", async () => {
    const phone = openPhone();
    await phone.create();
    await phone.jump(careType);
    // An unexpected action raises an alert and shows the view again, which is why careType stands
    // twice in the list of views below.
    await phone.answer("Cancel");
    await phone.press("Ok");
    await phone.validate({
      editingRiskType: EditingRiskType.PrivacyAccident,
      editingDiseaseSpecificity: EditingDiseaseSpecificity.Other,
      privacyAccidentDate: "2021-02-20T00:00:00",
    });
    expect(phone.views().slice(-3)).toEqual([careType, careType, summary]);
    // The risk and its date come in one answer. The text shows that the date was still there once
    // the risk had been set.
    expect(phone.view().data.riskTypeText).toBe("Accident de vie privée au 20/02/2021");
  });
});

/**
 * Leaves the phone just after the answer. A work accident raises a question first, which its test
 * must answer with "Oui" before it can jump on.
 */
async function withRisk(editingRiskType: EditingRiskType) {
  const phone = openPhone();
  await phone.create();
  await phone.jump(careType);
  await phone.validate({ editingRiskType });
  return phone;
}

test("the amount of free care goes onto the prescription", async () => {
  const phone = await withRisk(EditingRiskType.FreeCare);
  await phone.jump("PW_EditFreeCareInfos");
  await phone.validate({ smgAmount: 150 });
  expect(phone.view().data).toMatchObject({ smgAmount: 150, riskTypeText: "Soins Médicaux Gratuits" });
});

test("only the general regime has an accident number", async () => {
  const phone = await withRisk(EditingRiskType.WorkAccident);
  await phone.press("Oui");
  await phone.jump("PW_EditWorkAccidentInfos");
  const shown = phone.view();
  const entered = { atDate: "2021-03-01T00:00:00", amoCodeExists: true, caisseCode: "751", centreCode: "0000" };
  // Regime 02 together with an accident number is the refused pair; the rest of the answer is the
  // same as in the accepted one below.
  await phone.validate({ ...entered, regimeCode: "02", atNumberExists: true, atNumber: "210301750" });
  expect(phone.alert().message).toContain("autre que le régime 01");
  await phone.press("Ok");
  // toEqual rather than toMatchObject: nothing of the refused answer may show up in the view, not
  // even as an extra property.
  expect(phone.view()).toEqual(shown);
  await phone.validate({ ...entered, regimeCode: "01", atNumberExists: false });
  expect(phone.view().data.workAccidentDescription).toBe("Du 01/03/2021 (01 751 0000)");
});

test("acts of one quotation share an agreement, which an edit of one treatment doesn't split", async () => {
  const phone = openPhone();
  await phone.create();
  // Two treatments with the same act at different hours, so that one agreement has to span both.
  for (const hour of ["08:00:00", "18:00:00"]) {
    await phone.jump("PW_CreateTreatment");
    await phone.validate({ cares: [act("PLU", { ap: true, hour })] });
  }
  // A function, so that each use reads the agreement that the prescription holds at that moment.
  const agreement = () => first(phone.prescription().getNotDeletedTreatmentCares()).TreatmentCareAgreement;
  const id = agreement()?.Id;
  await phone.jump("PW_EditTreatmentAgreement", id);
  expect(phone.view().data.description).toContain("Les actes");
  await phone.validate({ response: "4", sentDate: "2021-03-01T00:00:00" });

  // Gives the agreement the stamp that a server's reply carries, so that the edit below meets a
  // stored record. Only the first treatment is edited, and the acts of the second must keep the
  // same agreement.
  Object.assign(agreement() ?? {}, { TimeStampDatas: "v1" });
  await phone.jump("PW_EditTreatment", first(phone.prescription().Treatments).Id);
  await phone.validate({ careComment: "Sonner deux fois" });
  expect(phone.titles()).toEqual([]);
  // A single entry with the first identifier proves that nothing was split. Local midnight of 1
  // March is 23:00 UTC on 28 February, so the expected text holds for a zone one hour ahead of
  // UTC.
  expect(phone.view().data.agreements).toEqual([{ id, response: "4", sentDate: "2021-02-28T23:00:00.000Z" }]);
});
