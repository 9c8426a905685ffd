/*
 * Drives the wizard's entry points without screens and checks where each run begins, in which
 * mode, and what its starter is told. A run is opened on a practice whose server requests and
 * message boxes the test answers by hand, so a start can be observed while it still waits for a
 * reply. The list of steps shows whether a run began at all: it stays empty after a refusal or
 * while a request is open.
 */
import { expect, test, vi } from "vitest";
import { AmcSupportAction } from "../../codes/amc/AmcSupportAction.js";
import { ePrescriptionState } from "../../codes/prescriptions/ePrescriptionState.js";
import { eTreatmentEditableLevel as Level } from "../../codes/prescriptions/eTreatmentEditableLevel.js";
import { InvoiceStepMode as Mode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { SecureType } from "../../codes/secureTypes/SecureType.js";
import { TlaBeneficiaryCache } from "../../records/groups/reader/unloading/TlaBeneficiaryCache.js";
import { aPrescription, aTreatment, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { OpenPageContext } from "../../services/popups/OpenPageContext.js";
import { openWizardPractice, ScreenlessWizard } from "./run.fixture.js";

function newRun() {
  const wizard = new ScreenlessWizard();
  // The mode is a function because the wizard has no context until a start succeeds, and reading
  // it earlier throws.
  return { ...openWizardPractice(), wizard, onEnd: vi.fn(), mode: () => wizard._invoiceStepContext.invoiceStepMode };
}

const saved = (values = {}) => aPrescription({ ...stored("P"), Treatments: [aTreatment(stored("T"))], ...values });
const levels = (EditableLevel: Level) => [{ TreatmentId: "T", EditableLevel }];

test.each([
  [true, true],
  [SecureType.Paper, false],
])("a known patient starts at the secure type; %s as third argument", (third, modeRdvOnly) => {
  const { wizard, patient } = newRun();
  // The third argument has two meanings: only the boolean true turns on the flag, and a secure
  // type leaves it false without being kept.
  wizard.startPrescription(null, patient(), third);
  expect(wizard.steps).toEqual([20]);
  expect(wizard._invoiceStepContext).toMatchObject({ invoiceStepMode: Mode.CreatingPrescription, modeRdvOnly });
});

test("a patient who isn't found is chosen first", () => {
  const { wizard, request, mode } = newRun();
  wizard.startFacturation(null, "unknown");
  // The request succeeds but brings no patient, so the run starts without one and opens at step 10
  // instead of 20.
  request("GetItem").reply({ Data: null });
  expect([wizard.steps, mode()]).toEqual([[10], Mode.InvoicingNewPrescription]);
});

test("a patient who can't be loaded is a failure once the error is read", () => {
  const { wizard, request, host, onEnd } = newRun();
  wizard.startPrescription(onEnd, "A");
  request().fail(500);
  // The refusal hangs on the closing of the error box, so the starter hears nothing before the
  // press.
  expect(onEnd).not.toHaveBeenCalled();
  host.press("Ok");
  expect([onEnd.mock.calls, wizard.steps]).toEqual([[[false]], []]);
});

test("only a consultation starts without the check of the holidays", () => {
  const { wizard, server, actions, mode } = newRun();
  // With this mock gone the practice has one prepared answer less; the empty list of actions below
  // shows that a consultation asks the server nothing.
  server.mocks.pop();
  wizard.consultPrescription(saved());
  expect([wizard.steps, mode(), actions()]).toEqual([[20], Mode.ConsultingPrescription, []]);
});

test("editing requests missing levels, and may validate as for invoicing", () => {
  const { wizard, request, onEnd, mode } = newRun();
  // With true in third place the callback is taken from the fourth; in the next test the function
  // stands third.
  wizard.editPrescription(saved(), null, true, onEnd);
  expect(request("GetTreatmentsEditableLevel").params).toEqual({ _prescriptionId: "P" });
  request().reply({ Data: levels(Level.FullEditable) });
  expect([wizard.steps, mode()]).toEqual([[20], Mode.CreatingPrescriptionWithValidation]);
});

test("a treatment without a level refuses the editing, unless the partner service made it", () => {
  const { wizard, onEnd } = newRun();
  // An empty list counts as given levels, so nothing is requested and treatment T is found to have
  // none.
  wizard.editPrescription(saved(), [], onEnd);
  expect([onEnd.mock.calls, wizard.steps]).toEqual([[[false]], []]);
  // The same wizard can be used again, because a refused start doesn't mark the run as ended.
  wizard.editPrescription(saved({ State: ePrescriptionState.NewFromSketApplication }), [], onEnd);
  expect(wizard.steps).toEqual([20]);
});

test("an invoiced prescription isn't edited itself: the server is asked what remains for a duplicate", () => {
  const { wizard, actions, onEnd } = newRun();
  wizard.editPrescription(saved(), levels(Level.Invoiced), onEnd);
  // No step is shown yet: the run waits for the answer that brings the duplicate.
  expect([wizard.steps, actions()]).toEqual([[], ["GetInvoicablePrescriptionSummaryInfos"]]);
});

test("a portable reader's entry closes one page and tells its caller, once", () => {
  const { wizard, patient, onEnd, server } = newRun();
  const popups = PopupDouble.install();
  // Stands for the page of the caller, the one that the end of the run has to close.
  popups.openPopup(new OpenPageContext());
  server.mocks.pop();
  const beneficiary: TlaBeneficiaryCache = Object.create(TlaBeneficiaryCache.prototype);
  wizard.treatTlaContext(Object.assign(beneficiary, { linkedPatient: patient() }), onEnd);
  wizard.cancel();
  // The second cancel comes after the end and isn't heeded, so the callback has a single call.
  wizard.cancel();
  expect([onEnd.mock.calls, popups.contexts]).toEqual([[[false]], []]);
});

test("the AMC phase hears of a correction that couldn't start", async () => {
  const { wizard, server, request, host, onEnd, prescribe, invoice } = newRun();
  const built = await invoice(await prescribe({ "08:00": ["AMI 4"] }));
  server.mocks.pop();
  // The correction has set its context before the check is answered, which is why the action can
  // be read while the request is open.
  wizard.startEditAmcSupport(built.invoice, onEnd);
  expect(wizard._invoiceStepContext.amcSupportAction).toBe(AmcSupportAction.IgnoreAmcSupport);
  request().fail(500);
  host.press("Ok");
  host.press("Arrêter");
  // No step was ever shown, yet the callback gets its failure with both supports null.
  expect(onEnd).toHaveBeenCalledExactlyOnceWith(false, null, null);
});
