import { ApiResultHelper } from "../../../codes/cards/ApiResult.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import type { Resume } from "../../../foundation/exceptions/guarded.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { ask } from "../../../invoicing/processing/ask.js";
import type { HttpResult } from "../../../records/groups/results/HttpResult.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { downloadKelmServer } from "../../../services/cardApi/installer.js";
import { globals } from "../../../shared.js";
import { cardQuestion, desynchroQuestion, expiredCertificatesBox, postponingQuestion } from "./boxes.js";

const { Yes, No, Ok, Cancel } = DialogResult;

/** The ways in which a run goes on after a failed formatting. */
export interface WaysOut {
  retry(): void;
  retryWithoutCps(): void;
  /** Stores this invoice unsecured. */
  postpone(): void;
  /** The same, and the holder's following invoices too. */
  postponeAll(): void;
  giveUp(): void;
}

/** Tells the user why an invoice wasn't formatted, and takes exactly one way out. */
export function resolveFailure(failure: HttpResult, invoice: Invoice, resume: Resume, ways: WaysOut): void {
  const question = cardQuestion(failure.ApiResult, invoice);
  if (question) ask(question, resume, { [Yes]: ways.retry, [No]: () => resolveNoCps(invoice, resume, ways) });
  else if (ApiResultHelper.isCertificatWarningResult(failure.ApiResult)) {
    // New certificates come with the installer of the workstation's services.
    const download = () => {
      downloadKelmServer();
      ways.giveUp();
    };
    ask(expiredCertificatesBox(failure.ApiResult), resume, { [Ok]: download });
  } else failure.displayError(resume(() => ways.giveUp()));
}

/** The Vitale card can sign alone for now, and a degraded invoice can wait for the teletransmission. */
export function resolveNoCps(invoice: Invoice, resume: Resume, ways: WaysOut): void {
  if (invoice.realSecureType === SecureType.SV_Vitale) {
    ask(desynchroQuestion(), resume, { [Yes]: ways.retryWithoutCps, [No]: ways.giveUp });
  } else if (!canWaitForCps(invoice)) ways.giveUp();
  else if (globals.KelmConfig.invoicingParams?.AutomaticallyAllowDegradedDesynchro) ways.postpone();
  else ask(postponingQuestion(), resume, { [Yes]: ways.postponeAll, [Cancel]: ways.giveUp });
}

export const canWaitForCps = ({ realSecureType, SignatoryHpId }: Invoice): boolean =>
  realSecureType === SecureType.SV_Degraded &&
  SecureTypeHelper.isDelayedDegradedSecureTypeFeatureActivated(SignatoryHpId);
