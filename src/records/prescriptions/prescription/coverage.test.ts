/*
 * These tests pin down how the patient's rights decide on a prescription's coverage: ALD,
 * maternity, exemptions, the basic AME and free care. They build a prescription from fixtures,
 * vary its secure type, its card or its AMO support, and compare the answers. The card's coverages
 * are made by two small helpers, so that a test shows just the codes and days that matter to it.
 * Refusals are recognised by the message or title of their box, which is undefined where the check
 * passes.
 */
import { describe, expect, it, vi } from "vitest";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import type { ExemptionCode } from "../../../codes/amo/ExemptionCode.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { aBillingContext } from "../../../rules/amo/rates/pricing.fixture.js";
import { HostDouble } from "../../../shell/bridge/HostDouble.fixture.js";
import { attestationSupport, rightsOfYear } from "../../amc/amcSupports.fixture.js";
import type { AmoSupport } from "../../amo/support/AmoSupport.js";
import { aPatient } from "../../people/people.fixture.js";
import { anAmoSupport, anEditingContext, aPatientWithCard, aPrescription, march } from "../prescriptions.fixture.js";
import type { Prescription } from "./Prescription.js";

/**
 * Makes one coverage entry of the card's group G106. Days come as eight digits, year first, and
 * four zeros complete them, so "20240101" becomes "202401010000".
 */
const coverage = (ald: string, situation: string, firstDay: string, lastDay: string) => ({
  P01: `${firstDay}0000`,
  P02: `${lastDay}0000`,
  P03: ald,
  P04: situation,
});
/**
 * Called without arguments it gives a card that holds no coverage at all, which the test of ALD
 * forcing relies on.
 */
const withCoverages = (...G106: object[]) => ({
  SecureType: SecureType.SV_Vitale,
  Patient: aPatientWithCard({ G106 }),
});

it("reads the ALD and the SNCF question from a card only where the card decides", () => {
  const values = withCoverages(coverage("1", "0401", "20240101", "20240331"));
  const answers = (more: Partial<Prescription>) => {
    const prescription = aPrescription({ ...values, ...more });
    return [prescription.isAldCoverage(), prescription.isSncfPrescriberCoverageAskRequired()];
  };
  expect(answers({})).toEqual([true, true]);
  // Months count from 0 in a Date, so this is 1 April, the day after the coverage's last day, 31
  // March.
  expect(answers({ PrescriptionDate: new Date(2024, 3, 1) })).toEqual([false, false]);
  // In degraded mode the card's coverage counts for the ALD once UseVitaleCoverage is set. The
  // SNCF question stays false even then, because it turns to the AMO support unless the secure
  // type is one with a Vitale card.
  expect(answers({ SecureType: SecureType.SV_Degraded })).toEqual([false, false]);
  expect(answers({ SecureType: SecureType.SV_Degraded, UseVitaleCoverage: true })).toEqual([true, false]);
});

it("prolongs a card's maternity by the end that the user entered, and then asks for no ALD of a maternity", () => {
  // The maternity ends on 29 February and the other coverage starts the next day, so by the card's
  // own dates the second one holds.
  const values = withCoverages(
    coverage("0", "0103", "20231001", "20240229"),
    coverage("1", "0100", "20240301", "20241231"),
  );
  expect(aPrescription(values).isMaternityCoverage()).toBe(false);
  // The entered end of 10 March stretches the first coverage over the start of the second, and the
  // maternity must win where they overlap.
  const prescription = aPrescription({
    ...values,
    AmoSupport: anAmoSupport("017510001", { ChildBirthAtOtherDate: true, MaternityRiskEndDate: march(10) }),
  });
  // The start on 1 October 2023 proves that the first of the two coverages was found.
  expect(prescription.getVitaleCardAndADRiMaternityCoverage()?.CoverageBegin).toEqual(new Date(2023, 9, 1));
  expect([prescription.isAldQuestionDisplayable(true), prescription.isAldQuestionDisplayable(false)]).toEqual([
    false,
    true,
  ]);
});

// Without a birth at another date the text is enough. With one, an end date is required: 1 March
// still holds, while 29 February is already over. A flag without an end date does not hold.
it.each<[Partial<AmoSupport>, boolean]>([
  [{}, true],
  [{ ChildBirthAtOtherDate: true }, false],
  [{ ChildBirthAtOtherDate: true, MaternityRiskEndDate: march(1) }, true],
  [{ ChildBirthAtOtherDate: true, MaternityRiskEndDate: new Date(2024, 1, 29) }, false],
])("an entered maternity with %j holds: %s", (values, holds) => {
  // The coverage text is what marks this support as a maternity; no card is involved.
  const AmoSupport = anAmoSupport("017510001", { AmoCoverageText: "Du 6e mois à l'accouchement", ...values });
  expect(aPrescription({ AmoSupport }).isMaternityCoverage()).toBe(holds);
});

it("offers to force an ALD against a card, but not against the rights service", () => {
  const boxOf = (values: Partial<Prescription>) => aPrescription(values).getAldForcingMessageBoxInfo(() => {});
  const results = (box: MessageBoxInfo) => box.dialogResultTextButtons?.map((button) => button.dialogResult);
  const byCard = boxOf(withCoverages());
  // The closing anchor makes sure that the advice to update the card ends the message, without the
  // hint about the service.
  expect(byCard.message).toMatch(
    /mais <strong>la carte Vitale<\/strong> n'indique .*\nInvitez le Patient à mettre à jour sa carte Vitale\.$/,
  );
  expect(results(byCard)).toEqual([DialogResult.Yes, DialogResult.No, DialogResult.Cancel]);
  const byService = boxOf({
    AmoSupport: anAmoSupport("017510001", { AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi }),
  });
  expect(byService.message).toContain("\n\n<strong>Pour forcer</strong>");
  // Yes is the answer that forces the ALD, so its absence is what the test is about.
  expect(results(byService)).toEqual([DialogResult.No, DialogResult.Cancel]);
});

describe("an exemption", () => {
  // Gives the text of the refusal, or undefined when the code is accepted.
  const refusal = (code: ExemptionCode, AmoSupport: AmoSupport | null) =>
    aPrescription({ AmoSupport }).validateExemptionCodeCompatibility(aBillingContext(), code).invalidMsgBoxInfo
      ?.message;

  it("of the special regimes is for the SNCF, or an unknown regime", () => {
    expect(refusal("6", anAmoSupport())).toMatch(
      /^L'exonération « 6 - .* » n'est autorisée que pour les patients affiliés au régime « 04 - Régime SNCF »\.$/,
    );
    // An organisation code that starts with 04 belongs to the SNCF's regime. Without a support the
    // regime is unknown, and the code gets the benefit of the doubt.
    expect([refusal("6", anAmoSupport("047510001")), refusal("6", null)]).toEqual([undefined, undefined]);
  });

  it("for particular care is refused to a patient who is exempted already", () => {
    const exempted = anAmoSupport("017510001", { AmoCoverageText: "100 % toutes prestations" });
    expect(refusal("3", exempted)).toContain("prise en charge à 100 % avec un code d'exonération « 5 - Exonéré ».");
    // Code 7 passes with the same full coverage, since the rule concerns code 3, and code 3 passes
    // where the coverage gives no such exemption.
    expect([refusal("7", exempted), refusal("3", anAmoSupport())]).toEqual([undefined, undefined]);
  });

  it("that is refused answers once its box is closed", () => {
    const host = HostDouble.install();
    const callback = vi.fn();
    aPrescription().checkExemptionCodeCompatibility(anEditingContext(), "6", callback);
    // The answer must wait for the user: it comes with the press on Ok, once, as false.
    expect(callback).not.toHaveBeenCalled();
    host.press("Ok");
    expect(callback.mock.calls).toEqual([[false]]);
  });
});

it("refuses the basic AME to a patient with a card", () => {
  const AmcSupport = attestationSupport({ mutnum: "75500017", ...rightsOfYear(2024) }, anAmoSupport());
  const titleFor = (values: Partial<Prescription>) =>
    aPrescription({ AmcSupport, ...values }).validateAmeBaseCompatibility().invalidMsgBoxInfo?.title;
  // The control case: the same AME without a card, under the fixture's own secure type, is
  // accepted.
  expect(titleFor({})).toBeUndefined();
  // Either sign of a card is enough: one known for the patient, or a secure type that works with
  // one.
  expect([titleFor({ Patient: aPatientWithCard() }), titleFor({ SecureType: SecureType.SV_Visite })]).toEqual([
    "AME de base impossible",
    "AME de base impossible",
  ]);
});

it("allows only free care with a card of its organisation", () => {
  // Both prescriptions share this patient, so the secure type alone makes the difference.
  const Patient = aPatient({ AmoSupport: anAmoSupport("088350300") });
  expect(
    [SecureType.SV_Vitale, SecureType.Paper].map((SecureType) =>
      aPrescription({ Patient, SecureType }).isOnlySmgApplicable(),
    ),
  ).toEqual([true, false]);
});
