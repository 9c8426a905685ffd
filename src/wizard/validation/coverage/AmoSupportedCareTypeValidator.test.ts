/*
 * Runs the care type check on prescriptions in a simulated practice and compares the outcomes that
 * reach the callback. The table pairs a care type and some prescription values with a single
 * expected outcome; the other tests cover saving, the values derived on success and the work
 * accident dialogue. A repeated run builds a new validator on the same prescription, so whatever
 * is remembered between two runs has to be stored in the prescription.
 */
import { expect, test } from "vitest";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { AmoSupportedCareType } from "../../../codes/amo/AmoSupportedCareType.js";
import { RiskType } from "../../../codes/amo/RiskType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { attestationSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import { anAmoSupport, aPatientWithCard, aPrescription } from "../../../records/prescriptions/prescriptions.fixture.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { invoicingRun, savingRun } from "../contexts.fixture.js";
import { screen } from "../treatments/validators.fixture.js";
import { AmoSupportedCareTypeValidator } from "./AmoSupportedCareTypeValidator.js";

const { None, Other, AllAld, Particular, Prevention, WorkAccident, FreeCare, CmuC, AmeB } = AmoSupportedCareType;

/**
 * The run comes in as a function because its context is built on the editing context of the
 * practice opened here.
 */
function validate(careType: AmoSupportedCareType, values: Partial<Prescription> = {}, run = invoicingRun) {
  const { host, editingContext } = openPractice();
  const prescription = aPrescription({ amoSupportedCareType: careType, ...values });
  const { callback, outcomes } = screen();
  const again = () => new AmoSupportedCareTypeValidator(run(editingContext), false).validate(prescription, callback);
  again();
  return { host, prescription, outcomes, again };
}

/**
 * The free care is detected from the AMO support on the card, not from the chosen type, so the
 * same card is refused with Other and accepted with FreeCare.
 */
const freeCareCard = () => ({
  SecureType: SecureType.SV_Vitale,
  Patient: aPatientWithCard({}, { AmoSupport: anAmoSupport("088350300") }),
});
/**
 * This complementary bears out AmeB but not CmuC, which is why the same support gives opposite
 * outcomes in the table.
 */
const basicAme = () => ({ AmcSupport: attestationSupport({ CmuOrAmeType: CmuOrAmeType.AmeB, ...rightsOfYear(2024) }) });

test.each<[AmoSupportedCareType, () => Partial<Prescription>, string]>([
  [None, () => ({}), "Prise en charge non sélectionnée"],
  [None, () => ({ SecureType: SecureType.HadSsiad }), "valid"],
  [Other, freeCareCard, "SMG obligatoire en « CPS+Vitale »"],
  [FreeCare, freeCareCard, "valid"],
  [CmuC, () => ({}), "Prise en charge impossible"],
  [CmuC, basicAme, "CMU Complémentaire impossible"],
  [AmeB, basicAme, "valid"],
  [AmeB, () => ({ ...basicAme(), Patient: aPatientWithCard() }), "AME de base impossible"],
  [
    Particular,
    () => ({ AmoSupport: anAmoSupport("017510001", { AmoCoverageText: "100 % toutes prestations" }) }),
    "Exonération interdite",
  ],
  [AllAld, () => ({}), "Absence de prise en charge ALD"],
])("care type %i, case %#", (careType, values, outcome) => {
  expect(validate(careType, values()).outcomes()).toEqual([outcome]);
});

test("the care type can wait while the prescription is only saved", () => {
  expect(validate(None, {}, savingRun).outcomes()).toEqual(["valid"]);
});

test("an accepted care type gives the risk and the exemption", () => {
  // Maternity is a starting value that has to be overwritten: applying Prevention sets the risk to
  // Disease.
  const { prescription } = validate(Prevention, { RiskType: RiskType.Maternity });
  expect(prescription).toMatchObject({ RiskType: RiskType.Disease, SpecificExemptionCode: "7" });
});

test("a work accident without its sheet only goes on after the reminder", () => {
  const { host, prescription, outcomes, again } = validate(WorkAccident);
  // The first "Non" answers the question about the sheet and opens the reminder; the second
  // declines to go on, which gives the "silent" outcome.
  host.press("Non");
  host.press("Non");
  expect(prescription.RiskType).toBe(RiskType.Disease);
  // The refusal did not mark the sheet as asked, so the question comes back. After "Oui" in the
  // reminder it is marked, and the last run passes without a dialogue.
  again();
  host.press("Non");
  host.press("Oui");
  again();
  const question = "Présentation d'un feuillet AT ?";
  expect(outcomes()).toEqual([question, "silent", question, "valid", "valid"]);
  expect(prescription.RiskType).toBe(RiskType.WorkAccident);
});
