import { Ratio } from "../../../codes/acts/Ratio.js";
import { first, single } from "../../../foundation/lists/elements.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import { asStored, openNgapPractice } from "../driver.fixture.js";
import type { NgapCareSession } from "./NgapCareSession.js";

type Options = NonNullable<Parameters<ReturnType<typeof openNgapPractice>["bill"]>[1]>;

/** An act's name, or its name with what differs on its line. */
export type Act = string | readonly [name: string, line: Partial<InvoiceItem>];

export const forced = (ratio: Ratio): Partial<InvoiceItem> => ({ Ratio: ratio, automaticRatio: false });
export const atNight: Partial<InvoiceItem> = { IncreaseCode: "N", IncreasePrice: 9.15 };
export const onHoliday: Partial<InvoiceItem> = { IncreaseCode: "F", IncreasePrice: 8.5 };

/** The simulated practice for the one passage of 15/03/2021 at 08:00. */
export function openPassage(...settings: Parameters<typeof openNgapPractice>) {
  const practice = openNgapPractice(...settings);
  const { allowancePrices } = practice.editingContext;

  /** As the first pricing leaves it, at 60 %. */
  function price(invoice: Invoice): Invoice {
    for (const line of invoice.InvoiceItems) {
      line.AllowancePrice ||= allowancePrices.find((row) => row.AllowanceCode === line.AllowanceCode)?.Price ?? 1;
      line.AmoRate ||= 60;
      line.updateReimbursableBasis(invoice, true);
      line.updateAmoAmount();
      line.TotalAmount = line.ReimbursableBasis;
    }
    return invoice;
  }

  /** A priced invoice for these acts, each with its travel lines. */
  async function bill(acts: readonly Act[], options: Options = {}): Promise<Invoice> {
    const names = acts.map((act) => (typeof act === "string" ? act : act[0]));
    const invoice = await practice.bill({ "08:00": names }, { from: "15/03/2021", ...options });
    const unmatched = new Set(invoice.InvoiceItems);
    for (const [name, values] of acts.map((act) => (typeof act === "string" ? ([act, {}] as const) : act))) {
      unmatched.delete(
        Object.assign(
          first([...unmatched], ({ ngapName }) => ngapName === name),
          values,
        ),
      );
    }
    return price(invoice);
  }

  /** An invoice of an earlier invoicing, in full wherever no ratio is given. */
  async function stored(acts: readonly Act[], options?: Options): Promise<Invoice> {
    const invoice = asStored(await bill(acts, options));
    for (const line of invoice.InvoiceItems) line.Ratio ??= Ratio.Full;
    return invoice;
  }

  const sessionOf = (...invoices: Invoice[]): NgapCareSession =>
    single(practice.rulesOver(...invoices).getCareSessions());

  function ranked(...invoices: Invoice[]): NgapCareSession {
    const session = sessionOf(...invoices);
    session.convertAmiToAmx();
    session.calculateInvoiceCoefficients();
    return session;
  }

  /** Ranked, and rid of all that a passage earns only once. */
  function settled(...invoices: Invoice[]): NgapCareSession {
    const session = ranked(...invoices);
    session.removeDuplicateIncreases();
    session.removeDuplicateExtraCares();
    session.removeDuplicateTravelAllowances();
    session.removeIncompatibleIncreases();
    return session;
  }

  return { ...practice, bill, stored, price, sessionOf, ranked, settled };
}

/** The first line of an act's name, or else of a code. */
export const lineOf = ({ InvoiceItems }: Invoice, name: string): InvoiceItem =>
  InvoiceItems.find(({ ngapName }) => ngapName === name) ?? first(InvoiceItems, (line) => line.AllowanceCode === name);

/** Hangs an increase on a line, as the server does. */
export function attach(invoice: Invoice, code: string, to: string, values: Partial<InvoiceItem> = {}): InvoiceItem {
  const main = lineOf(invoice, to);
  const place = { LineNumber: invoice.InvoiceItems.length + 1, MainLineNumber: main.LineNumber };
  const blank = { Ngap: null, NgapId: null, Ratio: null, OriginalQuantity: 1, OriginalCoefficient: 1, TotalAmo: 0 };
  const line = Object.assign(main.clone(), blank, place, { AllowanceCode: code, IncreaseCode: "" }, values);
  invoice.InvoiceItems.push(line);
  return line;
}

/** The acts in the invoice's order, each with its invoiced coefficient and its qualifier: "IM 0.5", "PSG 1.5 G". */
export const paid = ({ InvoiceItems }: Invoice): string[] =>
  InvoiceItems.filter((line) => line.MainLineNumber === 0).map((line) =>
    `${line.ngapName ?? line.AllowanceCode} ${line.InvoiceCoefficient} ${line.QualifierCode}`.trim(),
  );

/** The secondary lines, each with the act that it goes with: "IFA of IM". */
export const extras = (invoice: Invoice): string[] =>
  invoice.InvoiceItems.filter((line) => line.MainLineNumber !== 0).map((line) => {
    const main = invoice.getSupportInvoiceItem(line);
    return `${line.AllowanceCode} of ${main.ngapName ?? main.AllowanceCode}`;
  });
