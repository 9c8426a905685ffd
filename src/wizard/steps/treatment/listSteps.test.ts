/*
 * Drives the treatment steps of the invoicing wizard and checks which steps are reached, which
 * messages appear and what ends up in the prescription. A StepPlayer pushes one jumper on a
 * context from openSteps, after which a test validates, presses next or goes back. The first test
 * instead starts the whole wizard and talks to it through the host, with messages sent and
 * replies. Where an expectation gathers several values in one array, they are evaluated from left
 * to right, so validating has to stand before the titles, steps or alerts that it brings about.
 */
import { expect, test, vi } from "vitest";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { InvoiceStep } from "../../../codes/prescriptions/InvoiceStep.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { last } from "../../../foundation/lists/elements.js";
import { required } from "../../../foundation/objects/required.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { aCare, anNgap, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import { PrescriptionParameter } from "../../../records/settings/PrescriptionParameter.js";
import { engine } from "../../../shared.js";
import { InvoiceStepSelectSecureTypeJumper } from "../secureType/InvoiceStepSelectSecureTypeJumper.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { InvoiceStepEditTreatment } from "./InvoiceStepEditTreatment.js";
import { InvoiceStepEditTreatmentList } from "./InvoiceStepEditTreatmentList.js";
import { InvoiceStepEditTrtTreatmentAgreement } from "./InvoiceStepEditTrtTreatmentAgreement.js";
import { TreatmentCareAgreementModel } from "./TreatmentCareAgreementModel.js";

/**
 * Pushes the list step on a context built from the given values. The practice's helpers are spread
 * into the result, so a test takes host, alerts or titles from the same setup as its player.
 */
function openList(values: Partial<Prescription>, mode?: InvoiceStepMode) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf(values, mode);
  return { ...practice, context, prescription, player: StepPlayer.push(new InvoiceStepEditTreatmentList(), context) };
}

test("on a phone, a jump to the treatment passes every step of a patient with a card", async () => {
  const { host, cardHolder } = openSteps();
  PrescriptionParameter.current().InvoicingType = SecureType.SV_Vitale;
  const wizard = new engine.InvoiceStepAdmWizard();
  wizard.startPrescription(null, cardHolder());
  // A function, because host.sent grows: each call has to find the latest screen message, while a
  // stored value would stay at the summary.
  const view = () => last(host.sent, ({ name }) => name === "ShowUi");
  const secureTypeText = SecureTypeHelper.toMobileText(SecureType.SV_Visite);
  expect(view().request).toMatchObject({ view: "PW_PrescriptionSummary", data: { secureTypeText } });

  const context = wizard._invoiceStepContext;
  context.currentTreatment.PrescriptionDate = day("10/03/2021");
  view().reply({ action: "Jump", data: { view: "PW_CreateTreatment" } });
  // The new screen need not be there when the reply returns, so the last message is polled until
  // it is the treatment view.
  await vi.waitFor(() =>
    expect(view().request).toMatchObject({ view: "PW_CreateTreatment", data: { careDuration: 1 } }),
  );
  expect(wizard._jumpers.map((jumper) => jumper.getStep())).toEqual([20, 40, 42, 51, 85, 170, 250]);
  // The date set before the jump comes back as the begin of the care.
  expect(context.currentTreatmentEditingModel?.treatment.CareBeginDate).toEqual(day("10/03/2021"));
});

test.each([SecureType.HadSsiad, SecureType.HorsNomenclature])(
  "secure type %i passes the insurers' steps without a screen",
  async (type) => {
    const { contextOf } = openSteps();
    const player = StepPlayer.push(new InvoiceStepSelectSecureTypeJumper(), contextOf({ SecureType: type }).context);
    await player.walkTo(InvoiceStep.EditTreatmentList);
    const shown = player.shown.map(({ jumper }) => jumper.getStep());
    // Both types show 20 and 250; HadSsiad has one more screen, 40, between them.
    expect(shown).toEqual(type === SecureType.HadSsiad ? [20, 40, 250] : [20, 250]);
  },
);

test("an empty list is refused, and leads a simulated user to the first treatment", () => {
  const { player, titles, config, context } = openList({});
  expect([player.validate(), titles()]).toEqual([[false], ["Traitement requis"]]);
  // Nothing is pressed here. With just the runtime mode changed, the same player reports the
  // editing step instead, and the context holds a treatment of one day.
  config.tsRuntimeMode = TsRuntimeMode.HtmlSimulationBridge;
  expect([player.steps, context.currentTreatmentEditingModel?.treatment.CareDuration]).toEqual([
    [InvoiceStep.EditTreatment],
    1,
  ]);
});

test("free care asks whether all acts are there until the answer is yes, also when invoicing", () => {
  const support = Object.assign(new AmoSupport(), { SmgAmount: 125.5 });
  const values = { RiskType: RiskType.FreeCare, AmoSupport: support, Treatments: [aTreatment()] };
  const { player, host, alerts } = openList(values, InvoiceStepMode.InvoicingNewPrescription);
  const outcomes = ["Non", "Oui"].map((answer) => {
    // The question is still open when validate returns. The array is therefore kept and compared
    // after the answer, once the result has been reported into it.
    const reported = player.validate();
    host.press(answer);
    return reported;
  });
  // "Non" gives [false] and "Oui" gives [true]. The third validation passes without an answer, and
  // the count of 2 alerts shows that it asked nothing.
  expect([...outcomes, player.validate(), alerts().length]).toEqual([[false], [true], [true], 2]);
  expect(player.screen.jumper._getButtonNextCaption()).toBe("Facturer >");
});

test.each([
  [null, ["Localité requise"], [250]],
  ["L1", [], [250, 300]],
])("kilometres with the locality %s", (LocalityId, shown, steps) => {
  // The kilometres are in the second treatment, so a check that looked at the first alone would
  // miss them.
  const treatment = aTreatment({
    CareLocation: CareLocationType.IKsansIF,
    TreatmentCares: [aCare({ AgreementRequired: true })],
  });
  const { player, prescription, titles } = openList({ Treatments: [aTreatment(), treatment] });
  required(prescription, "Patient").LocalityId = LocalityId;
  player.screen.next();
  expect([titles(), player.steps]).toEqual([shown, steps]);
});

test("a treatment whose screen is left twice is added once", () => {
  const { context, prescription } = openSteps().contextOf();
  const player = StepPlayer.push(new InvoiceStepEditTreatment(), context);
  player.screen.next();
  // Going back shows the same editing step again, so the second next meets a treatment that is
  // already in the list.
  player.popJumper();
  player.screen.next();
  expect(prescription.Treatments).toHaveLength(1);
});

test("every agreement is validated, not only the one on screen", () => {
  const { contextOf, alerts } = openSteps();
  const cares = [1, 2].map((Coefficient) =>
    aCare({ AgreementRequired: true }, anNgap(`A${Coefficient}`, { Coefficient })),
  );
  const { context } = contextOf({ Treatments: [aTreatment({ TreatmentCares: cares })] });
  const player = StepPlayer.push(new InvoiceStepEditTrtTreatmentAgreement(), context);
  const model = player.model(TreatmentCareAgreementModel);
  expect([model.listVisible, model.current === model.items[0], player.validate()]).toEqual([true, true, [true]]);
  // The last agreement is changed while the first is still the current one, so the fault is found
  // only if all items are checked.
  Object.assign(last(model.items).treatmentCareAgreement, { agreementSent: true, SendDate: day("01/01/2021") });
  // An empty array means that no result was reported: the alert stopped the validation.
  expect([player.validate(), alerts().length]).toEqual([[], 1]);
});
