/*
 * Makes the extra lines that carry the amount of free care. A support act is picked from the
 * invoice, a line is modelled on it, and that line stays off the invoice until it has its rate and
 * price; only the insertion changes the list. Code and qualifier both follow from whether the
 * support is reimbursed, so they agree.
 */
import { AllowanceCode } from "../../../codes/acts/AllowanceCode.js";
import { QualifierCode } from "../../../codes/acts/QualifierCode.js";
import { Ratio } from "../../../codes/acts/Ratio.js";
import { equalsDatePart } from "../../../foundation/dates/arithmetic.js";
import { single } from "../../../foundation/lists/elements.js";
import { max } from "../../../foundation/lists/ordering.js";
import { required } from "../../../foundation/objects/required.js";
import type { Allowance } from "../../../records/acts/allowances/Allowance.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";

/** Rule RG_IP339. */
const supplementCodes = {
  pharmacist: { reimbursed: AllowanceCode.DPS, other: AllowanceCode.SGN },
  other: { reimbursed: AllowanceCode.DAP, other: AllowanceCode.SGA },
} as const;

/** Rule RG_IP338: the last act that the AMO reimburses, then the last that it doesn't, where there is one. */
export function findSupplementSupports(invoice: Invoice, allowances: readonly Allowance[]): InvoiceItem[] {
  const acts = invoice.InvoiceItems.filter((line) =>
    allowances.some((row) => row.AllowanceCode === line.AllowanceCode && !row.isSecondary()),
  );
  // For acts that are reimbursed, not reimbursed, reimbursed, this gives the third, then the
  // second. The order counts: the caller puts the whole amount on the first. A missing kind adds
  // nothing.
  return [true, false].flatMap((isReimbursed) => acts.findLast((act) => act.isReimbursableAmo === isReimbursed) ?? []);
}

/** Schema VF05_02_01: the line, not yet priced, that closes the day of its support act. */
export function buildSupplement(invoice: Invoice, support: InvoiceItem, allowances: readonly Allowance[]): InvoiceItem {
  const codes = required(invoice, "Hp").isPharmacien() ? supplementCodes.pharmacist : supplementCodes.other;
  const code = support.isReimbursableAmo ? codes.reimbursed : codes.other;
  // The latest time of that day is used, so that the supplement isn't dated before an act it
  // closes.
  const sameDay = invoice.InvoiceItems.filter(({ RdvDate }) => equalsDatePart(RdvDate, support.RdvDate));
  const line = Object.assign(new InvoiceItem(), {
    LineNumber: invoice.InvoiceItems.length + 1,
    RdvDate: max(sameDay.map(({ RdvDate }) => RdvDate)) ?? support.RdvDate,
    AllowanceCode: code,
    allowance: single(allowances, (row) => row.AllowanceCode === code),
    Counting: 1,
    OriginalQuantity: 1,
    InvoiceQuantity: 1,
    OriginalCoefficient: 1,
    InvoiceCoefficient: 1,
    Ratio: Ratio.Full,
    IsRunningAtHome: support.IsRunningAtHome,
    HpExecute: support.HpExecute,
    HpExecuteId: support.HpExecuteId,
    RdvTreatmentCare: support.RdvTreatmentCare,
    RdvTreatmentCareId: support.RdvTreatmentCareId,
  } satisfies Partial<InvoiceItem>);
  line.setQualifierCode(support.isReimbursableAmo ? QualifierCode.AccordSMG : QualifierCode.NonRemboursableAMO);
  return line;
}

/** A supplement has no tariff, and may cost nothing. It needs its rate first. */
export function priceSupplement(line: InvoiceItem, price: number): void {
  line.AllowancePrice = price;
  line.conventionalPrice = price;
  line.TotalAmount = price;
  line.ReimbursableBasis = line.isReimbursableAmo ? price : 0;
  line.updateAmoAmount();
}

/**
 * Numbers are set again here because supplements built together, before either is inserted, got
 * the same one. The support's number is also read now, as an earlier insertion may have shifted
 * it.
 */
export function insertSupplement(invoice: Invoice, line: InvoiceItem, support: InvoiceItem): void {
  const lines = invoice.InvoiceItems;
  line.LineNumber = lines.length + 1;
  if (line.isSecondaryAllowance()) line.MainLineNumber = support.LineNumber;
  // Among lines of days 1, 1 and 2, a supplement of day 1 goes in at index 2.
  lines.splice(lines.findLastIndex(({ RdvDate }) => equalsDatePart(RdvDate, line.RdvDate)) + 1, 0, line);
  invoice.updateItemsLineNumber();
}
