/*
 * Checks the text of the note under a validator's message, once with all its parts and then act by
 * act. The second test leaves out the treatment, patient and prescription date, so that just the
 * wording of the acts remains.
 */
import { expect, it } from "vitest";
import { aPrescriber } from "../../people/people.fixture.js";
import { TreatmentCare } from "../cares/TreatmentCare.js";
import { aCare, anNgap, aPrescription, aTreatment, receivedHour } from "../prescriptions.fixture.js";

it("names the treatment, its act, the prescription and the patient", () => {
  // The ampersand shows that names are escaped for HTML, and the small f that they are put in
  // proper case first.
  const prescription = aPrescription({ Prescriber: aPrescriber({ LastName: "Martin & fils" }) });
  expect(prescription.getValidatorComplementaryMessageInfos(prescription.Treatments[0])).toBe(
    "<u>Note</u> :\nCela concerne le traitement débutant <strong>le 05/03/24</strong>" +
      " pour l'acte <strong>INJ (AMI 1)</strong> <strong>à 08:00</strong>" +
      " de la prescription <strong>du 01/03/24</strong> établie <strong>par</strong> « <strong>Martin &amp; Fils Paul</strong> »" +
      " pour le patient « <strong>Dupont Marie</strong> » <strong>né(e) le 05/05/1955</strong>.",
  );
});

// Equal names appear once, and the hour only for a single act. In the fourth case the unquoted act
// at 09:00 isn't named but still counts as a second act, so no hour is shown.
it.each([
  [[], ""],
  [[aCare(), aCare(), aCare({ isDeleted: true }, anNgap("PST"))], " l'acte <strong>INJ (AMI 1)</strong>"],
  [[aCare(), aCare({}, anNgap("PST")), new TreatmentCare()], " les actes <strong>INJ (AMI 1), PST (AMI 1)</strong>"],
  [[aCare(), Object.assign(new TreatmentCare(), { Hour: receivedHour(9) })], " l'acte <strong>INJ (AMI 1)</strong>"],
  [[aCare({ ngap: null })], " l'acte <strong>AMI</strong> <strong>à 08:00</strong>"],
  [
    [aCare({}, anNgap("OLD", { EndApplicationDate: new Date(2024, 2, 9) }))],
    " l'acte <strong>OLD (AMI 1)</strong> <strong>à 08:00</strong>",
  ],
])("names the acts of case %#, also those whose quotation is missing or has ended", (TreatmentCares, text) => {
  const prescription = aPrescription({
    Patient: null,
    PrescriptionDate: null,
    Treatments: [aTreatment({ TreatmentCares })],
  });
  // The first case has no acts and expects no note at all, not a heading alone.
  expect(prescription.getValidatorComplementaryMessageInfos()).toBe(text && `<u>Note</u> :\nCela concerne${text}.`);
});
