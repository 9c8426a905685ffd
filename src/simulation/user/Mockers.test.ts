/*
 * Plays whole invoicing scenarios against the simulation and checks what comes out: the errors,
 * the questions asked, the steps reached and the invoice saved. Each test builds its steps with
 * the mockers and hands them to one helper, which opens a simulation, adds answers for the card,
 * the questions and the signing, starts the scenario and waits until it settles. Tests share no
 * simulation or spies, so they can run in any order. Errors and titles are mostly compared as
 * whole lists, so that an unexpected question fails a test as well.
 */
import { expect, test, vi } from "vitest";
import { TreatmentCareAgreementResponse } from "../../codes/acts/TreatmentCareAgreementResponse.js";
import { AmcManagementType } from "../../codes/amc/AmcManagementType.js";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { CmuOrAmeType } from "../../codes/amc/CmuOrAmeType.js";
import { EditingAldQuestionResponse } from "../../codes/amo/EditingAldQuestionResponse.js";
import { RiskType } from "../../codes/amo/RiskType.js";
import { InvoiceStep } from "../../codes/prescriptions/InvoiceStep.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { FseDreContentType } from "../../codes/transmission/FseDreContentType.js";
import { FseDreState } from "../../codes/transmission/FseDreState.js";
import { emptyDate } from "../../foundation/dates/arithmetic.js";
import { day, ngap } from "../../records/acts/acts.fixture.js";
import * as shared from "../../shared.js";
import { answerTo } from "../answers/answerTo.js";
import { type ScenarioOptions, startScenario } from "../bridge/scenario.fixture.js";
import { openSimulation } from "../bridge/simulation.fixture.js";
import { getReadVitaleMockOptions } from "../cards/FsvMockOptions.js";
import type { PerformPostMockOptions } from "../server/PerformPostMockOptions.js";
import { Mockers as AmcMockers } from "./amcPhase/Mockers.js";
import { Mockers } from "./Mockers.js";

interface Extras extends ScenarioOptions {
  card?: string;
  /** The button of every question; a box with one button is just closed. */
  answer?: string;
  /**
   * Takes the place of the usual answer to the request for the acts.
   */
  actsAnswer?: PerformPostMockOptions;
}

/** The usual scenario with these steps in it. */
async function play(steps: ScenarioOptions["steps"], { card, answer = "Oui", actsAnswer, ...options }: Extras = {}) {
  const { bridge, errors, settle } = openSimulation();
  const titles: string[] = [];
  // The first mock plays the card reader, the second clicks through questions. Only boxes with a
  // title reach the second, and their titles are recorded, so a test can tell which questions were
  // asked.
  bridge.alertOpen.mocks.push(getReadVitaleMockOptions({ virtualVitaleNumber: card }), {
    filter: ({ title }) => title != null,
    // Where the wanted button is missing, indexOf gives -1 and the first button is taken: a box
    // with only one button is closed whatever the answer.
    selectedIndex: ({ buttonsText }) => Math.max(buttonsText.indexOf(answer), 0),
    done: ({ title = "" }) => titles.push(title),
  });
  // The two signed texts differ so that the test of the FSE and DRE can tell which group ended up
  // in which record.
  const Data = { G150: { P01: "crl", P02: "signed FSE" }, G160: { P01: "crl", P02: "signed DRE" } };
  bridge.javaServer.mocks.push({ filter: ({ action }) => action === formatting, response: { OS: 1, Data } });
  const run = startScenario(shared, { ...options, steps });
  const { performPost } = bridge;
  // Mocks that would answer the same url are removed, so that only the given answer can serve it.
  // This is done before the wait below, while the scenario is still under way.
  if (actsAnswer)
    performPost.mocks = [actsAnswer, ...performPost.mocks.filter((mock) => !mock.filter({ url: actsUrl }))];
  await settle();
  // The invoice is undefined if the run ended before saving, which is why the tests read it with a
  // question mark.
  return { ...run, errors, titles, invoice: run.saved[0], lastStep: run.steps.at(-1) };
}

/**
 * These constants stand below the helper that uses them; that works because it is only called once
 * the module has been evaluated.
 */
const actsUrl = "Ngap/ReadDatas";
const formatting = "SSV_FormaterFactures";
/**
 * New spies for each test, so that call counts don't carry over.
 */
const newAssert = () => ({ ok: vi.fn(), equal: vi.fn() });

/**
 * The options are spread last, so a test can override both default answers. The intersection with
 * object takes undefined out of the parameter's type.
 */
const careType = (options: Parameters<typeof Mockers.editAmoSupportedCareType.build>[0] & object) =>
  Mockers.editAmoSupportedCareType.build({
    maternityRelatedResponse: false,
    aldRelatedResponse: EditingAldQuestionResponse.NoAldCare,
    ...options,
  });

/**
 * The number given here is what the step expects to read; the card that is really presented is the
 * one passed to play, so a test normally gives both.
 */
const fromCard = (number: string, lastName: string, firstName: string, regimeCode = "01") =>
  Mockers.selectPatient.fromVitaleRead.build({
    regimeCode,
    vitaleCard: {
      virtualCardNumber: number,
      toSelectBeneficiaryLastName: lastName,
      toSelectBeneficiaryFirstName: firstName,
    },
  });

// The first row is in lower case and the others in capitals: names are matched whatever their
// case, and the patient ends up with a last name in capitals.
test.each([
  ["FAM1", "girard", "hugo", "03/09/2010"],
  ["ALD1", "PERRIN", "MARCEL", "20/02/1930"],
  ["MUT1", "BLANC", "ODILE", "08/11/1955"],
])("the virtual card %s fills a patient who can be invoiced", async (card, lastName, firstName, Birthday) => {
  const { errors, invoice, titles } = await play([fromCard(card, lastName, firstName)], { card });
  expect([errors, titles]).toEqual([[], []]);
  expect(invoice?.Patient).toMatchObject({
    LastName: lastName.toUpperCase(),
    Birthday,
    VitaleRead: true,
    LocalityName: "MONTPELLIER",
    AmoSupport: { Amo: { Id: expect.any(String), Name: "FLUX CNDA 01 349 9881" } },
  });
});

// One row for each way to fail: a card that can't be read, a person who isn't on the card, and a
// regime other than the card's.
test.each([
  ["ZZ9", "ALICE", "01", "La carte Vitale n° ZZ9 n'a pas pu être lue."],
  ["FAM1", "ANNE MARIE", "01", "n° FAM1 ne contient pas le bénéficiaire nommé GIRARD Anne Marie."],
  ["FAM1", "ALICE", "02", "sélectionné (code 01) est différent du code régime indiqué dans le test (code 02)."],
])("card %s, %s of regime %s ends the run on its first step", async (card, firstName, regime, message) => {
  const { errors, steps } = await play([fromCard(card, "Girard", firstName, regime)], { card });
  // The whole list of steps is compared, so this also proves that no second step was started.
  expect([errors, steps]).toEqual([[expect.stringContaining(message)], [InvoiceStep.SelectPatient]]);
});

test("a patient without an AMO support doesn't pass for one who has", async () => {
  const selectAmo = Mockers.selectAmoDataToEdit.build({ aldBeneficiary: true });
  // The spy still runs the real method, so the scenario goes on as usual while the model it
  // receives is recorded.
  const updateModel = vi.spyOn(selectAmo, "updateModel");
  const { errors, lastStep } = await play([Mockers.selectPatient.degraded.build({}), selectAmo]);
  expect([errors, lastStep]).toEqual([[], InvoiceStep.SelectAmoDatasToEdit]);
  // The support must be null here, not an empty object that a later check would take for a real
  // one.
  expect(updateModel.mock.calls[0]?.[0].coverageModel.amoSupport).toBeNull();
});

test("the secure type may only be refused for a dissolved regime", async () => {
  const [assert, onObsoleteRegimeCode] = [newAssert(), vi.fn()];
  const secureType = Mockers.selectSecureType.build({ secureType: SecureType.Paper, assert, onObsoleteRegimeCode });
  const patient = Mockers.selectPatient.forDegraded.build({ lastName: "A", firstName: "B", amoCode: "120000000" });
  // The code begins with 12, the regime that the message names as dissolved. Answering "Non" is
  // then an expected outcome: it is recorded as a success and reported through the callback,
  // without an error.
  expect((await play([patient, secureType], { answer: "Non" })).errors).toEqual([]);
  expect(assert.ok).toHaveBeenCalledExactlyOnceWith(true, expect.stringContaining("n'existe plus : régime 12 - "));
  expect(onObsoleteRegimeCode).toHaveBeenCalledOnce();

  // The usual patient has no dissolved regime and no callback is given, so the same step now ends
  // the run with an error.
  const { errors } = await play([Mockers.selectSecureType.build({ secureType: SecureType.SV_Vitale, assert })]);
  expect(errors).toEqual([expect.stringContaining("Arrêt anormal")]);
});

// No accident date reaches the invoice as the empty date, not as null; a real one passes
// unchanged.
test.each([
  [null, emptyDate()],
  [day("25/02/2021"), day("25/02/2021")],
])("a disease with the accident date %j is invoiced with %j", async (privacyAccidentDate, stored) => {
  const { errors, invoice } = await play([careType({ riskType: RiskType.Disease, privacyAccidentDate })]);
  expect([errors, invoice?.PrivacyAccidentDate]).toEqual([[], stored]);
});

test("a work accident is entered with its fund and number, and paid in full", async () => {
  const accident = { AmoCode: "013410000", AccidentDate: day("25/02/2021"), AccidentNumber: "210225017" };
  // The accident's details are given as a function, unlike the plain options of the other steps.
  // The ship owner's answer is kept out of the shared object, since the invoice is compared with
  // that object below.
  const { errors, invoice, titles } = await play([
    careType({ riskType: RiskType.WorkAccident }),
    Mockers.editWorkAccidentInfos.build(() => ({ ...accident, AccidentCoveredByShipOwner: false })),
  ]);
  expect([errors, titles]).toEqual([[], ["Présentation d'un feuillet AT ?"]]);
  // 21 is the whole amount: elsewhere in these tests the same total is split into 12.6 and 8.4.
  expect(invoice).toMatchObject({ TotalAmo: 21, TreatmentWorkAccident: accident });
});

test("a work accident that is refused for want of its sheet is an expected stop", async () => {
  const [assert, terminateTest] = [newAssert(), vi.fn()];
  const options = { riskType: RiskType.WorkAccident, workAccidentContext: () => ({}), assert, terminateTest };
  // "Non" refuses the question about the accident sheet. The run must stop on that step through
  // terminateTest, with no error reported.
  const { errors, lastStep } = await play([careType(options)], { answer: "Non" });
  expect([errors, lastStep]).toEqual([[], InvoiceStep.EditAmoSupportedCareType]);
  expect(assert.ok).toHaveBeenCalledWith(true, "Refus de continuer avec le risque AT en l'absence de feuillet AT.");
  expect(terminateTest).toHaveBeenCalledOnce();
});

// The expectation is wrong on purpose: the engine proposes no third paying, and the spy records
// the mismatch instead of failing. The null expectation leads to no comparison, hence a single
// call. As the step chooses nothing, the proposed false remains on the invoice.
test("third paying keeps what isn't chosen, after the engine's proposal has been checked", async () => {
  const assert = newAssert();
  const expected = { expectedDefaultAmoThirdPaying: true, expectedDefaultAmcThirdPaying: null };
  const { errors, invoice } = await play([Mockers.editThirdPayingMode.build({ assert, ...expected })]);
  expect([errors, invoice?.AmoPayingThird]).toEqual([[], false]);
  expect(assert.equal.mock.calls).toEqual([["HTP AMO", "TP AMO", "TP AMO par défaut attendu : HTP AMO"]]);
});

// The same attestation is entered twice, and the management type decides what is kept: single
// management keeps the guaranties but empties the membership number, separate management keeps the
// number and has no routing code.
test.each([
  [AmcManagementType.Single, { ConventionType: "RO", MembershipNumber: "", EffectiveGuaranties: "OOOOOOOO" }],
  [AmcManagementType.Separate, { ConventionType: "TP", MembershipNumber: "4711", RoutingCode: "" }],
])("a paper attestation of management type %i reaches the invoice", async (managementType, fields) => {
  const attestationAmcOptions = {
    managementType,
    cmuOrAmeType: CmuOrAmeType.None,
    amcCode: "12345678",
    mutnum: "12345678",
    effectiveGuaranties: "OOOOOOOO",
    conventionType: "TP",
    membershipNumber: "4711",
    rightsPeriodOpened: true,
    rightsPeriodBegin: day("01/01/2021"),
    rightsPeriodEnd: day("31/12/2021"),
  };
  const amcSupportAction = AmcSupportAction.EditPrescriptionAmcSupport;
  const { errors, invoice, titles } = await play([
    Mockers.selectAmcSupportAction.build({ amcSupportAction, attestationAmcOptions }),
  ]);
  expect([errors, titles]).toEqual([[], []]);
  expect(invoice?.AmcSupport).toMatchObject({ ManagementType: managementType, ...fields });
});

test("an act that needs a prior agreement gets it", async () => {
  const Data = [ngap("DAP", { AgreementRequired: true })];
  const agreement = { agreementDate: day("01/03/2021"), agreementResponse: TreatmentCareAgreementResponse.Favorable };
  // The act has to be named in the scenario and also be in the answer, which here holds nothing
  // else.
  const { errors, invoice, titles } = await play([Mockers.editTreatmentAgreement.build(agreement)], {
    act: "DAP",
    actsAnswer: answerTo(actsUrl, () => ({ Data })),
  });
  expect([errors, titles]).toEqual([[], []]);
  expect(invoice?.InvoiceItems[0]?.TreatmentCareAgreement).toMatchObject({
    SendDate: agreement.agreementDate,
    ResponseCode: agreement.agreementResponse,
  });
});

test("a forced coefficient is invoiced", async () => {
  // No step is added: the coefficient is an option of the scenario itself.
  const { errors, invoice } = await play([], { forcingCoefficient: 2 });
  expect([errors, invoice?.InvoiceItems[0]?.OriginalCoefficient]).toEqual([[], 2]);
});

// The first row spreads a valid answer and then overrides its status; the second succeeds but
// holds the same code twice. Both must leave exactly one error. The title shows the row's index,
// as these objects would be unreadable in it.
test.each([
  [{ ...answerTo(actsUrl, () => ({})), status: "KO" }, "Les actes ngap n'ont pas pu être chargés."],
  [answerTo(actsUrl, () => ({ Data: [ngap("IM", {}), ngap("IM", {})] })), "Il y a plusieurs actes ngap pour IM"],
])("acts that can't be used are reported once (%#)", async (actsAnswer, message) => {
  const { errors, lastStep } = await play([], { actsAnswer });
  expect([errors, lastStep]).toEqual([[expect.stringContaining(message)], InvoiceStep.EditTreatment]);
});

test("a visit's prescription for a patient with a card can be sent from the phone", async () => {
  const steps = [
    fromCard("ALD1", "PERRIN", "MARCEL"),
    Mockers.selectSecureType.build({ secureType: SecureType.SV_Visite }),
  ];
  // The step chooses the visit mode while the scenario asks for the mobile one. The list must hold
  // a single record, waiting to be sent from the phone.
  const { errors, titles, invoice } = await play(steps, { card: "ALD1", desiredSecureType: SecureType.SV_Mobile });
  expect([errors, titles]).toEqual([[], []]);
  expect(invoice?.FseDres.map(({ Status }) => Status)).toEqual([FseDreState.ToSendMobile]);
});

test("a mutual in third paying takes the patient's share of a paper invoice", async () => {
  const { errors, titles, invoice, steps } = await play(
    [
      fromCard("MUT1", "BLANC", "ODILE"),
      Mockers.selectAmcSupportAction.build({ amcSupportAction: AmcSupportAction.SelectVitaleCardAmc }),
      Mockers.editThirdPayingMode.build({ amoPayingThird: true, amcPayingThird: true }),
      AmcMockers.selectAmcFormula.build({ toSelectAmcFormulaCode: "052" }),
    ],
    { card: "MUT1" },
  );
  expect([errors, titles]).toEqual([[], []]);
  expect(steps).toContain("SelectAmcFormula");
  // 12.6 and 8.4 make up the full 21, so nothing is left for the patient.
  expect(invoice).toMatchObject({ TotalAmo: 12.6, TotalAmc: 8.4, TotalPatient: 0 });
});

test("an invoice with an insurer's share is secured with the cards, as an FSE and a DRE", async () => {
  const attestationAmcOptions = {
    managementType: AmcManagementType.Separate,
    cmuOrAmeType: CmuOrAmeType.None,
    amcCode: "0022222222",
    conventionType: "OC",
    membershipNumber: "4711",
    rightsPeriodOpened: true,
    rightsPeriodBegin: day("01/01/2021"),
    rightsPeriodEnd: day("31/12/2021"),
  };
  const amcSupportAction = AmcSupportAction.EditPrescriptionAmcSupport;
  const { errors, titles, invoice, requests, views } = await play(
    [
      fromCard("FAM1", "GIRARD", "ALICE"),
      Mockers.selectAmcSupportAction.build({ amcSupportAction, attestationAmcOptions }),
      Mockers.editThirdPayingMode.build({ amoPayingThird: true, amcPayingThird: true }),
      AmcMockers.selectAmcConvention.build({ selectSingleAmcConvention: true }),
      AmcMockers.selectAmcFormula.build({ toSelectAmcFormulaCode: "052" }),
    ],
    { card: "FAM1", desiredSecureType: SecureType.SV_Vitale },
  );
  expect([errors, titles, views]).toEqual([[], [], ["PW_PrescriptionSaved"]]);
  // The slice takes the four requests before the last one. Their order matters: both cards are
  // read before the invoice is formatted, and it is saved only once it is signed.
  expect(requests.slice(-5, -1)).toEqual([
    "SSV_LireCartePS",
    "SSV_LireDroitsVitale",
    formatting,
    "Invoice/SaveInvoices",
  ]);
  expect(invoice).toMatchObject({ TotalAmo: 12.6, TotalAmc: 8.4, TotalPatient: 0 });
  // A list must match in length too, so there are exactly two records: the FSE carries the text of
  // group G150, the DRE that of G160.
  expect(Array.from(invoice?.FseDres ?? [])).toMatchObject([
    { ContentType: FseDreContentType.FSE, Status: FseDreState.ToBatch, BinaryDatas: "signed FSE" },
    { ContentType: FseDreContentType.DRE, Status: FseDreState.ToBatch, BinaryDatas: "signed DRE" },
  ]);
});

test("the amount of free care is entered", async () => {
  const { errors, titles, invoice } = await play([
    careType({ riskType: RiskType.FreeCare }),
    Mockers.editFreeCareInfos.build({ smgAmount: 150 }),
  ]);
  expect([errors, titles]).toEqual([[], ["Tous les actes SMG saisis ?"]]);
  // The amount is kept on the patient's AMO support, which the invoice carries along.
  expect(invoice?.AmoSupport?.SmgAmount).toBe(150);
});
