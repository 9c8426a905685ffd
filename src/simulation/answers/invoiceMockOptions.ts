import { InvoiceContextResult } from "../../invoicing/contexts/invoicingRun/InvoiceContextResult.js";
import { getNextInvoiceNumber } from "../../invoicing/helpers/requests/invoiceNumbers.js";
import { InvoiceTrackingContextResult } from "../server/InvoiceTrackingContextResult.js";
import type { ComputedMockOptions } from "../server/PerformPostMockOptions.js";
import { answerTo } from "./answerTo.js";

export {
  getAmcNormedTablesManagerMockOptions,
  getAmoRateGettingContextMockOptions,
  getTreatmentEditingContextMockOptions,
} from "../referenceData/invoiceMockOptionsBig.js";
export * from "./ngapWarnings.js";

/** The last that was reserved, by whichever option. It lasts as long as the engine. */
let lastInvoiceNumber = 0;

export const getLockNextInvoiceCountMockOptions = () =>
  answerTo<{ _count: number }>("Invoice/LockNextInvoiceCount", ({ _count }) => {
    const Data = getNextInvoiceNumber(lastInvoiceNumber);
    if (_count > 0) lastInvoiceNumber = getNextInvoiceNumber(lastInvoiceNumber + _count - 1);
    return { Data };
  });

/** The questions that follow the save go on with the very invoices and patients that were sent. */
export const getSaveInvoicesMockOptions = (): ComputedMockOptions => ({
  ...answerTo<{ _invoices: unknown }>("Invoice/SaveInvoices", ({ _invoices }) => ({ Item: _invoices })),
  resultSerializationDisabled: true,
});

export const getAssertInvoicesExistenceMockOptions = () => answerTo("Invoice/AssertInvoicesExistence", () => ({}));

/** A context's tables have lower-case names, which JSON would drop. */
const contextAnswer =
  (path: string, Result: new () => { Context: object | null }) =>
  (source: () => object | Promise<object>): ComputedMockOptions => ({
    ...answerTo(path, async () => Object.assign(new Result(), { Context: await source() })),
    resultSerializationDisabled: true,
  });

export const getGetInvoicesContextByInvoiceIdMockOptions = contextAnswer(
  "Invoice/GetInvoicesContextByInvoiceId",
  InvoiceContextResult,
);

export const getGetInvoiceTrackingContextByInvoiceIdMockOptions = contextAnswer(
  "Invoice/GetInvoiceTrackingContextByInvoiceId",
  InvoiceTrackingContextResult,
);
