import { beforeEach, expect, test, vi } from "vitest";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import type { Invoice } from "../../engine.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { stubEngine } from "../../stubEngine.fixture.js";
import { Patient } from "../people/patients/Patient.js";
import { CdcSvRuleException } from "./CdcSvRuleException.js";
import { build, getPrescriptionSummaryMessage } from "./CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "./CdcSvRulePrescriptionException.js";
import { CdcSvRulePatientException } from "./ruleFailureKinds.js";

const { Stopped, Restart } = CdcSvRuleApplyResult;
const mode = InvoiceStepMode.InvoicingExistingPrescription;
const invoiceWith = (members: object) => members as Invoice;

let host: HostDouble;
const callback = vi.fn();
beforeEach(() => {
  host = HostDouble.install();
  callback.mockReset();
});

test.each([
  ["a patient's file", CdcSvRulePatientException],
  ["a prescription that can't be found", CdcSvRulePrescriptionException],
])("a problem with %s can only stop the run", (_case, Kind) => {
  const failure = build(Kind, null, null, "R6bis", "Le n° <b>manque</b>.");
  failure.showProblem(mode, callback);
  expect(host.sent[0]?.request).toMatchObject({
    title: "R6bis",
    message: "<p>Le n° <b>manque</b>.</p>",
    buttonsText: ["Arrêter"],
  });
  host.press("Arrêter");
  expect(callback).toHaveBeenCalledExactlyOnceWith(Stopped);
  expect([failure.isCdcSvRuleName(), failure.needPrescriptionEdition]).toEqual([true, false]);
});

function offerEditing(edit: () => Promise<boolean>) {
  const editPrescriptionFromRtcId = vi.fn(edit);
  stubEngine({ KelmToolsPrescriptionHelper: { editPrescriptionFromRtcId } });
  const invoice = invoiceWith({ InvoiceItems: [{}, { RdvTreatmentCareId: "care" }] });
  build(CdcSvRulePrescriptionException, invoice, null, "Corrigez.").showProblem(mode, callback);
  host.press("Modifier la prescription");
  return editPrescriptionFromRtcId;
}

test.each([
  [true, Restart],
  [false, Stopped],
])("the run restarts only if the user saves the prescription (%s)", async (isSaved, result) => {
  expect(offerEditing(async () => isSaved)).toHaveBeenCalledWith("care", true);
  await vi.waitFor(() => expect(callback).toHaveBeenCalledExactlyOnceWith(result));
});

test("an editor that fails is reported, and stops the run", async () => {
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
  offerEditing(() => {
    throw new Error("Panne");
  });
  await vi.waitFor(() => host.press("Ok"));
  expect(callback).toHaveBeenCalledExactlyOnceWith(Stopped);
});

test("a question follows the message", () => {
  const failure = build(CdcSvRuleException, null, null, "Règle locale", "Trop cher.", "Continuer ?", callback);
  failure.showQuestion(MessageBoxButtons.YesNo, MessageBoxDefaultButton.Button2, callback);
  expect(host.sent[0]?.request).toMatchObject({ message: expect.stringMatching(/Trop cher\..+Continuer \?/) });
  host.press("Non");
  expect(callback).toHaveBeenCalledExactlyOnceWith(DialogResult.No);
  expect([failure.isCdcSvRuleName(), failure.actionfn]).toEqual([false, callback]);
});

test("the summary names what the invoice knows, and encodes names", () => {
  const patient = Object.assign(new Patient(), { LastName: "A<B", FirstName: "Eve" });
  expect(getPrescriptionSummaryMessage(invoiceWith({ PrescriptionDate: new Date(2024, 2, 1), Patient: patient }))).toBe(
    "<br/><br/>Prescription du <strong>01/03/2024</strong> pour <strong>A&lt;B Eve</strong>.",
  );
});
