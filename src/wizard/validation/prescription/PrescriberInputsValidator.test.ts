/*
 * Runs the validator on a fixture prescriber with a few values overridden per case, in saving mode
 * and in invoicing mode. Saving accepts each row of the table, while invoicing gives the title in
 * its second column. A second test covers the text of a message and the exception for a missing
 * prescriber.
 */
import { expect, test } from "vitest";
import { PracticeMode } from "../../../codes/people/professionals/PracticeMode.js";
import { PrescriptionValidationInputsMode } from "../../../codes/prescriptions/PrescriptionValidationInputsMode.js";
import { aPrescriber } from "../../../records/people/people.fixture.js";
import type { Prescriber } from "../../../records/people/prescribers/Prescriber.js";
import { outcomeOf } from "../treatments/validators.fixture.js";
import { PrescriberInputsValidator } from "./PrescriberInputsValidator.js";

const { forSaving, forInvoicing } = PrescriptionValidationInputsMode;

// The number 750000010 and the salaried mode each fail alone, because the fixture supplies the
// other half, and pass only as a pair.
test.each<[Partial<Prescriber>, string]>([
  [{}, "valid"],
  [{ InvoicingNumber: "" }, "Identifiant du prescripteur requis"],
  [{ InvoicingNumber: "75100001" }, "Identifiant du Prescripteur incomplet"],
  [{ InvoicingNumber: "751000018" }, "Identifiant du Prescripteur invalide"],
  [{ InvoicingNumber: "000000000" }, "Identifiant du Prescripteur invalide"],
  [{ PracticeMode: PracticeMode.None }, "Mode d'exercice requis"],
  [{ PracticeMode: 3 as PracticeMode }, "Mode d'exercice inconnu"],
  [{ InvoicingNumber: "750000010" }, "Mode d'exercice incompatible"],
  [{ PracticeMode: PracticeMode.Salaried }, "Mode d'exercice incompatible"],
  [{ InvoicingNumber: "750000010", PracticeMode: PracticeMode.Salaried }, "valid"],
  [{ RppsNumber: "00000000000" }, "N° RPPS du Prescripteur invalide"],
  [{ RppsNumber: "" }, "valid"],
])("%j can be saved; invoicing gives: %s", (values, outcome) => {
  // The row is spread last so that it replaces the default number; the empty row shows that the
  // defaults pass.
  const prescriber = aPrescriber({ InvoicingNumber: "751000019", ...values });
  expect(outcomeOf(new PrescriberInputsValidator(forSaving).validate(prescriber))).toBe("valid");
  expect(outcomeOf(new PrescriberInputsValidator(forInvoicing).validate(prescriber))).toBe(outcome);
});

test("the name is encoded, and a missing prescriber is a fault", () => {
  const validator = new PrescriberInputsValidator(forInvoicing);
  // The number "1" fails the length check, which gives the "incomplet" wording.
  const { invalidMsgBoxInfo } = validator.validate(aPrescriber({ LastName: "A & B", InvoicingNumber: "1" }));
  expect(invalidMsgBoxInfo?.message).toContain("« A &amp; B Paul » est incomplet.");
  expect(() => validator.validate(null)).toThrow("Prescriber");
});
