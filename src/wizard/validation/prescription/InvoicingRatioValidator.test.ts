/*
 * Follows the outcomes that the ratio check hands to its callback, for one treatment and for a
 * whole prescription. A visit that mixes forced and automatic acts gives the warning, whose
 * buttons either accept the mix and restart the validation or end it with a silent failure.
 * Acceptance is held by the treatment, so successive runs on the same treatment share it.
 */
import { expect, test } from "vitest";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import type { TreatmentCare } from "../../../records/prescriptions/cares/TreatmentCare.js";
import {
  aCare,
  aPrescription,
  aTreatment,
  march,
  receivedHour,
} from "../../../records/prescriptions/prescriptions.fixture.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { screen } from "../treatments/validators.fixture.js";
import { InvoicingRatioValidator } from "./InvoicingRatioValidator.js";

const warning = "Risque de facturation incorrecte";
const validator = () => new InvoicingRatioValidator(PrescriptionValidationInputsMode.forInvoicing, true);
const automatic = (values: Partial<TreatmentCare> = {}) => aCare({ AutomaticInvoicingRatio: true, ...values });
/**
 * The given values are spread last, so a case can replace the ratio as well as the hour.
 */
const forced = (values: Partial<TreatmentCare> = {}) =>
  aCare({ AutomaticInvoicingRatio: false, InvoicingRatio: Ratio.Free, ...values });

test("each mixed visit is accepted by itself, until it stops being mixed", () => {
  const { host, alerts } = newPractice();
  const { callback, outcomes } = screen();
  const morning = forced({ Hour: march(5, 8) });
  const noon = { Hour: receivedHour(12) };
  const treatment = aTreatment({ TreatmentCares: [automatic(), morning, automatic(noon), forced(noon)] });
  const prescription = aPrescription();
  const validate = () => validator().validateTreatmentInvoicingRatio(treatment, prescription, callback);
  validate();
  // Accepting 08:00 restarts the check, which then stops at 12:00. Accepting that too gives the
  // first "valid".
  host.press("Continuer sans corriger");
  host.press("Continuer sans corriger");
  // The 08:00 visit is now wholly automatic, so this run passes and forgets its acceptance.
  // Forcing the act again below brings the warning back for 08:00, while 12:00 stays accepted.
  morning.AutomaticInvoicingRatio = true;
  validate();
  morning.AutomaticInvoicingRatio = false;
  validate();
  host.press("Corriger la règle sur les actes de 08:00");
  expect(outcomes()).toEqual([warning, warning, "valid", "valid", warning, "silent"]);
  expect(alerts()[1]?.message).toContain("saisis à 12:00.");
  // Accepting a mix must not mark the prescription as changed.
  expect(prescription.medicalObjectUpdatedForSavingToServer).toBe(false);
});

test("across treatments, the warning names that of the automatic act, and one acceptance ends the check", () => {
  const { host } = newPractice();
  const { callback, outcomes, message } = screen();
  // Acts are grouped by time of day whatever the day their treatment begins, so the two treatments
  // below meet in two mixed visits.
  const noon = { Hour: receivedHour(12) };
  const Treatments = [
    aTreatment({ TreatmentCares: [forced(), forced(noon)] }),
    aTreatment({ CareBeginDate: march(7), TreatmentCares: [automatic(), automatic(noon)] }),
  ];
  validator().validatePrescriptionInvoicingRatio(aPrescription({ Treatments }), callback);
  // The forced act comes first, but the warning is built from the automatic one, hence the date of
  // the second treatment.
  expect(message()).toContain("le traitement débutant <strong>le 07/03/24</strong>");
  host.press("Continuer sans corriger");
  // The 12:00 visit is mixed as well, yet it raises no second warning: the restarted run passes as
  // soon as any treatment holds an acceptance.
  expect(outcomes()).toEqual([warning, "valid"]);
});

// Acts left out of invoicing or deleted can't make a mix. Without an hour, acts are grouped by
// treatment, so the same pair warns within one treatment and passes when split over two.
test.each([
  ["an act not to invoice", [[automatic(), forced({ InvoicingRatio: Ratio.NotToInvoice })]], "valid"],
  ["a deleted act", [[automatic(), forced({ isDeleted: true })]], "valid"],
  ["acts without an hour, in one treatment", [[automatic({ Hour: null }), forced({ Hour: null })]], warning],
  ["acts without an hour, in two", [[automatic({ Hour: null })], [forced({ Hour: null })]], "valid"],
])("%s", (_, acts, outcome) => {
  newPractice();
  const { callback, outcomes } = screen();
  const Treatments = acts.map((TreatmentCares) => aTreatment({ TreatmentCares }));
  validator().validatePrescriptionInvoicingRatio(aPrescription({ Treatments }), callback);
  expect(outcomes()).toEqual([outcome]);
});
