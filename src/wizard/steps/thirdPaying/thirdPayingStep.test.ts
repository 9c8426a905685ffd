/*
 * Checks the third-paying step through its model, from the mode it opens with to the flags that a
 * validation leaves on the prescription. Each test opens a simulated practice, pushes the real
 * step onto a run without screens and takes the model that the step shows. Refusals and questions
 * are read from the practice's alerts or answered through its host.
 */
import { expect, test } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { ThirdPayingMode } from "../../../codes/invoices/ThirdPayingMode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { TsRuntimeMode } from "../../../foundation/environment/TsRuntimeMode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { openSteps, StepPlayer, submit } from "../steps.fixture.js";
import { EditThirdPayingModeJPCModel } from "./EditThirdPayingModeJPCModel.js";
import { InvoiceStepEditThirdPayingMode } from "./InvoiceStepEditThirdPayingMode.js";

const { None, Amo, AmoAndAmc, NoThirdPaying } = ThirdPayingMode;

/**
 * The values come from a function because some need the practice itself, such as a card holder.
 * The flags are read anew at each call, so that they show the state after a validation.
 */
function openThirdPaying(values: (practice: ReturnType<typeof openSteps>) => Partial<Prescription>) {
  const practice = openSteps();
  const { context, prescription } = practice.contextOf(values(practice));
  const model = StepPlayer.push(new InvoiceStepEditThirdPayingMode(), context).model(EditThirdPayingModeJPCModel);
  return { ...practice, model, prescription, flags: () => [prescription.AmoPayingThird, prescription.AmcPayingThird] };
}

test("the settings give the mode until the user has chosen, and the mode follows the prescription", () => {
  // A flag that is already false isn't null, so the step doesn't apply the defaults over it.
  expect(openThirdPaying(() => ({ AmoPayingThird: false })).model.thirdPayingMode).toBe(NoThirdPaying);
  const { model, prescription } = openThirdPaying(() => ({}));
  expect(model.thirdPayingMode).toBe(Amo);
  setPropertyValue(prescription, "AmcPayingThird", true);
  expect(model.thirdPayingMode).toBe(AmoAndAmc);
});

test("on a web page a refused mode is cleared, and leaves the prescription alone", () => {
  const { model, flags, titles, config } = openThirdPaying(() => ({}));
  // Clearing a refused mode depends on the runtime having a screen, which is looked up at the
  // moment of the refusal.
  config.tsRuntimeMode = TsRuntimeMode.FullHtml;
  model.set("thirdPayingMode", AmoAndAmc);
  submit(model);
  // The flags true and false are the defaults written when the step opened, not a trace of the
  // refused choice.
  expect([titles(), model.thirdPayingMode, flags()]).toEqual([["Complémentaire non indiquée"], None, [true, false]]);
  model.set("thirdPayingMode", NoThirdPaying);
  expect([submit(model), flags()]).toEqual([[true], [false, false]]);
});

// Each row gives the button pressed, the outcome of the validation, the mode shown afterwards and
// the prescription's two flags.
test.each([
  ["Enlever le tiers-payant AMC", true, Amo, [true, false]],
  ["Corriger ma saisie", false, AmoAndAmc, [false, false]],
])("free care has no complementary part: %s", (answer, isValid, mode, expected) => {
  const { model, host, flags, config } = openThirdPaying(() => ({
    RiskType: RiskType.FreeCare,
    AmoPayingThird: false,
    AmcPayingThird: false,
  }));
  config.tsRuntimeMode = TsRuntimeMode.FullHtml;
  model.set("thirdPayingMode", AmoAndAmc);
  const outcomes = submit(model);
  // The outcome arrives in the list already returned by submit, once this answer has closed the
  // question.
  host.press(answer);
  expect([outcomes, model.thirdPayingMode, flags()]).toEqual([[isValid], mode, expected]);
});

test("the texts name the sources of closed rights", () => {
  const { model } = openThirdPaying(({ cardHolder }) => ({
    SecureType: SecureType.SV_Visite,
    Patient: cardHolder({}, { G105: [{ P01: "201901010000", P02: "201912310000" }] }),
    AmcSupport: attestationSupport({ ...rightsOfYear(2019), mutnum: "12345678", DataType: AmcDataType.Mutual }),
  }));
  expect(model.uiGetAmoRightsSupportTypeShortTextHtml()).toBe(
    "<strong>Carte Vitale</strong> (données périmées à la date de prescription du 01/03/2021)",
  );
  expect(model.uiGetAmcRightsSupportTypeShortTextHtml()).toBe("<strong>Attestation</strong> (droits fermés)");
});
