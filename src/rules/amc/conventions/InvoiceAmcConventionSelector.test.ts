/*
 * Plays whole selections through the selector, with the fixture standing in for the host: a test
 * starts a search, answers the screens and popups in the order in which they open, then checks
 * what the callback received. The cases cover fruitless searches, a refusal before any search, a
 * closed list, an inapplicable pick, an update of the chosen row and the handling of the wait
 * popup. The order of answers matters, since each one opens the next screen or ends the selection.
 */
import { expect, it, onTestFinished, vi } from "vitest";
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { AmcThirdPayingService } from "../../../codes/amc/AmcThirdPayingService.js";
import { BeneficiaryAmoServiceCode } from "../../../codes/amc/BeneficiaryAmoServiceCode.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { eAcsTpiFlowType } from "../../../codes/amc/eAcsTpiFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { first } from "../../../foundation/lists/elements.js";
import { cardSupport, rightsOfYear, serviceOfYear } from "../../../records/amc/amcSupports.fixture.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { globals } from "../../../shared.js";
import {
  conventionOf,
  dreRow,
  fseRow,
  generalRegime,
  practiceWithTables,
  separateSupport,
  singleSupport,
  type Tables,
} from "./conventions.fixture.js";
import { InvoiceAmcConventionSelector } from "./InvoiceAmcConventionSelector.js";

const { None, Selected, RetrySelection, Cancelled, ActivateCoordinatedManagement } = AmcConventionSelectionAction;
const { ThirdPaying, OffThirdPaying, BothThirdPaying } = AmcThirdPayingService;

/**
 * Without tables there is no convention to find, so the search ends on the screen of alternatives.
 */
function selection(support: AmcSupportBase, tables: Tables = {}, mode = PhaseAmcMode.Invoicing) {
  const practice = practiceWithTables(tables);
  const invoice = practice.invoiceWith(support);
  const selector = new InvoiceAmcConventionSelector(practice.billingContext, mode, invoice);
  const callback = vi.fn();
  // The invoice counts as third paying for every service but `OffThirdPaying`, hence also for
  // `BothThirdPaying`.
  const start = (service = ThirdPaying) =>
    selector.selectApplicableConvention(
      invoice.getAmcRightsReferenceDate(),
      service !== OffThirdPaying,
      service,
      callback,
    );
  // `results` is the mock's own list of calls, so a test can take it before anything has started
  // and still see the later calls.
  return { ...practice, selector, start, results: callback.mock.calls };
}

it.each<[() => AmcSupportBase, AmcThirdPayingService, string, string, number[]]>([
  [
    () => singleSupport({ mutnum: "12345678" }),
    ThirdPaying,
    "Convention en tiers-payant non trouvée",
    "à la Complémentaire.\n\n(MUTNUM : 12345678 / n° AMC : 00123456 / Type de Convention : RO / Critère Secondaire : 017510000 / Catégorie : 6 - Infirmier)",
    [4, 6, 7, 8, 9],
  ],
  [
    () => separateSupport({ SecondaryEndPoint: "<A" }),
    OffThirdPaying,
    "Convention en hors tiers-payant non trouvée",
    " en gestion séparée (DRE).\n\n(N° AMC : 00123456 / Type de Convention :  / Critère Secondaire : &lt;A / Catégorie : 6 - Infirmier)",
    [4, 7, 8, 9],
  ],
])("tells what was searched for in vain (%#)", (support, service, title, ending, choices) => {
  // The support is built inside the test, through a function, rather than while the table of cases
  // is read.
  const { start, alternatives, offered, screens, results } = selection(support());
  start(service);
  // Only the end of the message is compared, cut to the length of the expected text. In the second
  // case the criterion "<A" must come out as "&lt;A", since the message is shown as HTML.
  expect([alternatives().title, alternatives().message.slice(-ending.length), offered()]).toEqual([
    title,
    ending,
    choices,
  ]);
  screens.answer(false, Cancelled);
  expect(results).toEqual([[Cancelled, null]]);
});

it("offers coordinated payment to an ACS beneficiary whose card names no insurer", () => {
  const support = cardSupport(serviceOfYear(BeneficiaryAmoServiceCode.AcsTpiA, 2024), generalRegime());
  const { start, alternatives, offered } = selection(support);
  InvoicingParameter.current().AcsTpiFlow = eAcsTpiFlowType.StandardSvProcedure;
  support.setAmoSupport(generalRegime());
  // Checks the precondition of the last expectation: the model reports a required attestation only
  // for this management type together with open ACS TPi rights.
  expect(support.getComputedManagementType()).toBe(AmcManagementType.AttestationRequired);
  start();
  expect([alternatives().title, offered()[0], alternatives().isAttestationRequiredForAcsTpi()]).toEqual([
    "Données AMC insuffisantes",
    12,
    true,
  ]);
  expect(alternatives().message).toContain(
    "« TPi ACS - Procédure standard SESAM-Vitale ».\n\n(Code Service AMO bénéficiaire : 12 / N° AMC : aucun / Catégorie",
  );
});

it("sends a CMU-C outside its insurer's period to coordinated management, before any search", () => {
  const support = separateSupport({ CmuOrAmeType: CmuOrAmeType.CmuC, ...rightsOfYear(2023) });
  // A row for separate management is loaded on purpose: the refusal must come although the table
  // isn't empty.
  const { start, alternatives, offered, screens, results } = selection(support, { conventions: [dreRow()] });
  start();
  // Trying again runs the same check on the same support and date, so the same refusal is shown
  // and the callback hasn't been called yet.
  screens.answer(true, RetrySelection);
  expect([alternatives().title, offered()[0]]).toEqual(["CMU-C en gestion séparée impossible", 5]);
  // The support's rights are those of 2023, while the reference date passed by `start` falls in
  // 2024.
  expect(alternatives().message).toContain("en date du 11/03/2024.");
  screens.answer(true, ActivateCoordinatedManagement);
  expect(results).toEqual([[ActivateCoordinatedManagement, null]]);
});

it("asks what to do when the list is closed, and shows it again on request", () => {
  const conventions = [fseRow(), fseRow({ Id: "off", AgreementType: "H" })];
  const { start, selector, screens, alternatives, pick, results } = selection(singleSupport(), { conventions });
  // Before the first search there is nothing to deduce the services from, and the selector throws
  // rather than answer that there are none.
  expect(() => selector.getThirdPayingApplicableServices()).toThrow("n'ont pas été chargées");
  start(BothThirdPaying);
  // One row is in third paying and the other, with agreement type H, is not, so both modes are
  // found.
  expect(selector.getThirdPayingApplicableServices()).toBe(BothThirdPaying);
  screens.answer(false);
  expect(alternatives().title).toBe("Sélection de la convention annulée");
  // The rows found before are still held, so the list opens again without another search.
  screens.answer(true, RetrySelection);
  pick();
  expect(results).toMatchObject([[Selected, { Id: "fse" }]]);
});

it("refuses a pick that doesn't apply; closing the next list decides nothing about a formula", () => {
  const tables = { conventions: [fseRow()] };
  const { start, screens, alert, host, results } = selection(singleSupport(), tables, PhaseAmcMode.AmcFormulaSelection);
  start();
  // The row answered is one for separate management and the support is in single management, so
  // looking up its key among the applicable conventions gives nothing.
  screens.answer(true, conventionOf(dreRow()));
  expect(alert().title).toBe("Convention non applicable");
  host.press("Ok");
  // Ok has led to a new search and a second list. Closing it in this mode ends the selection with
  // `None` and shows no alternatives.
  screens.answer(false);
  expect(results).toEqual([[None, null]]);
});

it("offers the list again after a declined update, and keeps the saved convention in the table", () => {
  const { start, pick, host, request, billingContext, results } = selection(singleSupport({ StsSwitchCode: "8" }), {
    conventions: [fseRow()],
  });
  start();
  pick();
  // Declining the update doesn't end the selection: the list is shown again, which is why a second
  // pick can follow.
  host.press("Non");
  pick();
  host.press("Oui");
  // Accepting has sent a request, and the selection waits for this reply before it calls back.
  request().reply({ Item: fseRow({ StsSwitchCode: "8", TimeStampDatas: "v2" }) });
  // Read from the manager again, to show that the table itself holds the saved version and that
  // the caller received an equal row.
  const loaded = first(billingContext.getAmcNormedTablesManager()?.getAmcConventions() ?? []);
  expect(results).toEqual([[Selected, loaded]]);
  expect(loaded).toMatchObject({ TimeStampDatas: "v2", ssvGroup1330_OperatorCode: "00123456" });
});

it("doesn't leave the list under the wait popup, which then comes back", () => {
  const { start, pick, results } = selection(singleSupport(), { conventions: [fseRow()] });
  globals.TheWaitPopupManager.openPopup("Contrôle...");
  start();
  pick();
  // The list path has no delay: the result is there at once, with the popup open again.
  expect([results, globals.TheWaitPopupManager.isOpen()]).toMatchObject([[[Selected, { Id: "fse" }]], true]);
});

it("takes the wait popup away for the choice, and brings it back before it goes on", () => {
  // The timers must be faked before the choice is answered, because that answer starts the delay.
  vi.useFakeTimers();
  // Registered at once, so that real timers return even if an expectation below fails.
  onTestFinished(() => void vi.useRealTimers());
  const { start, screens, results } = selection(singleSupport());
  globals.TheWaitPopupManager.openPopup("Contrôle...");
  start();
  expect(globals.TheWaitPopupManager.isOpen()).toBe(false);
  screens.answer(false, Cancelled);
  // The popup is back with its former text, but the callback still waits for the timer.
  expect([globals.TheWaitPopupManager.getCurrentContext(), results]).toEqual(["Contrôle...", []]);
  // Exactly the delay that the selector sets when a popup was open at the start.
  vi.advanceTimersByTime(100);
  expect(results).toEqual([[Cancelled, null]]);
});
