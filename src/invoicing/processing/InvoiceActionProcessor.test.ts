/*
 * Drives the abstract processor through a small subclass whose step each test supplies. The tests
 * cover the order of the walk, its end at a failure, lists that grow on the way, the wait popup
 * and exceptions. Most steps answer at once, so the whole walk is over when `run` returns; the
 * test of a late exception keeps its answers and gives them afterwards.
 */
import { expect, it, vi } from "vitest";
import type { Resume } from "../../foundation/exceptions/guarded.js";
import { Invoice } from "../../records/invoices/invoice/Invoice.js";
import { newPractice } from "../../records/settings/settings.fixture.js";
import { globals } from "../../shared.js";
import { InvoiceActionProcessor, type SuccessCallback } from "./InvoiceActionProcessor.js";

type Step = (invoice: Invoice, callback: SuccessCallback, resume: Resume) => void;

/**
 * Opens up what is protected: it records the numbers in the order of processing, shows the index,
 * and hands `_resume` to the step for callbacks that come later.
 */
class Processor extends InvoiceActionProcessor {
  readonly seen: number[] = [];

  constructor(private readonly step: Step) {
    super();
  }

  get index(): number {
    return this._invoiceIndex;
  }

  protected _getProcessMessage(): string {
    return "Contrôle...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    this.seen.push(invoice.InvoiceNumber);
    this.step(invoice, callback, this._resume);
  }
}

const numbered = (InvoiceNumber: number) => Object.assign(new Invoice(), { InvoiceNumber });
const invoices = (count: number) => Array.from({ length: count }, (_, i) => numbered(i + 1));

function run(list: Invoice[], step: Step) {
  const processor = new Processor(step);
  const callback = vi.fn();
  processor.processInvoices(list, callback);
  // The mock's live array, so answers that arrive after the return still show up in it.
  return { processor, results: callback.mock.calls };
}

it("stops at the first failure, whatever its step reports afterwards", () => {
  const { processor, results } = run(invoices(5), (invoice, callback) => {
    callback(invoice.InvoiceNumber !== 3);
    callback(true);
  });
  // The second report for each invoice is ignored. The index is 2, the zero-based place of invoice
  // 3, because the failed one stays current.
  expect([results, processor.seen, processor.index]).toEqual([[[false]], [1, 2, 3], 2]);
});

it.each([0, 20_000])("walks %i invoices that answer at once", (count) => {
  const invoice = new Invoice();
  // One invoice fills all places, so the walk must search from its current position on. A search
  // from the start would find place 0 each time and never end.
  const { processor, results } = run(Array(count).fill(invoice), (_, callback) => callback(true));
  expect([results, processor.seen.length]).toEqual([[[true]], count]);
});

it("takes each invoice once while splits join the list on both sides", () => {
  const list = invoices(3);
  const { processor } = run(list, (invoice, callback) => {
    // The list becomes 1, 11, 2, 21, 3. Invoice 2 has moved from place 1 to 2, so the walk goes on
    // at 3 with 21, and 11, which went before it, is not taken.
    if (invoice.InvoiceNumber === 2) list.splice(1, 1, numbered(11), invoice, numbered(21));
    callback(true);
  });
  expect(processor.seen).toEqual([1, 2, 21, 3]);
});

it("writes its text into an open wait popup only", () => {
  newPractice();
  const message = vi.spyOn(globals.TheWaitPopupManager, "message");
  // An empty list needs no step, but its message is still requested before the walk.
  run([], () => {});
  expect([message.mock.calls, globals.TheWaitPopupManager.isOpen()]).toEqual([[], false]);
  globals.TheWaitPopupManager.openPopup();
  run([], () => {});
  expect(message.mock.calls).toEqual([["Contrôle..."]]);
});

it("shows an exception that follows an answer, then fails once", () => {
  const { host, alerts } = newPractice();
  const answers: (() => void)[] = [];
  const { processor, results } = run(invoices(2), (_, callback, resume) => {
    const fail = () => {
      throw new Error("Panne");
    };
    // Two answers for one invoice: the first throws, the second reports success after that.
    answers.push(resume(fail), () => callback(true));
  });
  for (const answer of answers) answer();
  // While the box is open the late success neither moves the walk on nor reaches the callback.
  // Only Ok brings the single false.
  expect([alerts().map(({ message }) => message), results]).toEqual([["<p>Panne</p>"], []]);
  host.press("Ok");
  expect([results, processor.seen]).toEqual([[[false]], [1]]);
});

it("leaves an error of the final callback to the caller", () => {
  const { alerts } = newPractice();
  const callback = vi.fn(() => {
    throw new Error("Suite");
  });
  // The error comes out of `processInvoices` itself, with no box and no second call with false.
  expect(() => new Processor((_, done) => done(true)).processInvoices(invoices(2), callback)).toThrow("Suite");
  expect([callback.mock.calls, alerts()]).toEqual([[[true]], []]);
});
