/*
 * Runs the three checks of the ALD and third-paying validator one after the other, presses the
 * buttons of the dialogs they open, and compares the recorded outcomes and the values written on
 * the prescription. An answer restarts the chain from its first check, so one call of the helper
 * can go through several dialogs before it ends as "valid" or "silent".
 */
import { expect, test } from "vitest";
import { RiskType } from "../../codes/amo/RiskType.js";
import { PrescriptionValidationInputsMode } from "../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { first } from "../../foundation/lists/elements.js";
import type { Prescription } from "../../records/prescriptions/prescription/Prescription.js";
import { aPrescription } from "../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { RiskTypeDatasValidator } from "./RiskTypeDatasValidator.js";
import { screen } from "./treatments/validators.fixture.js";

const { forSaving, forInvoicing } = PrescriptionValidationInputsMode;

/** Asks the three questions as the validator of an act does. */
function validate(values: Partial<Prescription>, mode = forSaving, isActRelated = true) {
  const { host, alert } = newPractice();
  const prescription = aPrescription(values);
  const treatment = first(prescription.Treatments);
  const care = Object.assign(first(treatment.TreatmentCares), { AldRelated: isActRelated });
  const validator = new RiskTypeDatasValidator(mode);
  const { callback, outcomes } = screen();
  // Handed over as the restart, so that an answer runs the three checks again from the first. The
  // flags that the answers leave on the prescription let the chain move forward instead of
  // repeating a question.
  const run = () => {
    validator._initValidate(run);
    const checks = [
      () => validator._validateAldPrescription(prescription, treatment, care, callback),
      () => validator._validateAldForcing(prescription, callback),
      () => validator._validateAmoThirdPayingMode(prescription, callback),
    ];
    // Stops at the first check that gives false, so a later question can't replace the one that
    // stands.
    checks.every((check) => check());
    callback(validator._inputsValidationResult);
  };
  run();
  return { host, alert, prescription, care, outcomes };
}

// The first answer sets PrescriptionAld, which opens the forcing question. With the act related to
// the ALD, it also gives the ground for third paying.
test("an ALD that the rights don't show is asked about, forced, and gives the right to third paying", () => {
  const { host, prescription, outcomes } = validate({});
  for (const button of ["Oui", "Forcer la prise en charge ALD", "Pratiquer le tiers-payant AMO"]) host.press(button);
  expect(outcomes()).toEqual(["Prescription ALD ?", "Absence de prise en charge ALD", "Tiers-payant AMO ?", "valid"]);
  expect(prescription).toMatchObject({ PrescriptionAld: true, AldForcing: true, AmoPayingThird: true });
});

test("a declined question isn't asked again", () => {
  const unrelated = validate({});
  unrelated.host.press("Non");
  expect(unrelated.outcomes()).toEqual(["Prescription ALD ?", "valid"]);
  expect(unrelated.care.AldQuestionAsked).toBe(true);

  // PrescriptionAld is already set, so the chain starts at the forcing. Both refusals are
  // remembered in separate asked flags, which is why AmoPayingThird can stay null without a new
  // question.
  const { host, prescription, outcomes } = validate({ PrescriptionAld: true });
  host.press("Poursuivre, je vérifierai avant d'enregistrer la facture");
  host.press("Pas de tiers-payant AMO");
  expect(outcomes().at(-1)).toBe("valid");
  expect(prescription).toMatchObject({ AldForcing: false, AmoPayingThird: null });
});

test("third paying is only offered when saving, for a risk covered in full or an act of the ALD", () => {
  const maternity = validate({ RiskType: RiskType.Maternity });
  expect(maternity.alert().message).toContain("le risque « <strong>Maternité</strong> », le patient est en droit");
  maternity.host.press("Arrêter");
  expect(maternity.outcomes()).toEqual(["Tiers-payant AMO ?", "silent"]);
  // The same risk as above, yet no offer, because the mode isn't one of saving.
  expect(validate({ RiskType: RiskType.Maternity }, forInvoicing).outcomes()).toEqual(["valid"]);
  // The forcing is already given, so what decides is the third check: without a related act, an
  // ALD is no ground.
  expect(validate({ PrescriptionAld: true, AldForcing: true }, forSaving, false).outcomes()).toEqual(["valid"]);
});
