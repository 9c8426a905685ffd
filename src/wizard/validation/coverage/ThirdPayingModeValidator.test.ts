/*
 * Checks the third paying choices on a fixed date, pressing the buttons of the dialogues and
 * reading the outcomes in order. The default prescription has both third payings chosen and both
 * rights ended, so without changes it raises the AMO question and then the AMC one. The table
 * holds the cases that end without an answer, and the remaining tests follow a dialogue to its
 * end. The notify mock shows what the screen is told about clearing the choice.
 */
import { expect, test, vi } from "vitest";
import { AmcDataType } from "../../../codes/amc/AmcDataType.js";
import { AmcPecResponseThirdPayingMode } from "../../../codes/amc/AmcPecResponseThirdPayingMode.js";
import { AmoRightsDocumentType } from "../../../codes/amo/AmoRightsDocumentType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { anAmoSupport, aPatientWithCard, aPrescription } from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { adriAnswer } from "../../../records/vitale/vitale.fixture.js";
import { invoicingRun, savingRun } from "../contexts.fixture.js";
import { screen } from "../treatments/validators.fixture.js";
import { ThirdPayingModeValidator } from "./ThirdPayingModeValidator.js";

/**
 * The rights cover the given year: 2023 has ended on the fixed date, 2024 is still open. Fields
 * spread last can override the defaults, or add an agreement (PEC).
 */
const complementary = (year: number, fields = {}) =>
  attestationSupport({ mutnum: "12345678", DataType: AmcDataType.Mutual, ...rightsOfYear(year), ...fields });

/** On 20 March 2024, both third payings, with a card and a complementary whose rights ended with 2023. */
function validate(values: Partial<Prescription> = {}, run = savingRun()) {
  const { host, config, alert } = newPractice();
  // Months count from 0, so 2 is March. A fixed date keeps the card's period, which ends on 31
  // December 2023, in the past whatever day the tests run.
  config.dateNow = new Date(2024, 2, 20);
  const prescription = aPrescription({
    SecureType: SecureType.SV_Vitale,
    Patient: aPatientWithCard({ G105: [{ P01: "202301010000", P02: "202312310000" }] }),
    AmcSupport: complementary(2023),
    AmoPayingThird: true,
    AmcPayingThird: true,
    ...values,
  });
  const { callback, outcomes } = screen();
  const notify = vi.fn();
  const again = () => new ThirdPayingModeValidator(run, notify).validate(prescription, callback);
  again();
  return { host, alert, prescription, outcomes, notify, again };
}

const [amoQuestion, amcQuestion] = ["Données de la carte Vitale périmées", "Forçer le tiers-payant AMC ?"];

test("ended rights are asked about one after the other, and only once", () => {
  const { host, prescription, outcomes, again } = validate();
  // The answer is stored and validation starts again by itself, which brings up the AMC question
  // without a call to again.
  host.press("Forcer le tiers-payant AMO");
  host.press("Poursuivre");
  expect(outcomes()).toEqual([amoQuestion, amcQuestion, "valid"]);
  // "Poursuivre" leaves the AMC rights unforced, yet the question counts as asked. That is why the
  // next run adds a single "valid" at index 3.
  expect(prescription).toMatchObject({ AmoRightsForcing: true, AmcRightsForcing: false });
  again();
  expect(outcomes().slice(3)).toEqual(["valid"]);
});

test("the opposite answers force the AMC rights only", () => {
  const { host, prescription, outcomes } = validate();
  // Going on without forcing also passes the AMO check, so the second question still comes.
  host.press("Poursuivre, je vérifierai avant de facturer");
  host.press("Forcer les droits AMC au vu d'une attestation");
  expect(outcomes().at(-1)).toBe("valid");
  expect(prescription).toMatchObject({ AmoRightsForcing: false, AmcRightsForcing: true });
});

// The same button gives two results: cancelling is silent while saving, but is reported as a
// cancelled operation when invoicing.
test.each([
  [savingRun, "silent"],
  [invoicingRun, "Opération annulée"],
])("cancelling at the card's rights, run %#", (run, outcome) => {
  const { host, outcomes } = validate({}, run());
  host.press("Annuler");
  expect(outcomes()).toEqual([amoQuestion, outcome]);
});

/**
 * An agreement that grants third paying contradicts a choice without AMC third paying. The table
 * uses it with open rights, so that the contradiction is the sole finding.
 */
const withPec = {
  PecResponsePresentation: true,
  PecResponseByThisAmc: true,
  PecPeriodValid: true,
  PecThirdPayingMode: AmcPecResponseThirdPayingMode.ThirdPaying,
};

// Three rows show less obvious paths. Without a secure type, AMO third paying passes before the
// ended complementary is looked at. SV_TLA skips the card's rights and goes straight to the AMC
// question. On paper, free care doesn't raise the SMG question, so the missing complementary is
// what gets reported.
test.each<[Partial<Prescription>, string]>([
  [{ AmoPayingThird: null, AmcPayingThird: null }, "TP AMO/AMC non défini"],
  [{ AmoPayingThird: null, AmcPayingThird: false }, "TP AMO non défini"],
  [{ AmoPayingThird: false, AmcPayingThird: null }, "TP AMC non défini"],
  [{ AmoPayingThird: false, AmcPayingThird: false }, "valid"],
  [{ SecureType: null }, "valid"],
  [{ SecureType: SecureType.SV_TLA }, amcQuestion],
  [{ SecureType: SecureType.SV_Degraded, AmcSupport: complementary(2024) }, "valid"],
  [{ SecureType: SecureType.Paper, RiskType: RiskType.FreeCare, AmcSupport: null }, "Complémentaire non indiquée"],
  [
    { AmoPayingThird: false, AmcPayingThird: false, AmcSupport: complementary(2024, withPec) },
    "Mode HTP AMC incompatible",
  ],
])("case %#", (values, outcome) => {
  expect(validate(values).outcomes()).toEqual([outcome]);
});

test("free care gives up the AMC third paying, and the screen keeps the choice meanwhile", () => {
  const { host, alert, prescription, outcomes, notify } = validate({ RiskType: RiskType.FreeCare });
  expect(alert().message).toContain("une facture dans le mode « CPS+Vitale » <strong>en tiers-payant AMC");
  // While the question is open the last value is false, which keeps the choice on screen.
  // Accepting starts a new run, and that begins by notifying true.
  expect(notify).toHaveBeenLastCalledWith(false);
  host.press("Enlever le tiers-payant AMC");
  expect(outcomes()).toEqual(["Tiers-payant AMC impossible en SMG", "valid"]);
  expect(prescription.AmcPayingThird).toBe(false);
  expect(notify).toHaveBeenLastCalledWith(true);
});

test("rights that the rights service denied in this run can't be forced; those of a reopened prescription pass", () => {
  // This support comes from the rights service, and its period ended before the fixed date. AMC
  // third paying is turned off so that the AMO rights alone decide the outcome.
  const AmoSupport = anAmoSupport("017510001", {
    AmoRightsDocumentType: AmoRightsDocumentType.VitaleADRi,
    ADRiRightsPeriodEnd: new Date(2023, 11, 31),
  });
  const { host, alert, prescription, outcomes, again } = validate({ AmoSupport, AmcPayingThird: false });
  // No answer of the service is attached to the patient yet, so the ended rights are let through.
  expect(outcomes()).toEqual(["valid"]);
  // With an answer attached to the patient, the same support is refused. The box offers "Ok" and
  // no way to force, and closing it gives a silent failure.
  prescription.Patient?.setADRiQueryResult({
    ReferenceDate: new Date(2024, 2, 5),
    Vitale: adriAnswer(),
    getAmoSupportFromADRi: () => AmoSupport,
    getAmcSupportFromADRi: () => null,
  });
  again();
  expect(alert().buttonsText).toEqual(["Ok"]);
  host.press("Ok");
  expect(outcomes().at(-1)).toBe("silent");
});
