/*
 * Plays the entry, editing and renewal of prescriptions through an Entry and checks what is saved
 * after an answer is refused, after steps are passed without being answered, and after an answer
 * is accepted. Tests mostly begin with openStored, which leaves a stored prescription open for
 * editing; others drive a fresh one themselves. Replies to the engine's questions are put in
 * entry.buttons before the action that raises them, and entry.alerts tells afterwards which were
 * asked. Views are answered through fill or chooseRisk, whose result says whether the answer was
 * accepted, and save then gives the prescription to compare.
 */
import { randomUUID } from "node:crypto";
import { describe, expect, test } from "vitest";
import { AmcManagementType } from "../../src/codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../src/codes/amc/AmcSupportAction.js";
import { BeneficiaryAmoServiceCode as Service } from "../../src/codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../src/codes/amc/CmuOrAmeType.js";
import { AmoRightsDocumentType } from "../../src/codes/amo/AmoRightsDocumentType.js";
import { EditingAldQuestionResponse as Ald } from "../../src/codes/amo/EditingAldQuestionResponse.js";
import { EditingDiseaseSpecificity as Specificity } from "../../src/codes/amo/EditingDiseaseSpecificity.js";
import { EditingRiskType as Risk } from "../../src/codes/amo/EditingRiskType.js";
import { ExemptionCode } from "../../src/codes/amo/ExemptionCode.js";
import { RiskType } from "../../src/codes/amo/RiskType.js";
import { SecureType } from "../../src/codes/secureTypes/SecureType.js";
import { accident, acsService, cards, Entry, views } from "./Entry.js";
import type { Json } from "./json.js";
import { insurerCode } from "./PracticeServer.js";
import { attestation, cardWith, disease } from "./User.js";

/**
 * Serves as accident date, presumed pregnancy date, start of a service and end of a mutual's
 * rights, so moving it shifts several tests at once.
 */
const day = "2021-02-10T00:00:00";
const diseaseWith = (editingDiseaseSpecificity: Specificity) => ({ ...disease, editingDiseaseSpecificity });
/**
 * Has an editing risk of its own but is saved as RiskType.Disease with a PrivacyAccidentDate, so a
 * saved prescription shows it by that date and not by the risk.
 */
const privateAccident = { ...disease, editingRiskType: Risk.PrivacyAccident, privacyAccidentDate: day };
/**
 * Must stay one shared object: a test below compares its current case with it by identity to know
 * whether the accident view has to be filled too.
 */
const workAccident = { editingRiskType: Risk.WorkAccident };
const cmu = attestation({ CmuOrAmeType: CmuOrAmeType.CmuC, ManagementType: AmcManagementType.Single });
const mutual = attestation({ AmcCode: insurerCode });
/**
 * Code and both dates are cleared together, so that no period stays behind without its service.
 */
const noService = { amoServiceCode: Service.None, amoServiceBegin: null, amoServiceEnd: null };
const aldQuestion = "Prescription ALD ?";

/**
 * Flattens the ALD marks to one boolean per act, in the order of the treatments and of the acts
 * within them. A treatment with an old marked act and a new unmarked one gives [true, false].
 */
const marksOf = ({ Treatments }: Json): boolean[] =>
  Treatments.flatMap(({ TreatmentCares }: Json) => TreatmentCares.map(({ AldRelated }: Json) => AldRelated));

/**
 * Stores a prescription and reopens it, so that the test's next answer meets saved data instead of
 * a fresh entry. The steps get the entry as an argument because it doesn't exist yet when the
 * caller writes them.
 */
async function openStored(
  situation: Parameters<typeof Entry.open>[0],
  steps?: (entry: Entry) => Promise<unknown>,
  ald = false,
) {
  const entry = await Entry.open(situation);
  // Without steps, undefined is handed on rather than a function that does nothing, which leaves
  // it to store what is entered.
  const id = await entry.store(steps && (() => steps(entry)), ald);
  await entry.edit(id);
  return { entry, id };
}

describe("a refused answer", () => {
  test.each([{ aldBeneficiary: true }, { warPensioner: true }])(
    "of %j doesn't reach the patient's file",
    async (exemption) => {
      const { entry } = await openStored({});
      // The service would end on 1 January, before it begins on 10 February, and so the answer is
      // refused. The exemption in the same answer has no such conflict, so the test shows whether
      // part of a refused answer slips through.
      const service = { amoServiceCode: Service.AcsTpiA, amoServiceBegin: day, amoServiceEnd: "2021-01-01T00:00:00" };
      expect(await entry.fill(views.amo, { ...exemption, ...service })).toBe(false);
      // Comparing the Id too proves that the saved prescription still uses the file's own record,
      // not a copy that happens to hold the same flags.
      const { Id } = entry.patient.AmoSupport;
      expect((await entry.save()).AmoSupport).toMatchObject({ Id, AldBeneficiary: false, WarPensioner: false });
    },
  );

  test("that is already saved on the file isn't overwritten by the prescription that shares the record", async () => {
    const fromFile = { amc: AmcSupportAction.SelectPatientFileAmc };
    // The first visit takes the complementary from the patient's file, so prescription and file
    // refer to the same record when it is reopened.
    const { entry } = await openStored({ hasMutual: true }, async (first) => {
      await first.fill(views.amc, fromFile);
      await first.chooseRisk(disease);
    });
    // The changed rights end on 10 February, which raises a question. The reply « Corriger » turns
    // the answer down, yet the new membership number is on the file by then.
    const amcSupport = { ...entry.patient.AttestationAmcSupport, MembershipNumber: "NEW", RightsPeriodEnd: day };
    entry.buttons = { "Droits de la complémentaire": "Corriger" };
    expect(await entry.fill(views.amc, { ...fromFile, amcSupport })).toBe(false);
    // Read back from the engine's patient after the refusal, because the stamp known before it may
    // be out of date once the file has been written.
    const { Id, TimeStampDatas } = await entry.host.read(
      "TheMainContext.currentTreatment.Patient.AttestationAmcSupport",
    );
    // Emptied before saving, or the same question would be answered with « Corriger » again if it
    // came back.
    entry.buttons = {};
    expect((await entry.save()).AmcSupport).toMatchObject({ Id, TimeStampDatas, MembershipNumber: "NEW" });
  });

  test.each([
    ["a work accident that is given up", workAccident],
    ["a CMU-C beside an ordinary mutual", diseaseWith(Specificity.CmuC)],
  ])("of %s leaves third paying off", async (_name, risk) => {
    const { entry } = await openStored({});
    // Third paying is switched off for both insurers first, so that a refused risk which turned
    // either on again would show up in the saved values.
    await entry.fill(views.amo, { thirdPayingMode: false });
    await entry.fill(views.amc, { ...mutual, thirdPayingMode: false });
    // Both replies concern the work accident: no leaflet is presented, and the user doesn't go on
    // without one, which gives the accident up.
    entry.buttons = { "Présentation d'un feuillet": "Non", "Poursuivre sans feuillet": "Non" };
    expect(await entry.chooseRisk(risk)).toBe(false);
    expect(await entry.save()).toMatchObject({
      RiskType: RiskType.Disease,
      AmoPayingThird: false,
      AmcPayingThird: false,
    });
  });

  test("keeps the work accident that was entered before", async () => {
    const { entry } = await openStored({});
    await entry.chooseRisk(workAccident);
    await entry.fill(views.accident, accident);
    // A change to a disease could have dropped the accident's details before the refusal came, so
    // the details are checked and not just the result of the answer.
    expect(await entry.chooseRisk(diseaseWith(Specificity.CmuC))).toBe(false);
    expect((await entry.save()).TreatmentWorkAccident).toMatchObject({
      AccidentDate: accident.atDate,
      AmoCode: "017510001",
    });
  });

  test("of all ALD marks no act", async () => {
    const { entry } = await openStored({});
    // « Arrêter » stops at the warning that there is no ALD cover, and that is what makes this
    // answer a refused one.
    entry.buttons = { "Absence de prise en charge ALD": "Arrêter" };
    expect(await entry.chooseRisk(diseaseWith(Specificity.AllAld))).toBe(false);
    const saved = await entry.save();
    expect([saved.PrescriptionAld, marksOf(saved)]).toEqual([false, [false]]);
  });

  test("in the ALD view marks no act", async () => {
    // The accident is dated 10 February and no act is marked. Moving the prescription to 1
    // February below puts the accident nine days after it.
    const { entry } = await openStored({ card: cards.ald }, (first) =>
      first.chooseRisk(privateAccident, Ald.NoAldCare),
    );
    // The accident now follows the prescription, which the care type's check refuses.
    await entry.fill(views.header, { prescriptionDate: "2021-02-01T00:00:00" });
    expect(await entry.fill(views.ald, { aldSpecificQuestionResponse: Ald.AllAldCare })).toBe(false);
    // It can't be saved like this, and another date would clear the marks anyway.
    const read = (path: string) => entry.host.read(`TheMainContext.currentTreatment.${path}`);
    // Checks the prescription's flag and the mark of its first act together, as a refused answer
    // could leave either behind.
    expect([await read("PrescriptionAld"), await read("Treatments[0].TreatmentCares[0].AldRelated")]).toEqual([
      false,
      false,
    ]);
  });
});

describe("a step that is passed unseen", () => {
  test.each([
    ["no complementary", { amc: AmcSupportAction.IgnoreAmcSupport }],
    ["a CMU-C", cmu],
  ])("leaves a renewal with %s its risk, and the ALD is asked for", async (_name, complementary) => {
    const entry = await Entry.open({ card: cards.ald });
    const id = await entry.store(async () => {
      await entry.fill(views.amc, complementary);
      await entry.chooseRisk(disease, Ald.AllAldCare);
    }, true);
    // The renewal gets a new date, and its treatment is confirmed unchanged under the id that the
    // view gives it. Complementary and risk aren't answered again, so they have to come from the
    // stored prescription.
    await entry.edit(id, "renewPrescription");
    await entry.fill(views.header, { prescriptionDate: "2021-02-20T00:00:00" });
    await entry.fill(views.treatment, {}, entry.user.view.treatments[0].id);
    await entry.passSteps();
    const saved = await entry.save();
    // The order counts: the question about the prescription comes first, then the one about the
    // act. With no buttons set, both end in the ALD being kept.
    expect(entry.alerts).toEqual([aldQuestion, "Acte en rapport avec l'ALD ?"]);
    expect([saved.RiskType, saved.PrescriptionAld, marksOf(saved)]).toEqual([RiskType.Disease, true, [true]]);
  });

  // Passing the risk step raises the ALD question, which gets « Non » below. Giving NoAldCare
  // along with the risk settles it beforehand, so no alert is expected there.
  test.each([
    ["passed", (entry: Entry) => entry.passSteps(), [aldQuestion]],
    ["answered", (entry: Entry) => entry.chooseRisk({}, Ald.NoAldCare), []],
  ])("keeps an accident of private life once the card has gained an ALD: %s", async (_name, visit, alerts) => {
    const { entry, id } = await openStored({}, (first) => first.chooseRisk(privateAccident));
    // A second entry is opened just to get a patient whose card has an ALD.
    const { __vitale, AmoSupport } = (await Entry.open({ card: cards.ald })).patient;
    // Card data and AMO rights move over to the first patient but the Id stays, so it is the same
    // record that has gained the ALD. This has to happen before the prescription is reopened.
    Object.assign(entry.patient, { __vitale, AmoSupport: { ...AmoSupport, Id: entry.patient.AmoSupport.Id } });
    await entry.edit(id);
    entry.buttons = { [aldQuestion]: "Non" };
    await visit(entry);
    // In both cases the prescription must record that the ALD was asked about, even though the
    // reply is no and the second case shows no alert.
    expect(await entry.save()).toMatchObject({
      RiskType: RiskType.Disease,
      PrivacyAccidentDate: day,
      PrescriptionAldAsked: true,
    });
    expect(entry.alerts).toEqual(alerts);
  });

  // Reopens a paper prescription whose act is marked ALD, adds an act at 18:00 and replies that it
  // is unrelated. The entry comes back unsaved, so that each test can go on from there.
  async function addUnrelatedAct() {
    const { entry } = await openStored(
      { card: cards.ald, secureType: SecureType.Paper },
      (first) => first.chooseRisk(disease, Ald.AllAldCare),
      true,
    );
    entry.buttons = { "Acte en rapport": "Non" };
    await entry.jump(views.treatment, entry.user.view.treatments[0].id);
    // The existing acts go first in the list, so the marks come out later as old act, then new
    // act.
    await entry.answer({ cares: [...entry.user.view.cares, entry.user.care("18:00", "ISCI")] });
    return entry;
  }

  test("doesn't mark an act that was declared unrelated to the ALD", async () => {
    const entry = await addUnrelatedAct();
    // Answering the header again and passing what follows takes the prescription through its later
    // steps once more, where its ALD for all acts could mark the new one too.
    await entry.fill(views.header);
    await entry.passSteps();
    expect(marksOf(await entry.save())).toEqual([true, false]);
  });

  test("doesn't have that act claimed at 100 %", async () => {
    const entry = await Entry.open({ card: cards.ald, secureType: SecureType.Paper });
    await entry.create("startInvoicing");
    await entry.fill(views.amc, { amc: AmcSupportAction.IgnoreAmcSupport });
    await entry.chooseRisk(disease, Ald.AllAldCare);
    await entry.addTreatment(true);
    entry.buttons = { "Acte en rapport": "Non" };
    await entry.jump(views.treatment, entry.user.view.treatments[0].id);
    await entry.answer({ cares: [...entry.user.view.cares, entry.user.care("18:00", "ISCI")] });
    // If passing the steps marked the 18:00 act after all, the AMO's part would no longer be 20.78
    // of the 25.30 for both days.
    await entry.passSteps();
    await entry.save();
    // Each of the two days: 10.39 of 12.65.
    expect(await entry.confirmInvoices()).toMatchObject([{ TotalAmount: 25.3, TotalAmo: 20.78 }]);
  });

  test("lets the user choose all acts again after that", async () => {
    const entry = await addUnrelatedAct();
    // An explicit choice for all acts outweighs the earlier reply, although « Non » is still set
    // for the question about an act.
    await entry.chooseRisk({}, Ald.AllAldCare);
    expect(marksOf(await entry.save())).toEqual([true, true]);
  });

  test.each([
    [Specificity.Particular, ExemptionCode.Particular],
    [Specificity.Prevention, ExemptionCode.Prevention],
  ])("keeps the exemption %i beside an act that is marked ALD", async (specificity, SpecificExemptionCode) => {
    // Exemption and ALD marks are separate, and passing the steps must lose neither. Nor may it
    // ask again, hence the empty list of alerts.
    const { entry } = await openStored(
      { card: cards.ald },
      (first) => first.chooseRisk(diseaseWith(specificity), Ald.AnyAldCare),
      true,
    );
    await entry.passSteps();
    const saved = await entry.save();
    expect(saved).toMatchObject({ SpecificExemption: true, SpecificExemptionCode, PrescriptionAld: true });
    expect([marksOf(saved), entry.alerts]).toEqual([[true], []]);
  });

  test.each([
    [
      { editingRiskType: Risk.Maternity, pregnancyPresumedDate: day },
      { RiskType: RiskType.Maternity, MaternityDate: day },
    ],
    [workAccident, { RiskType: RiskType.WorkAccident, TreatmentWorkAccident: { AccidentDate: accident.atDate } }],
    [{ editingRiskType: Risk.FreeCare }, { RiskType: RiskType.FreeCare }],
  ])("doesn't bring all ALD back over %j", async (risk, expected) => {
    const entry = await Entry.open();
    await entry.create();
    // All ALD is chosen first and then replaced by another risk. The steps are passed and the
    // treatment is added after the second choice, which gives the first one its chance to come
    // back.
    await entry.chooseRisk(diseaseWith(Specificity.AllAld));
    await entry.chooseRisk(risk);
    if (risk === workAccident) await entry.fill(views.accident, accident);
    await entry.passSteps();
    await entry.addTreatment();
    expect(await entry.save()).toMatchObject({ ...expected, PrescriptionAld: false, AldForcing: false });
  });

  test.each([
    ["editOrConsultPrescription", {}],
    ["editOrConsultPrescription", cards.ald],
    ["renewPrescription", cards.ald],
  ] as const)("follows a card of another fund: %s, %j", async (operation, card) => {
    const { entry, id } = await openStored({});
    const read = await entry.user.readCard(entry.patient, { ...cardWith(card), P11: "341" });
    const moved = entry.host.server.savePatient(read);
    // Secures the premise: if the fund hadn't changed, the last comparison would hold even for a
    // prescription that kept its old rights.
    expect(moved.AmoSupport.AmoId).not.toBe(entry.patient.AmoSupport.AmoId);
    Object.assign(entry.patient, moved);
    await entry.edit(id, operation);
    await entry.fill(views.header, { prescriptionDate: day });
    await entry.passSteps();
    expect((await entry.save()).AmoSupport).toMatchObject({ Id: moved.AmoSupport.Id, AmoId: moved.AmoSupport.AmoId });
  });

  test("sends no prescriber before the header is answered", async () => {
    const entry = await Entry.open();
    // The engine is called directly and the treatment is added with no header answered in between.
    // The property must be absent from what is sent; a null would fail the test as well.
    await entry.host.call("createPrescription", entry.patient);
    await entry.addTreatment();
    expect(await entry.save()).not.toHaveProperty("PrescriberId");
  });

  test("leaves third paying off beside the attestation of the AMO", async () => {
    const onFile = { ...acsService, BeneficiaryAmoServiceCode: Service.CmuOperatedByAmo };
    const { entry } = await openStored({ onFile });
    await entry.fill(views.amc, { amc: AmcSupportAction.SelectAttestationAmo, thirdPayingMode: false });
    // Going on to the risk and back again takes the prescription past the complementary, where a
    // default could turn third paying on against the user's choice.
    await entry.jump(views.risk);
    await entry.back();
    expect((await entry.save()).AmcPayingThird).toBe(false);
  });
});

describe("an accepted answer", () => {
  test.each([SecureType.Paper, SecureType.SV_Degraded, SecureType.SV_Visite])(
    "keeps the local plan beside a service, with the secure type %i",
    async (secureType) => {
      const { entry } = await openStored({ secureType, card: cards.localPlan, onFile: acsService });
      // No changes are given, so the view is confirmed with what it shows. The local plan from the
      // card and the service from the file must both survive that.
      expect(await entry.fill(views.amo)).toBe(true);
      expect((await entry.save())?.AmoSupport).toMatchObject({ LocalPlan: true, BeneficiaryAmoService: true });
    },
  );

  test.each([SecureType.SV_Degraded, SecureType.SV_Visite])(
    "that is unchanged keeps the data of the rights service, with the secure type %i",
    async (secureType) => {
      const { entry, id } = await openStored({ secureType, card: cards.localPlan });
      const stored = entry.host.server.prescriptions.get(id);
      const fromService = { Id: randomUUID(), AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi };
      // Reference and embedded record get the same new Id, so that the stored prescription doesn't
      // point to one record while it carries another. The service's values are spread last to
      // replace the old ones.
      Object.assign(stored, { AmoSupportId: fromService.Id, AmoSupport: { ...stored.AmoSupport, ...fromService } });
      await entry.edit(id);
      expect(await entry.fill(views.amo)).toBe(true);
      expect(await entry.save()).toMatchObject({
        IgnoreADRiDatas: false,
        AmoSupport: { ...fromService, LocalPlan: true },
      });
    },
  );

  test.each([
    [{ WarPensioner: true }, { warPensioner: false }, "WarPensioner"],
    [acsService, noService, "BeneficiaryAmoService"],
    [{ AldBeneficiary: true }, { aldBeneficiary: false }, "AldBeneficiary"],
  ])("takes %j of the file away for good", async (onFile, answer, name) => {
    const { entry, id } = await openStored({ onFile });
    await entry.fill(views.amo, answer);
    await entry.passSteps();
    await entry.save();
    // The second round answers nothing, which shows whether the file's data creep back in when the
    // steps are merely passed.
    await entry.edit(id);
    await entry.passSteps();
    const { AmoSupport } = await entry.save();
    // The first false is the entry that was taken away. The second says that the prescription now
    // has a record of its own, since it deviates from the file.
    expect([AmoSupport[name], AmoSupport.Id === entry.patient.AmoSupport.Id]).toEqual([false, false]);
  });

  test("that puts a service back gives a stored prescription its CMU-C again", async () => {
    const service = {
      amoServiceCode: Service.CmuOperatedByAmo,
      amoServiceBegin: day,
      amoServiceEnd: "2021-12-31T00:00:00",
    };
    const { entry } = await openStored({}, async (first) => {
      await first.fill(views.amo, service);
      await first.fill(views.amc, { amc: AmcSupportAction.SelectAttestationAmo, thirdPayingMode: true });
      await first.chooseRisk(disease);
    });
    // Kept for comparison: the name of the cover has to change when the service goes and be the
    // same again once it is put back.
    const before = entry.user.view.amcCoverage;
    await entry.fill(views.amo, noService);
    await entry.passSteps();
    expect(entry.user.view.amcCoverage).not.toBe(before);
    await entry.fill(views.amo, service);
    await entry.passSteps();
    expect(entry.user.view.amcCoverage).toBe(before);
    expect(await entry.save()).toMatchObject({ AmcSupport: { AmcCode: "" }, AmcPayingThird: true });
  });

  test("of another exemption leaves « some acts » their ALD marks, even where every act has one", async () => {
    const chooseExemption = (first: Entry) => first.chooseRisk(diseaseWith(Specificity.Particular), Ald.AnyAldCare);
    const { entry } = await openStored({ card: cards.ald }, chooseExemption, true);
    // With a single marked act, « some acts » and « all acts » look alike in the marks. « Non » is
    // set so that asking about the act again would unmark it and fail the test.
    entry.buttons = { "Acte en rapport": "Non" };
    expect(await entry.chooseRisk(diseaseWith(Specificity.Prevention))).toBe(true);
    const saved = await entry.save();
    expect([saved.SpecificExemptionCode, marksOf(saved)]).toEqual([ExemptionCode.Prevention, [true]]);
  });

  test("of an ALD ends its forcing, which is asked for again once the ALD is taken away", async () => {
    const { entry, id } = await openStored({}, (first) => first.chooseRisk(diseaseWith(Specificity.AllAld)), true);
    // Makes sure that the ALD was forced at first, without which the false after the next answer
    // would prove nothing.
    expect(entry.host.server.prescriptions.get(id).AldForcing).toBe(true);
    await entry.fill(views.amo, { aldBeneficiary: true });
    expect(await entry.save()).toMatchObject({ PrescriptionAld: true, AldForcing: false });
    await entry.edit(id);
    await entry.fill(views.amo, { aldBeneficiary: false });
    // Without the ALD the situation is as it was at the start: all acts are still meant as ALD
    // with no cover for it, so the warning appears and the forcing returns.
    expect([(await entry.save()).AldForcing, entry.alerts]).toEqual([true, ["Absence de prise en charge ALD"]]);
  });

  test("of another complementary ends the forcing of the former one's rights, and its CMU-C", async () => {
    const { entry } = await openStored({}, async (first) => {
      await first.fill(views.amc, cmu);
      await first.chooseRisk(diseaseWith(Specificity.CmuC));
    });
    // These rights end on 10 February, so the new mutual is forced on its own account. The CMU-C
    // warning must stay away, because that specificity went with the former complementary.
    await entry.fill(views.amc, attestation({ AmcCode: insurerCode, RightsPeriodEnd: day }));
    await entry.passSteps();
    const isForced = await entry.host.read("TheMainContext.currentTreatment.AmcRightsForcing");
    expect([isForced, entry.alerts.includes("CMU Complémentaire impossible")]).toEqual([true, false]);
    // This mutual is given without that end date, so both the forcing and the note that it was
    // asked for must be cleared.
    await entry.fill(views.amc, mutual);
    expect(await entry.save()).toMatchObject({ AmcRightsForcing: false, AmcRightsForcingAsked: false });
  });

  test("of no accident isn't lost where the empty date comes back as the engine wrote it", async () => {
    const { entry, id } = await openStored({});
    // The instant is 9 minutes 21 seconds before midnight UTC, the offset of Paris time in that
    // era, so there it means 1899-12-31T00:00:00. Taken for a real date, it would turn the disease
    // into an accident.
    entry.host.server.prescriptions.get(id).PrivacyAccidentDate = "1899-12-30T23:50:39.000Z";
    await entry.edit(id);
    expect(entry.user.view.riskTypeText).toBe("Maladie");
    expect((await entry.save()).PrivacyAccidentDate).toBe("1899-12-31T00:00:00");
  });
});
