/*
 * Lays out an invoice as plain text: a title, headings, a row for each line, and the totals
 * between rules. Cells become strings first, because the widths are taken from the finished text.
 */
import type { Invoice } from "../src/records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../src/records/invoices/line/InvoiceItem.js";

type Amounts = Pick<Invoice, "TotalAmount" | "TotalAmo" | "TotalAmc" | "TotalPatient">;

/** Plain data, since it leaves the page. */
export interface PrintedInvoice extends Amounts {
  title: string;
  lines: (Amounts & Pick<InvoiceItem, "ReimbursableBasis"> & { date: string; act: string; coefficient: number })[];
}

const headings = ["Date", "Act", "Coef.", "Base", "AMO", "AMC", "Patient", "Total"];
const textColumns = 2;

/**
 * The order must match the headings from "Base" on.
 */
const euros = (base: number, { TotalAmo, TotalAmc, TotalPatient, TotalAmount }: Amounts) =>
  [base, TotalAmo, TotalAmc, TotalPatient, TotalAmount].map((amount) => amount.toFixed(2));

/** The totals are the invoice's own, but for the base, of which it keeps none. */
export function invoiceTable(invoice: PrintedInvoice): string {
  const { title, lines } = invoice;
  // A date shows only on the first of successive lines that share it, and a coefficient of 0
  // leaves its cell empty.
  const body = lines.map((line, i) => [
    line.date === lines[i - 1]?.date ? "" : line.date,
    line.act,
    line.coefficient ? String(line.coefficient) : "",
    ...euros(line.ReimbursableBasis, line),
  ]);
  const base = lines.reduce((sum, line) => sum + line.ReimbursableBasis, 0);
  const totals = ["Total", "", "", ...euros(base, invoice)];

  // The longest cell sets the width: "Base", "16.13" and "120.50" give 6, so "16.13" gets one
  // space in front.
  const widths = headings.map((_, i) => Math.max(...[headings, ...body, totals].map((row) => row[i]?.length ?? 0)));
  const rule = widths.map((width) => "-".repeat(width));
  const align = (cell: string, i: number) => cell[i < textColumns ? "padEnd" : "padStart"](widths[i] ?? 0);
  return [title, ...[headings, rule, ...body, rule, totals].map((row) => row.map(align).join("  "))].join("\n");
}
