/*
 * Plays the step from entry to validation and checks what ends up on the prescription: the
 * support, the care type and whether the acts must be confirmed again. `enter` does the whole run,
 * so a case only gives the amount, the former support and, if needed, the mode.
 */
import { expect, test } from "vitest";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import { openSteps, StepPlayer } from "../steps.fixture.js";
import { EditFreeCareInfosModel } from "./EditFreeCareInfosModel.js";
import { InvoiceStepEditFreeCareInfos } from "./InvoiceStepEditFreeCareInfos.js";

function enter(amount: number | null, before: Partial<AmoSupport> = {}, mode?: InvoiceStepMode) {
  const practice = openSteps();
  // The confirmation starts as true, so a case can tell whether the step has reset it.
  const values = { AmoSupport: Object.assign(new AmoSupport(), before), allSmgAllowancesAddedConfirmationAsked: true };
  const { context, prescription } = practice.contextOf(values, mode);
  const player = StepPlayer.push(new InvoiceStepEditFreeCareInfos(false), context);
  player.model(EditFreeCareInfosModel).set("SmgAmount", amount);
  return { ...practice, prescription, outcomes: player.validate() };
}

test.each([
  ["Oui", true, AmoSupportedCareType.FreeCare],
  ["Non", false, AmoSupportedCareType.None],
])("an amount of 0 must be confirmed: %s", (answer, isKept, careType) => {
  // The question is still open when `enter` returns; `outcomes` only receives its entry once a
  // button is pressed.
  const { host, outcomes, prescription } = enter(0);
  host.press(answer);
  expect([outcomes, prescription.amoSupportedCareType]).toEqual([[isKept], careType]);
  expect(prescription.AmoSupport).toMatchObject({ SmgSupport: isKept, smgAmountZeroConfirmed: isKept });
});

// The same 50 again changes nothing, so the confirmation stays. From a confirmed 0, `hadAgreement`
// is false and the care type becomes free care. A former null differs from 0, so it counts as an
// agreement and the care type stays None.
test.each([
  [{ SmgSupport: true, SmgAmount: 50 }, true, AmoSupportedCareType.None],
  [{ SmgSupport: true, SmgAmount: 0, smgAmountZeroConfirmed: true }, false, AmoSupportedCareType.FreeCare],
  [{ SmgAmount: null }, false, AmoSupportedCareType.None],
])("50 € after %j", (before, areActsConfirmed, careType) => {
  const { prescription } = enter(50, before);
  expect(prescription).toMatchObject({
    AmoSupport: { SmgSupport: true, SmgAmount: 50 },
    allSmgAllowancesAddedConfirmationAsked: areActsConfirmed,
    amoSupportedCareType: careType,
  });
});

test("the amount can wait until the invoicing", () => {
  const before = { SmgSupport: true, SmgAmount: 50 };
  expect(enter(null, before).prescription.AmoSupport).toMatchObject({ SmgSupport: false, SmgAmount: null });
  const { prescription, titles } = enter(null, before, InvoiceStepMode.InvoicingNewPrescription);
  // The refusal comes before `apply`, so the former 50 is still there.
  expect([titles(), prescription.AmoSupport?.SmgAmount]).toEqual([["Montant SMG requis"], 50]);
});
