/*
 * Checks which agreement requests are refused, in which modes, and which acts the message names.
 * Two acts of one prescription share a single agreement object, which the tests change before they
 * validate again. The prescription date of 01/03 and the care start of 05/03 frame the sending
 * dates that are tried.
 */
import { expect, it } from "vitest";
import { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { PrescriptionValidationInputsMode as Mode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { InvoiceStepContext } from "../../../invoicing/contexts/wizardRun/InvoiceStepContext.js";
import { TreatmentCareAgreementAsking } from "../../../invoicing/contexts/wizardRun/TreatmentCareAgreementAsking.js";
import { day } from "../../../records/acts/acts.fixture.js";
import { TreatmentCareAgreement } from "../../../records/prescriptions/cares/TreatmentCareAgreement.js";
import { openPractice } from "../../../simulation/practice/practice.fixture.js";
import { outcomeOf, prescribed } from "../treatments/validators.fixture.js";
import { TreatmentCareAgreementInputsValidator } from "./TreatmentCareAgreementInputsValidator.js";

const noDate = "Date d'accord préalable requise";
const badDate = "Date d'envoi de la demande d'accord préalable incohérente";
const noAnswer = "Réponse à l'accord préalable requise";

/** Prescribed on 01/03, given from 05/03. */
async function given(values: Partial<TreatmentCareAgreement>) {
  const options = { from: "05/03/2021", values: { PrescriptionDate: day("01/03/2021") } };
  const subject = await prescribed(openPractice(), { "08:00": ["PLU", "IM"] }, options);
  const agreement = toObservable(Object.assign(new TreatmentCareAgreement(), values));
  for (const care of subject.cares) Object.assign(care, { AgreementRequired: true, TreatmentCareAgreement: agreement });
  const validate = (mode: Mode, withNote = false) =>
    new TreatmentCareAgreementInputsValidator(mode, withNote).validate(agreement, subject.prescription);
  return { ...subject, agreement, validate };
}

// Without a date, an unsent request fails in forSilentInvoicing but passes in the two milder modes
// above it, while a sent one already fails in a wizard step. Once sent, 28/02 comes before the
// prescription and 06/03 after the start of care; 05/03, the starting day itself, is accepted. An
// unsent request may carry 06/03, as its date isn't compared. The last row has a good date, so the
// missing answer is what remains.
it.each([
  [false, null, Mode.forSaving, "valid"],
  [false, null, Mode.forInvoicingOnlyValidation, "valid"],
  [false, null, Mode.forSilentInvoicing, noDate],
  [true, null, Mode.stepValidation, noDate],
  [true, "28/02/2021", Mode.forSaving, badDate],
  [true, "06/03/2021", Mode.forSaving, badDate],
  [false, "06/03/2021", Mode.forInvoicing, "valid"],
  [true, "05/03/2021", Mode.forSaving, "valid"],
  [true, "05/03/2021", Mode.forInvoicingOnlyValidation, noAnswer],
])("sent %s on %s, mode %i: %s", async (agreementSent, date, mode, expected) => {
  const { validate } = await given({ agreementSent, SendDate: date ? day(date, 15) : null });
  expect(outcomeOf(validate(mode))).toBe(expected);
});

it("accepts an answered request for invoicing", async () => {
  const { validate, agreement } = await given({ agreementSent: true, SendDate: day("02/03/2021") });
  // With the date in order, a filled response code is all that the invoicing mode still needs.
  agreement.ResponseCode = "4";
  expect(outcomeOf(validate(Mode.forInvoicing))).toBe("valid");
});

it("names the acts that hold this very agreement and aren't deleted", async () => {
  const { validate, care } = await given({});
  // A function, so that each expectation validates afresh after the act has been changed.
  const message = () => validate(Mode.forInvoicing, true).invalidMsgBoxInfo?.message;
  expect(message()).toContain("pour l'acte PLU (AMI 4) &amp; IM (AMI 1).");
  // A count above 1 on one act turns "l'acte" into "les actes"; the two acts before, counted once
  // each, kept the singular.
  care.Counting = 3;
  expect(message()).toContain("pour les actes 3 x PLU");
  care.isDeleted = true;
  expect(message()).toMatch(/pour l'acte IM \(AMI 1\)\.\n\n<u>Note/);
  // The act is back, but its new agreement is another object, so it no longer belongs to the
  // request.
  Object.assign(care, { isDeleted: false, TreatmentCareAgreement: new TreatmentCareAgreement() });
  expect(message()).not.toContain("PLU");
});

// IM holds the same agreement, yet isn't named: the wizard's list contains PLU alone and is taken
// as it stands. No note was asked for, so the message ends with the act.
it("takes the acts of the wizard's request", async () => {
  const { agreement, care, prescription } = await given({ agreementSent: true });
  const asking = new TreatmentCareAgreementAsking(
    new InvoiceStepContext(InvoiceStepMode.InvoicingNewPrescription),
    agreement,
    [care],
    prescription,
  );
  const result = new TreatmentCareAgreementInputsValidator(Mode.forSaving).validate(asking, prescription);
  expect(result.invalidMsgBoxInfo?.message).toMatch(/pour l'acte PLU \(AMI 4\)\.$/);
});
