/*
 * Takes a prescription from Standard to RemoteInspection and follows the question that this may
 * raise up to the user's answer. Each test supplies its own treatments, presses a button where a
 * box is expected, then awaits the outcome and looks at what became of the type and the
 * treatments.
 */
import { expect, test, vi } from "vitest";
import { CareLocationType } from "../../../codes/prescriptions/CareLocationType.js";
import { ePrescriptionType } from "../../../codes/prescriptions/ePrescriptionType.js";
import { aCare, aPrescription, aTreatment } from "../../../records/prescriptions/prescriptions.fixture.js";
import type { Treatment } from "../../../records/prescriptions/treatments/Treatment.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { outcomeOf } from "../treatments/validators.fixture.js";
import { ChangingPrescriptionTypeConsistencyValidator } from "./ChangingPrescriptionTypeConsistencyValidator.js";

const { Standard, RemoteInspection } = ePrescriptionType;

/**
 * Validation is started but not awaited: where a question is asked, the promise settles only after
 * a button is pressed, so a test must press before it awaits the outcome.
 */
function changeToRemote(...Treatments: Treatment[]) {
  const { host, alert, alerts } = newPractice();
  const prescription = aPrescription({ Type: RemoteInspection, Treatments });
  const result = new ChangingPrescriptionTypeConsistencyValidator().validate({ prescription, previousType: Standard });
  return { host, alert, alerts, prescription, outcome: result.then(outcomeOf) };
}

test("cancelling at acts that don't fit brings the former type back", async () => {
  const { host, alert, prescription, outcome } = changeToRemote(aTreatment(), aTreatment());
  expect(alert().title).toBe("Actes saisis incompatibles avec une prescription Téléconsultation");
  expect(alert().message).toMatch(
    /Les actes <strong>.+ et .+<\/strong> saisis dans <strong>les traitements<\/strong> ne sont pas compatibles/,
  );
  host.press("Annuler");
  expect(await outcome).toBe("silent");
  expect(prescription.Type).toBe(Standard);
  // Cancelling touches the type alone; both treatments stay.
  expect(prescription.getNotDeletedTreatments()).toHaveLength(2);
});

test("going on at a place that doesn't fit removes the treatments", async () => {
  // The only act is deleted, so the check of the acts passes without a question and the place is
  // what gets asked about.
  const treatment = aTreatment({
    TreatmentCares: [aCare({ isDeleted: true })],
    CareLocation: CareLocationType.IFIMultiPatientsSansIK,
  });
  const { host, alert, prescription, outcome } = changeToRemote(treatment);
  // The places are looked at after an await, so this box isn't up yet when changeToRemote returns.
  // The box about acts, in the test above, opens synchronously and needs no waiting.
  await vi.waitFor(() => expect(alert().title).toBe("Lieu saisi incompatible avec une prescription Téléconsultation"));
  host.press("Poursuivre et supprimer les traitements");
  expect(await outcome).toBe("valid");
  expect(prescription.Type).toBe(RemoteInspection);
  expect(prescription.getNotDeletedTreatments()).toEqual([]);
});

test("deleted treatments fit any type", async () => {
  const { alerts, outcome } = changeToRemote(aTreatment({ isDeleted: true }));
  expect(await outcome).toBe("valid");
  expect(alerts()).toEqual([]);
});
