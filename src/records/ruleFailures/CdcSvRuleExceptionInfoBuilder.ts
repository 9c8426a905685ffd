import type { InvoicesGettingResult } from "../../invoicing/referenceData/InvoicesGettingResult.js";

/** A rule failure that the server met while it built the invoices. */
export interface CdcSvRuleExceptionInfo {
  Title?: string | null;
  Message: string;
}

/** The server's account of a building names no rule and no record to correct, so it is always shown as a plain message. */
export const build = (
  _invoicesGettingResult: InvoicesGettingResult | null | undefined,
): CdcSvRuleExceptionInfo | null => null;
