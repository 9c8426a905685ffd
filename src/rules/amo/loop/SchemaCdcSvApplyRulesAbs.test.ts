/*
 * Checks how a run over invoices stops at a failing rule, resumes after an answer and reports its
 * end. A probe schema records the places it passes through and can throw at a chosen one; pressing
 * a button of the simulated host then carries the run on. The tests compare the recorded path, the
 * invoice list, which the run changes in place, and the calls to the callback, which must number
 * exactly one.
 */
import { describe, expect, it, vi } from "vitest";
import { CdcSvRuleApplyResult } from "../../../codes/amo/CdcSvRuleApplyResult.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { aLine, anInvoice, march } from "../../../records/invoices/invoices.fixture.js";
import { CdcSvRuleException } from "../../../records/ruleFailures/CdcSvRuleException.js";
import { build } from "../../../records/ruleFailures/CdcSvRuleExceptionBuilder.js";
import { newPractice } from "../../../records/settings/settings.fixture.js";
import { goOnButton } from "./answerButtons.js";
import { type InvoiceItemGroup, SchemaCdcSvApplyRulesAbs } from "./SchemaCdcSvApplyRulesAbs.js";

const { Success, Stopped, Cancelled, Exception } = CdcSvRuleApplyResult;
const { RetryInvoices, RetryThisInvoice, RetryInvoiceItems, RetryThisInvoiceItem } = CdcSvRuleApplyResult;

/** Notes where it is, "2" for the rules of invoice 2 and "2.1" for its first line, and splits by coverage. */
class Probe extends SchemaCdcSvApplyRulesAbs<number> {
  readonly visited: string[] = [];

  constructor(private readonly rule: (place: string, probe: Probe) => void = () => {}) {
    super(new BillingContext());
  }

  _applyRulesOnInvoice(): void {
    this.visit(`${this._currentInvoice.InvoiceNumber}`);
  }

  _applyRulesOnInvoiceItem(): void {
    this.visit(`${this._currentInvoice.InvoiceNumber}.${this._currentInvoiceItem.LineNumber}`);
  }

  _getCurrentInvoiceItemsGroupedBy() {
    return groupBy(this._currentInvoice.InvoiceItems, (line) => line.coverageCode);
  }

  _updateClonedInvoiceFromGroupBy(invoice: Invoice, { key }: InvoiceItemGroup<number>): void {
    invoice.CoverageCode = key;
  }

  /**
   * Returns the failure without throwing it, so the rule has to throw it. The run then calls its
   * action, which shows the question; the answer goes no further unless `onAnswer` gives the run a
   * result.
   */
  question(onAnswer: (failure: CdcSvRuleException) => void): CdcSvRuleException {
    return build(CdcSvRuleException, null, null, "R1", "?", null, (failure) =>
      this._askQuestion(failure, [goOnButton("Oui", DialogResult.Yes)], () => onAnswer(failure)),
    );
  }

  /**
   * The place is noted before the rule runs, so one whose rule throws is in the list too.
   */
  private visit(place: string): void {
    this.visited.push(place);
    this.rule(place, this);
  }
}

const invoiceOf = (InvoiceNumber: number, ...coverages: number[]) =>
  anInvoice(
    coverages.map((coverageCode, i) => aLine({ coverageCode, RdvDate: march(i + 1), TotalAmount: 10 })),
    { InvoiceNumber },
  );

/**
 * The default invoices have one, two and no lines, all of one coverage, so nothing is split. They
 * are built anew for each call, as a run alters its invoices.
 */
function run(probe: Probe, invoices = [invoiceOf(1, 0), invoiceOf(2, 0, 0), invoiceOf(3)]) {
  const practice = newPractice();
  const callback = vi.fn();
  probe.applyRules(invoices, callback);
  return { ...practice, callback, invoices };
}

describe("the rule loop", () => {
  // The last column is the path after the answer. A result that rewinds nothing, such as
  // `Success`, repeats the place that failed: at "2.2" the invoice's rules are already done, at
  // "2" they are still due. `RetryThisInvoiceItem` at "2" skips them and starts at the first line,
  // since the index was reset before they ran.
  it.each([
    ["2.2", RetryThisInvoiceItem, "2.2 3"],
    ["2.2", RetryInvoiceItems, "2.1 2.2 3"],
    ["2.2", RetryThisInvoice, "2 2.1 2.2 3"],
    ["2.2", RetryInvoices, "1 1.1 2 2.1 2.2 3"],
    ["2.2", Success, "2.2 3"],
    ["2", Success, "2 2.1 2.2 3"],
    ["2", RetryThisInvoiceItem, "2.1 2.2 3"],
  ])("resumes a failure at %s after result %i with %s", (failing, result, expected) => {
    let isAnswered = false;
    const probe = new Probe((place) => {
      if (place !== failing || isAnswered) return;
      throw probe.question((failure) => {
        isAnswered = true;
        probe._ManageCdcSvRuleApplyResult(result, failure);
      });
    });
    const { host, callback, invoices } = run(probe);
    expect(callback).not.toHaveBeenCalled();
    probe.visited.length = 0;
    host.press("Oui");
    expect(probe.visited.join(" ")).toBe(expected);
    expect(callback.mock.calls).toEqual([[Success, null, invoices]]);
  });

  it("shows a failure without an action, and stops there", () => {
    const failure = new CdcSvRuleException(null, null, "R16", "Non");
    const probe = new Probe((place) => {
      if (place === "1.1") throw failure;
    });
    const { host, callback, invoices } = run(probe);
    host.press("Arrêter");
    expect(probe.visited).toEqual(["1", "1.1"]);
    expect(callback.mock.calls).toEqual([[Stopped, failure, invoices]]);
  });

  it("puts the clones of a split ahead of their invoice, and doesn't treat them again", () => {
    const probe = new Probe();
    const split = invoiceOf(2, 100, 200, 100, 300);
    const { invoices } = run(probe, [invoiceOf(1, 7), split, invoiceOf(3, 8)]);
    expect(invoices.map((invoice) => invoice.CoverageCode)).toEqual([7, 200, 300, 100, 8]);
    expect(invoices[3]).toBe(split);
    expect(invoices.map((invoice) => invoice.TotalAmount)).toEqual([10, 10, 10, 20, 10]);
    expect(split.InvoiceItems.map((line) => line.LineNumber)).toEqual([1, 2]);
    expect(invoices[2]?.PeriodBegin).toEqual(march(4));
    expect(probe.visited.join(" ")).toBe("1 1.1 2 2.1 2.2 2.3 2.4 3 3.1");
  });

  // An error that isn't a rule's failure ends the run wherever it arises. The count of visits
  // tells the first pass from a resumed one.
  it.each(["the first pass", "an answer", "a resumed pass"])("reports once what %s throws", (where) => {
    const crash = (here: string) => {
      if (here === where) throw new TypeError("panne");
    };
    const probe = new Probe((place) => {
      crash(probe.visited.length === 1 ? "the first pass" : "a resumed pass");
      if (place !== "1") return;
      throw probe.question((failure) => {
        crash("an answer");
        probe._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
      });
    });
    const { host, callback, alert } = run(probe);
    if (where !== "the first pass") host.press("Oui");
    expect(alert().message).toBe("<p>panne</p>");
    expect(callback).not.toHaveBeenCalled();
    host.press("Ok");
    // A result that comes after the end must be dropped, or the callback would be called twice.
    probe._ManageCdcSvRuleApplyResult(Cancelled, null);
    expect(callback.mock.calls).toEqual([[Exception, null, null]]);
  });

  it("treats a rule failure inside an answer like any other", () => {
    const later = new CdcSvRuleException(null, null, "Carte absente", "");
    const probe = new Probe(() => {
      throw probe.question(() => {
        throw later;
      });
    });
    const { host, callback, invoices } = run(probe);
    host.press("Oui");
    host.press("Arrêter");
    expect(callback.mock.calls).toEqual([[Stopped, later, invoices]]);
  });

  // The retry is tied to the count of failures at the time it was asked for. The throw raises that
  // count, so the retry is void and "1" is visited only once.
  it("doesn't go on for an answer that has asked to, and then fails", () => {
    const later = new CdcSvRuleException(null, null, "Carte absente", "");
    const probe = new Probe(() => {
      if (probe.visited.length > 1) return;
      throw probe.question((failure) => {
        probe._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure);
        throw later;
      });
    });
    const { host, callback, invoices } = run(probe);
    host.press("Oui");
    host.press("Arrêter");
    expect(probe.visited).toEqual(["1"]);
    expect(callback.mock.calls).toEqual([[Stopped, later, invoices]]);
  });

  it("leaves the errors of the caller's callback to the caller", () => {
    const { alerts } = newPractice();
    const callback = vi.fn(() => {
      throw new TypeError("appelant");
    });
    expect(() => new Probe().applyRules([], callback)).toThrow("appelant");
    expect(callback).toHaveBeenCalledOnce();
    expect(alerts()).toEqual([]);
  });

  // The action answers at once, without a question, so the first 20000 visits fail and retry in a
  // row. Were each retry nested in the one before, the stack would overflow.
  it("replays any number of saved answers without exhausting the stack", () => {
    const probe = new Probe(() => {
      if (probe.visited.length > 20000) return;
      throw build(CdcSvRuleException, null, null, "R1", "", null, (failure) =>
        probe._ManageCdcSvRuleApplyResult(RetryThisInvoice, failure),
      );
    });
    const { callback, invoices } = run(probe);
    expect(callback.mock.calls).toEqual([[Success, null, invoices]]);
  });
});
