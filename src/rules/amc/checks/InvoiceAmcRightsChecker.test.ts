/*
 * Exercises the rights checker on practice invoices whose acts, prescription and invoice dates
 * mostly fall in March 2024. Each test starts the check, answers the questions by pressing
 * buttons, then compares the invoices, the number of alerts and the calls of the callback. Single
 * management is tested first, where one reference date counts, then series in separate management,
 * where each act counts.
 */
import { describe, expect, it, vi } from "vitest";
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import { CmuOrAmeType } from "../../../codes/amc/CmuOrAmeType.js";
import { Mutnum } from "../../../codes/amc/Mutnum.js";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { getDefaultDateText } from "../../../foundation/dates/Dates.js";
import { single } from "../../../foundation/lists/elements.js";
import { holdAmoPhases } from "../../../invoicing/processing/heldAmoPhases.fixture.js";
import { adriSupport, rightsOfYear } from "../../../records/amc/amcSupports.fixture.js";
import { RightsPeriod } from "../../../records/amc/rights/RightsPeriod.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { practiceWithTables, separateSupport, singleSupport } from "../conventions/conventions.fixture.js";
import { InvoiceAmcRightsChecker } from "./InvoiceAmcRightsChecker.js";

/**
 * The results are the mock's own list of calls, so they can be taken out before the check runs and
 * still show later calls. Each entry is the argument list of one call: [[true]] stands for a
 * single success.
 */
function rights() {
  const practice = practiceWithTables();
  const callback = vi.fn();
  const check = (invoices: Invoice[]) =>
    new InvoiceAmcRightsChecker(practice.billingContext).processInvoices(invoices, callback);
  return { ...practice, check, results: callback.mock.calls };
}

/**
 * Rights limited to 2023 are closed at every date used here. Each call builds a new support, so
 * two calls give two complementaries that don't count as the same object.
 */
const closed = () => singleSupport(rightsOfYear(2023));
/**
 * Months count from 1 here, while Date counts them from 0: day(15) is 15 March and day(1, 1) is 1
 * January.
 */
const day = (date: number, month = 3) => new Date(2024, month - 1, date);
const forcings = (invoices: Invoice[]) => invoices.map((invoice) => invoice.amcRightsForcing);
const refDate = (invoice: Invoice) => getDefaultDateText(invoice.getAmcRightsReferenceDate());
const force = "Forcer les droits à la date de l'acte au vu d'une attestation";

// Each invoice passes for a reason of its own: no support, open rights, a series whose acts on 5
// and 12 March are covered, no third paying, rights already forced, and a reference date already
// chosen. The last three have closed rights, so losing their exemption would raise an alert.
it("asks nothing where the rights are open, forced, judged already or of no account", () => {
  const { invoiceWith, check, alerts, results } = rights();
  const judged = invoiceWith(closed());
  judged.setAmcRightsReferenceDate(day(1), AmcRightsReferenceDateType.PrescriptionDate);
  check([
    invoiceWith(null),
    invoiceWith(singleSupport()),
    invoiceWith(separateSupport(), {}, [5, 12]),
    invoiceWith(closed(), { AmcPayingThird: false }),
    invoiceWith(closed(), { amcRightsForcing: true }),
    judged,
  ]);
  // Six invoices still make one call of the callback, at the end of the list.
  expect([alerts(), results]).toEqual([[], [[true]]]);
});

it.each([
  ["Ne pas pratiquer le TP AMC", true],
  ["Arrêter", false],
])("refuses single management without AMO third paying: %s", (button, success) => {
  const { invoiceWith, check, host, alerts, results } = rights();
  const invoice = invoiceWith(closed(), { AmoPayingThird: false });
  check([invoice]);
  host.press(button);
  // The two outcomes mirror each other: giving up third paying lets the invoice pass, while
  // stopping fails and leaves third paying on.
  expect([results, invoice.AmcPayingThird, alerts().length]).toEqual([[[success]], !success, 1]);
});

describe("rights that are closed at the reference date", () => {
  it("are named with that date and their period", () => {
    const { invoiceWith, check, alert, host, results } = rights();
    // Although there are acts on 5 and 12 March, single management is judged at one date, here the
    // prescription's.
    check([invoiceWith(closed(), {}, [5, 12])]);
    expect(alert().message).toContain(
      "<strong>date de prescription du 01/03/2024</strong> (ouvert du 01/01/2023 au 31/12/2023).",
    );
    host.press("Arrêter");
    expect(results).toEqual([[false]]);
  });

  // The first invoice is off third paying and raises no question, yet it is forced along with the
  // second because both hold the same support object. The third has equal data in another object
  // and no identifier, so it gets its own question. That makes two alerts, the second left
  // unanswered.
  it("are forced on all invoices of the support, and not on another without an identifier", () => {
    const { invoiceWith, check, host, alerts } = rights();
    const support = closed();
    const invoices = [invoiceWith(support, { AmcPayingThird: false }), invoiceWith(support), invoiceWith(closed())];
    check(invoices);
    host.press(force);
    expect([forcings(invoices), alerts().length]).toEqual([[true, true, false], 2]);
  });

  it("of ADRi are forced on one attestation", () => {
    const { invoiceWith, check, host } = rights();
    // Builds a new object on each call, so the shared identifier "A" is what links the two
    // invoices.
    const fromAdri = () => adriSupport({ AmcCode: "123456", ProcessingIndicator: "32", ...rightsOfYear(2023) });
    const [one, other] = [
      invoiceWith(fromAdri(), { AmcSupportId: "A" }),
      invoiceWith(fromAdri(), { AmcSupportId: "A" }),
    ];
    check([one, other]);
    host.press(force);
    // Both must end up with the same attestation object, not two equal copies, and the stored
    // identifier must follow it.
    expect(other.AmcSupport).toBe(one.AmcSupport);
    expect([other.AmcSupport?.isEnteredAmcSupport(), other.AmcSupportId]).toEqual([true, one.AmcSupport?.Id]);
  });

  // Unlike forcing, ignoring doesn't reach back. The first invoice passes because it is already
  // forced, and it keeps its support, while the second, where the question arises, and the third
  // lose theirs.
  it("let the complementary be ignored from this invoice on", () => {
    const { invoiceWith, check, host, results } = rights();
    const support = closed();
    const invoices = [invoiceWith(support, { amcRightsForcing: true }), invoiceWith(support), invoiceWith(support)];
    check(invoices);
    host.press("Ignorer la complémentaire");
    const ignored = [null, AmcFlowType.NoAmcFlow];
    expect(invoices.map((invoice) => [invoice.AmcSupport, invoice.AmcFlowType])).toEqual([
      [support, AmcFlowType.None],
      ignored,
      ignored,
    ]);
    expect(results).toEqual([[true]]);
  });

  it.each([
    [CdcSvRuleApplyResult.Success, true],
    [CdcSvRuleApplyResult.Cancelled, false],
  ])("of a basic AME have the shares computed again, and stay flagged unless that succeeds (%i)", (result, success) => {
    const { invoiceWith, check, host, results } = rights();
    // Holds the recalculation open until the test ends it with a chosen result, here with the
    // invoice split into two parts.
    const phases = holdAmoPhases();
    const ame = singleSupport({
      AmcCode: "",
      mutnum: Mutnum.Ame,
      CmuOrAmeType: CmuOrAmeType.AmeB,
      ...rightsOfYear(2023),
    });
    const [invoice, other] = [invoiceWith(ame), invoiceWith(null)];
    const invoices = [invoice, other];
    check(invoices);
    host.press(force);
    single(phases).end(result, [invoice, invoice.clone()]);
    expect(single(phases).invoices).toEqual([invoice]);
    // Three flags come from a list that began with two invoices, because the parts replace the
    // invoice in the caller's own array. The last one is undefined, as the invoice without a
    // support was never part of the rerun.
    expect(invoices.map((part) => part.isAmoPhaseRerunPending)).toEqual([!success, !success, undefined]);
    expect(results).toEqual([[success]]);
  });
});

describe("a series in separate management", () => {
  // The rights end on 15 March, so acts on 5 and 12 March are covered and one on 20 March isn't.
  const untilMidMarch = () => separateSupport({ RightsPeriodEnd: day(15) });

  it("is asked about its first uncovered act, once", () => {
    const { invoiceWith, check, alert, alerts, host, results } = rights();
    const invoice = invoiceWith(untilMidMarch(), {}, [5, 12, 20]);
    check([invoice]);
    // The act of 20 March is the first uncovered one, and the act before it, on 12 March, gives
    // the date up to which the invoice could be split.
    expect(alert().message).toMatch(
      /acte du 20\/03\/2024.*fractionnez la facture jusqu'au 12\/03\/2024.*prescription du 01\/03\/2024\.</,
    );
    expect(alert().buttonsText).toEqual([
      "Choisir la date de prescription comme date de référence",
      "Forcer les droits au vu d'une attestation",
      "Arrêter",
    ]);
    host.press("Choisir la date de prescription comme date de référence");
    // The second run finds a reference date already chosen and passes without asking, hence one
    // alert for two successes.
    check([invoice]);
    expect([refDate(invoice), invoice.amcRightsForcing, alerts().length]).toEqual(["01/03/2024", false, 1]);
    expect(results).toEqual([[true], [true]]);
  });

  it("names the prescription's own period where it is another", () => {
    const { invoiceWith, check, alert } = rights();
    // The prescription of 1 March lies in the first period, while the act of 20 March falls in the
    // gap before the second. No act comes before it, so the message can't propose a split.
    const rightsPeriods = [new RightsPeriod(day(1, 1), day(2)), new RightsPeriod(day(21), day(25))];
    check([invoiceWith(separateSupport({ rightsPeriods }), {}, [20, 22])]);
    expect(alert().message).toContain("prescription du 01/03/2024 (ouvert du 01/01/2024 au 02/03/2024)..");
    expect(alert().message).not.toContain("fractionnez");
  });

  // Rights open on 25 March. The first invoice takes its invoice date of 31 March, and the second
  // reuses that choice with its own date of 30 March. The third is dated 20 March, when the rights
  // are still closed, so a new question comes up and is answered by forcing. The fourth then takes
  // the date of its uncovered act, 20 March, and is forced without a question, although its
  // support is another one.
  it("takes the previous invoice's date where the rights are open then, and its forcing anyway", () => {
    const { invoiceWith, check, host, alerts, alert, results } = rights();
    const fromLateMarch = separateSupport({ RightsPeriodBegin: day(25) });
    const invoices = [
      invoiceWith(fromLateMarch, {}, [5, 12]),
      invoiceWith(fromLateMarch, { InvoiceDate: day(30) }, [5, 12]),
      invoiceWith(fromLateMarch, { InvoiceDate: day(20) }, [6, 12]),
      invoiceWith(untilMidMarch(), {}, [12, 20]),
    ];
    check(invoices);
    host.press("Choisir la date de facture comme date de référence");
    expect(alert().message).toContain("ni à la date de prescription, ni à la date de facture.");
    host.press("Forcer les droits au vu d'une attestation");
    expect(invoices.map(refDate)).toEqual(["31/03/2024", "30/03/2024", "06/03/2024", "20/03/2024"]);
    expect([forcings(invoices), alerts().length, results]).toEqual([[false, false, true, true], 2, [[true]]]);
  });
});
