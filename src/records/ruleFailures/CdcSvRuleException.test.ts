/*
 * Checks how a broken invoicing rule is built, shown and settled, from the message box to the
 * result that the run gets back. Doubles take the place of the host: a test presses a button by
 * its label, answers the requests in the order they come, and then looks at the single call of
 * `callback`. The tests that edit a prescription bring a host of their own, so `chooseToEdit` has
 * to be told which one to press on.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { settled } from "../../../test/settled.fixture.js";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { eTreatmentEditableLevel } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { reportError } from "../../foundation/exceptions/reportError.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { HostDouble } from "../../shell/bridge/HostDouble.fixture.js";
import { asHostData, openPhone } from "../../shell/wizardDriver/phone.fixture.js";
import { openWorkflows } from "../../wizard/workflows/workflows.fixture.js";
import { aLine, anInvoice } from "../invoices/invoices.fixture.js";
import { Patient } from "../people/patients/Patient.js";
import { CdcSvRuleException } from "./CdcSvRuleException.js";
import { build, getPrescriptionSummaryMessage } from "./CdcSvRuleExceptionBuilder.js";
import { CdcSvRulePrescriptionException } from "./CdcSvRulePrescriptionException.js";
import { CdcSvRulePatientException } from "./ruleFailureKinds.js";

const { Stopped, Restart } = CdcSvRuleApplyResult;
const mode = InvoiceStepMode.InvoicingExistingPrescription;

let host: HostDouble;
const callback = vi.fn();
// Each test starts with a new host and no recorded calls; otherwise `sent[0]` and the checks for
// exactly one call would see what earlier tests did.
beforeEach(() => {
  host = HostDouble.install();
  callback.mockReset();
});

// The second kind can offer an edit, but here it has no invoice from which to find the
// prescription. The list of buttons must match in full, so a second button would fail the test.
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
  // "R6bis" counts as a rule number because an R with a digit begins it.
  expect([failure.isCdcSvRuleName(), failure.needPrescriptionEdition]).toEqual([true, false]);
});

test("its message stays markup where it is caught outside the rule loop", () => {
  reportError(build(CdcSvRuleException, null, null, "R6bis", "Le n° <b>manque</b>."));
  // Only the last request matters here, and `<b>` must arrive unescaped.
  expect(host.sent.at(-1)?.request).toMatchObject({ message: "<p>Le n° <b>manque</b>.</p>" });
});

/** Only a later line comes from a planned care. */
function chooseToEdit(on: HostDouble) {
  // The first line has no planned care, so a search that stopped there would miss "care", which
  // the tests below expect in the request.
  const invoice = anInvoice([aLine({ RdvTreatmentCareId: null }), aLine({ RdvTreatmentCareId: "care" })]);
  // A single text is the message, not the rule name.
  const failure = build(CdcSvRulePrescriptionException, invoice, null, "Corrigez.");
  failure.showProblem(mode, callback);
  on.press("Modifier la prescription");
  return failure;
}

test.each([
  [true, Restart],
  [false, Stopped],
])("the run restarts only if the user saves the prescription (%s)", async (isSaved, result) => {
  const practice = openWorkflows();
  chooseToEdit(practice.host);
  expect(practice.request().params).toEqual({ _rdvTreatmentCareId: "care" });
  // The first answer names the prescription, the second gives the editable levels of its
  // treatments, here none, and then the editor opens. Waiting in between lets the next request go
  // out before it is answered.
  practice.request().reply({ Data: "P1" });
  await settled();
  practice.request().reply({ Data: [] });
  expect(practice.wizard.editPrescription).toHaveBeenCalledWith("P1", [], true, expect.any(Function));
  practice.endWizard(isSaved);
  await settled();
  expect(callback).toHaveBeenCalledExactlyOnceWith(result);
});

// The patient's other prescriptions come along, and one with nothing to invoice for now doesn't.
test.each([
  ["P2", [{ Id: "P0" }, { Id: "P2", createdPrescription: true }]],
  ["P1", [{ Id: "P0" }, { Id: "P1" }]],
  ["P1", [{ Id: "P0" }]],
])("what is corrected in a phone's own views is invoiced as %s, after %j", async (id, Prescriptions) => {
  const phone = openPhone();
  const prescription = await phone.prescribe({ "08:00": ["IM"] }, { values: { TimeStampDatas: "v1" } });
  // The saved prescription is rebuilt as the host would send it, with treatments, acts and `ngap`
  // each converted in turn. "T1" has to be the same here and in `levels`, which ties the level to
  // its treatment.
  const Treatments = prescription.Treatments.map((treatment) => ({
    ...asHostData(treatment),
    Id: "T1",
    TreatmentCares: treatment.TreatmentCares.map((care) => ({ ...asHostData(care), ngap: asHostData(care.ngap) })),
  }));
  const [Patient, Prescriber] = [prescription.Patient, prescription.Prescriber].map(asHostData);
  const levels = [{ TreatmentId: "T1", EditableLevel: eTreatmentEditableLevel.FullEditable }];
  const failure = chooseToEdit(phone.host);
  // Three requests are answered in a fixed order: the identifier, the editable levels, and the
  // prescription itself.
  for (const Data of ["P1", levels, { ...asHostData(prescription), Id: "P1", Treatments, Patient, Prescriber }]) {
    phone.request().reply({ Data });
    await settled();
  }
  await phone.answer("Validate");
  phone.answerSave({ Prescriptions });
  await vi.waitFor(() => expect(callback).toHaveBeenCalledExactlyOnceWith(Restart));
  // A prescription marked as created takes over, so P2 replaces P1. Without such a mark the edited
  // P1 stays, even when the answer lists only P0.
  expect(failure.newPrescriptionId).toBe(id);
  expect(phone.views()).toEqual(["PW_PrescriptionSummary", "PW_PrescriptionSaved"]);
});

test("an editor that fails is reported, and stops the run", async () => {
  vi.stubGlobal("tracer", { log: vi.fn(), error: vi.fn() });
  stubEngine({ KelmToolsPrescriptionHelper: { editPrescriptionFromRtcId: () => Promise.reject(new Error("Panne")) } });
  chooseToEdit(host);
  // The error box only appears once the rejection has come through, so the press is tried again
  // until it succeeds.
  await vi.waitFor(() => host.press("Ok"));
  // A failed editor still has to call back, or the run would wait forever.
  expect(callback).toHaveBeenCalledExactlyOnceWith(Stopped);
});

test("a question follows the message", () => {
  // The same mock serves as action and as answer callback. Its single call, with `No`, shows that
  // `showQuestion` stores the action without running it.
  const failure = build(CdcSvRuleException, null, null, "Règle locale", "Trop cher.", "Continuer ?", callback);
  failure.showQuestion(MessageBoxButtons.YesNo, MessageBoxDefaultButton.Button2, callback);
  // The pattern wants something between the two texts, which is where the line breaks go.
  expect(host.sent[0]?.request).toMatchObject({ message: expect.stringMatching(/Trop cher\..+Continuer \?/) });
  host.press("Non");
  expect(callback).toHaveBeenCalledExactlyOnceWith(DialogResult.No);
  expect([failure.isCdcSvRuleName(), failure.actionfn]).toEqual([false, callback]);
});

test("the summary names what the invoice knows, and encodes names", () => {
  const patient = Object.assign(new Patient(), { LastName: "A<B", FirstName: "Eve" });
  // Months count from 0, so 2 is March. The missing prescriber takes the words "établie par" away
  // too.
  const invoice = anInvoice([], { PrescriptionDate: new Date(2024, 2, 1), Prescriber: null, Patient: patient });
  expect(getPrescriptionSummaryMessage(invoice)).toBe(
    "<br/><br/>Prescription du <strong>01/03/2024</strong> pour <strong>A&lt;B Eve</strong>.",
  );
});
