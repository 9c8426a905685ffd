import * as Dates from "../../../foundation/dates/Dates.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** True when no day of the invoices is also a day of a HAD/SSIAD invoice. */
export const validePeriodOverlap = (invoices: readonly Invoice[], hadInvoices: readonly Invoice[]): boolean =>
  Dates.isValidPeriodOverlap(
    invoices,
    hadInvoices,
    (invoice) => Dates.getDatePart(invoice.PeriodBegin),
    (invoice) => Dates.getDatePart(invoice.PeriodEnd),
  );
