/*
 * Runs the invoicing wizard against a simulated practice and checks what the starter's callback
 * hears, and how often. The helper `start` begins a run for prescription P and returns the
 * practice along with `answer`, which replies to the summary request. What that reply holds
 * decides whether the entry step, the archiving question or the offer of a new invoice follows.
 * The last tests take a mass invoicing through a failure on its way.
 */
import { afterEach, expect, test, vi } from "vitest";
import { stubEngine } from "../../../test/stubEngine.fixture.js";
import { AmoPhaseStep } from "../../codes/amo/AmoPhaseStep.js";
import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { aPrescription, stored } from "../../records/prescriptions/prescriptions.fixture.js";
import { CdcSvRuleException } from "../../records/ruleFailures/CdcSvRuleException.js";
import { PopupDouble } from "../../records/settings/PopupDouble.fixture.js";
import { engine } from "../../shared.js";
import type { InvoicingEntryJumper } from "../steps/invoices/InvoicingEntryJumper.js";
import type { InvoicingEntryModel } from "../steps/invoices/InvoicingEntryModel.js";
import { MassInvoiceStepShowInvoices } from "../steps/invoices/mass/MassInvoiceStepShowInvoices.js";
import { MassInvoicingHpExecuteOptions } from "../steps/invoices/mass/MassInvoicingHpExecuteOptions.js";
import { InvoicingWizard } from "./InvoicingWizard.js";
import { openWizardPractice } from "./run.fixture.js";

// Several tests spy on shared prototypes, such as that of `engine.InvoiceContext`, so a spy left
// in place would change the tests after it.
afterEach(() => vi.restoreAllMocks());

/**
 * The given options are spread last and replace the defaults, so `Prescription: null` turns the
 * run into one for a patient or for a limit date alone. Calling `answer()` without arguments
 * replies with an empty list of summaries.
 */
function start(options: Parameters<InvoicingWizard["start"]>[0] = {}) {
  const practice = openWizardPractice();
  const [wizard, onEnd] = [new InvoicingWizard(), vi.fn()];
  const Prescription = aPrescription({ ...stored("P"), PatientId: "A" });
  // The limit lies at ten in the morning, which lets a test see that it is stretched to the end of
  // that day.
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
  // The run is over by now, so this cancel must neither call the starter again nor leave a popup
  // open.
  wizard.cancel();
  expect([onEnd.mock.calls, popups.contexts]).toEqual([[[false]], []]);
});

test("the starter also hears that the invoices were saved from the page that a stop had left open", () => {
  const { wizard, answer, onEnd } = start();
  PopupDouble.install();
  answer({ InvoicableRdvPeriodInfo: { RdvCount: 2, PrescriptionIds: ["P"] } });
  // Two stops give the starter a single false, because the wizard passes on a failure only the
  // first time. The success that follows still gets through, with an empty list of invoices.
  for (const _stop of [1, 2]) wizard.stopInvoicing(null);
  wizard.endRun(true);
  expect(onEnd.mock.calls).toEqual([[false], [true, []]]);
});

test("what a correction adds is invoiced up to the date that the starter asked for", async () => {
  const { wizard, answer, request, config, prescribe, buildInvoices } = start();
  const popups = PopupDouble.install();
  // Today is past the limit of 31 March, so the date expected at the end can't come from the
  // clock. The summary below has no limit date either, which leaves the one given at the start.
  config.dateNow = new Date(2021, 3, 15);
  const correction = Object.assign(new CdcSvRuleException(), { newPrescriptionId: "P" });
  // Just the first check of the rules asks for a restart. Later calls reach the real method, so
  // the run isn't sent round again.
  vi.spyOn(engine.InvoiceContext.prototype, "applyCdcSvRules").mockImplementationOnce((done) =>
    done(AmoPhaseStep.Start, CdcSvRuleApplyResult.Restart, correction),
  );
  const day = new Date(2021, 2, 5, 8);
  const period = { RdvCount: 1, PeriodBegin: day, PeriodEnd: day, PrescriptionIds: ["P"] };
  answer({ InvoicableRdvPeriodInfo: period, InvoicablePatientInfo: { VitaleReadDate: day } });
  const entry = wizard.peekJumper() as InvoicingEntryJumper;
  const model = popups.getCurrentContext()?.model as InvoicingEntryModel;
  entry.validateUiInput(model, () => entry._showNextJumper());
  request("GetInvoicesContext").reply(await buildInvoices(await prescribe({ "08:00": ["AMI 4"] })));
  expect(request("GetInvoicesContext").params._invoicingPrescriptionSummaryInfo).toMatchObject({
    LimitDateTime: new Date(2021, 2, 31, 23, 59, 59, 999).toISOString(),
  });
});

// With one period left, its count stands in the sentence itself. With two, a colon and bullets
// appear, and the four appointments of the second case have no line of their own since their
// reason is null. They don't count for the plural either: one fictional appointment gives "le
// marquer comme non facturé".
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
  // The limit of 10:00 has become the last millisecond of the same day, so appointments later on
  // 31 March are archived too.
  expect(request("ChargedRemainingRdvsFromPrescriptions").request.params).toEqual({
    _prescriptionIds: ["P"],
    _limitDateTime: new Date(2021, 2, 31, 23, 59, 59, 999),
  });
  request().reply({});
  // Archiving counts as a success for the starter, although no invoice was made.
  expect([onEnd.mock.calls, notices]).toEqual([[[true]], ["success: La prescription a été archivée."]]);
});

test("with nothing left, a new invoice is offered for the prescription's patient", () => {
  const { answer, alert, host, onEnd } = start();
  const startFacturation = vi.fn();
  stubEngine({ Factory: { build: () => ({ getPrescriptionEditingWizard: () => ({ startFacturation }) }) } });
  answer();
  expect(alert().message).toContain("à facturer pour la prescription au 31/03/2021.<br /><br />Désirez-vous créer");
  host.press("Oui");
  // The new invoice gets its patient "A" from the prescription, as the start names no patient. The
  // starter hears false, since this run itself invoiced nothing.
  expect([startFacturation.mock.calls, onEnd.mock.calls]).toEqual([[[null, "A"]], [[false]]]);
});

test("a failed request is an end too", () => {
  // Without the prescription only the limit date remains, which is enough to start a run.
  const { request, host, onEnd } = start({ Prescription: null });
  request().fail(500);
  host.press("Ok");
  expect(onEnd).toHaveBeenCalledExactlyOnceWith(false);
});

/** One patient of a mass invoicing, who has nothing for the billing service to look at. */
async function invoiceUnseen() {
  // The entry step needs a model filler to run without its screen; the practice's own data is
  // enough here, so it does nothing.
  const fillTheModel = () => {};
  const started = start({
    Prescription: null,
    Patient: openWizardPractice().patient(),
    InitUiModel: { untilDate: new Date(2021, 2, 31), fillTheModel },
    InvoicingHpExecuteOptions: new MassInvoicingHpExecuteOptions(),
  });
  const { request, prescribe, buildInvoices, answer } = started;
  // Without this the run would wait on the page of invoices for a user.
  vi.spyOn(MassInvoiceStepShowInvoices.prototype, "isUiJumper").mockReturnValue(false);
  const prescription = await prescribe({ "08:00": ["AMI 4"] });
  const invoices = await buildInvoices(prescription);
  const day = new Date(2021, 2, 1, 8);
  const period = { RdvCount: 1, PeriodBegin: day, PeriodEnd: day, PrescriptionIds: ["P"] };
  answer({ InvoicableRdvPeriodInfo: period, InvoicablePatientInfo: { VitaleReadDate: day } });
  return {
    ...started,
    // Answers the request for the invoices, then waits for the one that reserves their numbers.
    // The wait is needed because that request is sent only after asynchronous work. A test then
    // decides how it ends.
    number: async () => {
      request("GetInvoicesContext").reply(invoices);
      return vi.waitFor(() => request("LockNextInvoiceCount"));
    },
  };
}

test.each(["creation", "numbering", "securing"])("after a failed %s, a mass invoicing goes on", async (stage) => {
  // This is set for all three cases but is meant for "securing", where both requests succeed and
  // the formatting is what fails.
  vi.spyOn(engine.InvoiceContext.prototype, "formatWithSSVApi").mockImplementationOnce((done) => done(false, null));
  const { request, number, host, onEnd, wizard } = await invoiceUnseen();
  if (stage === "creation") request("GetInvoicesContext").fail(500);
  else if (stage === "numbering") (await number()).fail(500);
  else (await number()).reply({ Data: 41 });
  // A failed request shows a message that must be dismissed before the run goes on. The failed
  // securing has none to press here.
  if (stage !== "securing") host.press("Ok");
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalled());
  // A cancel after the end must not reach the starter, which the count of one call below confirms.
  wizard.cancel();
  expect(onEnd).toHaveBeenCalledExactlyOnceWith(false, expect.any(Array));
});
