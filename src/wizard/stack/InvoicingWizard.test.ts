import { expect, test, vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { aPrescription, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { InvoicingWizard } from "./InvoicingWizard.js";
import { openWizardPractice } from "./run.fixture.js";

function start(options: Parameters<InvoicingWizard["start"]>[0] = {}) {
  const practice = openWizardPractice();
  const [wizard, onEnd] = [new InvoicingWizard(), vi.fn()];
  const Prescription = aPrescription({ ...stored("P"), PatientId: "A" });
  wizard.start({ Prescription, InvoicingLimitDate: new Date(2021, 2, 31, 10), TerminateCallback: onEnd, ...options });
  return { ...practice, wizard, onEnd, answer: (...Data: object[]) => practice.request().reply({ Data }) };
}

test("what can be invoiced opens the entry step, and an abort is the one end that the starter hears of", () => {
  const { wizard, answer, request, onEnd } = start();
  const popups = PopupDouble.install();
  expect(request().params._invoicingSummaryInfo).toMatchObject({ PrescriptionIds: ["P"] });
  answer({ InvoicableRdvPeriodInfo: { RdvCount: 2, PrescriptionIds: ["P"] } });
  expect(wizard.peekJumper()?.getStep()).toBe(350);
  expect(wizard._invoiceStepContext.invoiceStepMode).toBe(InvoiceStepMode.InvoicingExistingPrescription);
  wizard.abort(false);
  wizard.cancel();
  expect([onEnd.mock.calls, popups.contexts]).toEqual([[[false]], []]);
});

test.each([
  [
    { InvoicableNotDoneRdvPeriodInfo: { RdvCount: 3 } },
    "Mais il reste 3 rendez-vous non réalisés ou non renseignés.<br /><br />Désirez-vous les marquer comme non facturés",
  ],
  [
    {
      InvoicableFictionalRdvPeriodInfo: { RdvCount: 1, HpExecuteIds: ["1", "2"] },
      NotInvoicableNotArchivedRdvPeriodInfo: { RdvCount: 4 },
    },
    "Mais il reste  : <br />- 1 rendez-vous associé à plusieurs PS fictifs.<br /><br />Désirez-vous le marquer comme non facturé ",
  ],
])("what remains can be archived: %j", (summary, text) => {
  const { answer, alert, host, request, onEnd, notices } = start();
  answer(summary);
  expect(alert().message).toContain(text);
  host.press("Oui");
  expect(request("ChargedRemainingRdvsFromPrescriptions").request.params).toEqual({
    _prescriptionIds: ["P"],
    _limitDateTime: new Date(2021, 2, 31, 23, 59, 59, 999),
  });
  request().reply({});
  expect([onEnd.mock.calls, notices]).toEqual([[[true]], ["success: La prescription a été archivée."]]);
});

test("with nothing left, a new invoice is offered for the prescription's patient", () => {
  const { answer, alert, host, onEnd } = start();
  const startFacturation = vi.fn();
  stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ startFacturation }) }) } });
  answer();
  expect(alert().message).toContain("à facturer pour la prescription au 31/03/2021.<br /><br />Désirez-vous créer");
  host.press("Oui");
  expect([startFacturation.mock.calls, onEnd.mock.calls]).toEqual([[[null, "A"]], [[false]]]);
});

test("a failed request is an end too", () => {
  const { request, host, onEnd } = start({ Prescription: null });
  request().fail(500);
  host.press("Ok");
  expect(onEnd).toHaveBeenCalledExactlyOnceWith(false);
});
