/*
 * Checks how the secure-type step picks its starting type, what a change to HAD/SSIAD does to a
 * prescription, and what must hold before the step can be left. The first part only builds the
 * model, since its constructor writes the default on the prescription. The second answers the
 * dialog that the model raises. The last validates through the jumper, with a stubbed card reader
 * or server where a read is involved, and follows the outcomes, the patient and the wait popup.
 */
import { describe, expect, test, vi } from "vitest";
import { settled } from "../../../../test/settled.fixture.js";
import { stubEngine } from "../../../../test/stubEngine.fixture.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { addMinutes } from "../../../foundation/dates/arithmetic.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { required } from "../../../foundation/objects/required.js";
import { asSent } from "../../../foundation/requests/asSent.fixture.js";
import type { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { Amo } from "../../../records/amo/Amo.js";
import { aCare, anNgap, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { PrescriptionParameter } from "../../../records/settings/PrescriptionParameter.js";
import { adriAnswer, readCard } from "../../../records/vitale/vitale.fixture.js";
import { globals } from "../../../shared.js";
import { MobileBridgeFactory } from "../../../shell/factory/MobileBridgeFactory.js";
import { anADRiResult } from "../header/adri.fixture.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { InvoiceStepSelectSecureTypeJumper } from "./InvoiceStepSelectSecureTypeJumper.js";
import { SelectSecureTypeModel } from "./SelectSecureTypeModel.js";

const { None, Paper, HadSsiad, SV_Degraded, SV_Mobile, SV_Visite, SV_Vitale } = SecureType;
const { CreatingPrescription: creating, InvoicingNewPrescription: invoicing } = InvoiceStepMode;
const { CreatingPrescriptionWithValidation: correcting } = InvoiceStepMode;
const { NativeBridge: phone, FullHtml: page } = TsRuntimeMode;

// The columns are the prescription's own type, the mode, the runtime, the practice's setting,
// whether the patient has a card, and the expected type. A null type falls back on the setting,
// whereas None counts as a choice and is kept, except on a phone in the correcting mode. In the
// second row, SV_Vitale needs card data, so a phone first turns it into SV_Visite, and without a
// card toMobileSecureType makes None of that.
test.each([
  [null, creating, phone, SV_Vitale, true, SV_Visite],
  [null, creating, phone, SV_Vitale, false, None],
  [null, creating, phone, Paper, false, Paper],
  [null, creating, phone, HadSsiad, true, None],
  [null, creating, page, SV_Vitale, false, SV_Vitale],
  [null, invoicing, phone, SV_Vitale, true, SV_Vitale],
  [null, invoicing, phone, SV_Mobile, true, SV_Visite],
  [null, invoicing, phone, SV_Mobile, false, SV_Degraded],
  [null, invoicing, phone, HadSsiad, true, HadSsiad],
  [SV_Visite, creating, phone, Paper, false, None],
  [SV_Visite, creating, page, Paper, false, SV_Visite],
  [None, invoicing, phone, Paper, true, None],
  [None, correcting, phone, SV_Visite, true, SV_Visite],
  [SV_Visite, correcting, phone, SV_Visite, false, SV_Degraded],
  [None, correcting, page, Paper, true, None],
])(
  "type %s in mode %i, runtime %i, with the setting %i and a card %s starts as %i",
  (type, mode, runtime, setting, hasCard, expected) => {
    const { config, contextOf, cardHolder, insured } = openSteps();
    // The runtime and the setting must be in place before the model is built, as its constructor
    // reads them right away.
    config.tsRuntimeMode = runtime;
    PrescriptionParameter.current().InvoicingType = setting;
    const { context, prescription } = contextOf(
      { SecureType: type, Patient: hasCard ? cardHolder() : insured() },
      mode,
    );
    new SelectSecureTypeModel(context, prescription);
    expect(prescription.SecureType).toBe(expected);
  },
);

describe("a remote consultation that becomes HAD/SSIAD", () => {
  async function switchToHad(answer: string) {
    const { contextOf, alert, host } = openSteps();
    // Two acts that a standard prescription can't hold, in one treatment: hence the plural acts
    // and the singular treatment in the expected message.
    const cares = ["TLS", "TLL"].map((code) => aCare({}, anNgap(code, { AllowanceCodeList: code })));
    const { context, prescription } = contextOf({
      Type: ePrescriptionType.RemoteInspection,
      IsolatedCare: true,
      PrescriberId: "D1",
      Treatments: [aTreatment({ TreatmentCares: cares })],
    });
    // The constructor remembers the starting type as the one to go back to, so it has to run
    // before HadSsiad is set.
    const model = new SelectSecureTypeModel(context, prescription);
    model.setSelectedSecureType(HadSsiad);
    model.uiOnSecureTypeChanged();
    expect(alert().message).toMatch(
      /Or les actes <strong>TLS.* et TLL.*<\/strong> saisis dans <strong>le traitement<\/strong> ne sont pas/,
    );
    host.press(answer);
    // The treatments go as the button is pressed, but makeStandard runs behind a promise that
    // uiOnSecureTypeChanged doesn't return, so the test has to let it settle.
    await settled();
    return prescription;
  }

  test("turns standard and loses its treatments", async () => {
    const prescription = await switchToHad("Poursuivre et supprimer les traitements");
    expect(prescription).toMatchObject({ Type: ePrescriptionType.Standard, IsolatedCare: false, PrescriberId: null });
    expect(prescription.Treatments).toHaveLength(0);
  });

  test("goes back to its former secure type", async () => {
    const prescription = await switchToHad("Annuler");
    // SV_Degraded is the type the model started with; refusing puts it back and leaves the one
    // treatment alone.
    expect([prescription.SecureType, prescription.Treatments.length]).toEqual([SV_Degraded, 1]);
  });
});

describe("leaving the step", () => {
  const push = (context: InvoiceStepContext) => StepPlayer.push(new InvoiceStepSelectSecureTypeJumper(), context);

  test("gives the prescription a copy of the patient, with the card and the rights service's answer", () => {
    const { contextOf, cardHolder } = openSteps();
    const { context, prescription } = contextOf({ SecureType: SV_Visite, Patient: cardHolder() });
    const patient = required(prescription, "Patient");
    const answer = anADRiResult(adriAnswer());
    patient.setADRiQueryResult(answer);
    expect(push(context).validate()).toEqual([true]);
    // The supports must be separate objects, or what later steps write would also change the
    // patient that was passed in.
    expect(prescription.Patient?.AmoSupport).not.toBe(patient.AmoSupport);
    expect([prescription.Patient?.isVitaleCardCoverages(), prescription.Patient?.getADRiQueryResult()]).toEqual([
      true,
      answer,
    ]);
    expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  });

  // After 10 minutes the former read still counts and the step is left at once; after 30 the card
  // is wanted again, so no outcome is reported until the reader answers.
  test.each([
    [10, [true]],
    [30, []],
  ])("a card that was read %i minutes ago", (minutes, outcomes) => {
    const { contextOf, cardHolder, alerts } = openSteps();
    const readCarteVitale = vi.fn();
    // This reader never replies by itself, which lets the test look at the step while it waits.
    stubEngine({ Factory: { build: () => ({ getSanteUiManager: () => ({ readCarteVitale }) }) } });
    const patient = cardHolder({ VitaleReadDate: addMinutes(new Date(), -minutes) });
    const reported = push(contextOf({ SecureType: SV_Vitale, Patient: patient }).context).validate();
    expect([reported, alerts()]).toEqual([outcomes, []]);
    // In the 10-minute case the reader was never called, so the optional chain skips this line. In
    // the other, false stands for a failed read, which adds a false to the same outcomes array and
    // closes the popup.
    readCarteVitale.mock.lastCall?.[0](false);
    expect([reported, globals.TheWaitPopupManager.isOpen()]).toEqual([[minutes === 10], false]);
  });

  /** A prescription in SV_Vitale, whose patient's card lies in the reader. */
  function withCardToRead() {
    const practice = openSteps();
    // Replies within the call itself, so a validation gets past the read without waiting.
    const readCarteVitale = vi.fn((reply) => reply(true, { Data: { G101: { toVitale: readCard } } }));
    // The stubbed factory hands out this view manager next to the reader, so code that asks it for
    // views still gets a working one.
    const views = new MobileBridgeFactory().getShowUiManager();
    stubEngine({
      Factory: { build: () => ({ getSanteUiManager: () => ({ readCarteVitale }), getShowUiManager: () => views }) },
    });
    // The step hands the number, the birthday, the birth rank and the beneficiary type to the read
    // as the person to look for on the card.
    const identity = {
      LastName: "DUPONT",
      FirstName: "Marie",
      SocialSecurityNumber: "255081416802538",
      Birthday: "14/08/1955",
      BirthRank: 1,
      BeneficiaryType: null,
      LocalityId: "L1",
    };
    // Without a read date the card counts as unread, so validating starts with a read.
    const Patient = practice.cardHolder({ ...identity, VitaleReadDate: null });
    required(Patient, "AmoSupport").Amo = new Amo("017510001");
    return { ...practice, ...practice.contextOf({ SecureType: SV_Vitale, Patient }) };
  }

  test("a card that is read goes to the patient's file, whose failure keeps the step", () => {
    const { context, request, host } = withCardToRead();
    const outcomes = push(context).validate();
    // The flag is set as soon as the card is read, before the server is asked, so it holds even
    // though the update then fails.
    expect(context.vitaleReadDuringPrescriptionEditing).toBe(true);
    request("GetPatientFromVitaleInfos").fail(500);
    host.press("Ok");
    expect(outcomes).toEqual([false]);
  });

  test("after a read, a prescription that shares the file's rights has them as they were saved", () => {
    const { context, prescription, server } = withCardToRead();
    // Taken before the step runs, so that the server's answers repeat the file as it was, with
    // only the stamp of its rights changed.
    const file = asSent(required(prescription, "Patient"));
    const saved = { ...file, AmoSupport: { ...Object(file).AmoSupport, TimeStampDatas: "saved" } };
    server.mocks.push(
      { filter: ({ url }) => url === "Patient/GetPatientFromVitaleInfos", response: () => ({ Data: [file] }) },
      { filter: ({ url }) => url === "Patient/SaveItem", response: () => ({ Item: saved }) },
    );
    push(context).validate();
    // The Id is the same and the stamp is new: the prescription has followed the file to the
    // version that was saved.
    expect(prescription.AmoSupport).toMatchObject({ Id: "S1", TimeStampDatas: "saved" });
  });

  // The regime is the first two digits of the Amo's number, here 09. Going on leaves no obsolete
  // code on the model; refusing records it and keeps the step.
  test.each([
    ["Oui", true, null],
    ["Non", false, "09"],
  ])("a dissolved regime, answered %s", (answer, isValid, regime) => {
    const { contextOf, insured, host } = openSteps();
    const player = push(contextOf({ Patient: insured({}, { Amo: new Amo("097510001") }) }).context);
    const outcomes = player.validate();
    host.press(answer);
    expect([outcomes, player.model(SelectSecureTypeModel).getObsoleteRegimeCode()]).toEqual([[isValid], regime]);
  });
});
