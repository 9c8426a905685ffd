import { eLogicielType } from "../../../codes/products/eLogicielType.js";
import { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { attempt } from "./attempt.js";
import { askPrintNonSVInvoices, isNonSesamVitale } from "./nonSesamVitale.js";
import { askDrp, askQuittance, offerCareSheets } from "./papers.js";
import { getMessageQuittance } from "./patientTexts.js";
import { askCompletWritingForInvoices } from "./payments.js";

/**
 * The questions after a save: invoices outside SESAM-Vitale, paper care sheets, payments or receipts, paper claims.
 * Those of a service that the page doesn't have are skipped. Whatever happens, `onSuccess` runs once.
 */
export function askForPrinting(invoices: readonly Invoice[], onSuccess: () => void): void {
  attempt((done) => {
    const toPrint = invoices.filter(({ SecureType }) => !SecureTypeHelper.isSecureInvoicing(SecureType));
    const outside = toPrint.filter(isNonSesamVitale);
    const inside = (list: readonly Invoice[]) => list.filter((invoice) => !isNonSesamVitale(invoice));
    if (!toPrint.length) askPaymentsThenClaims(invoices, invoices, done);
    else if (!outside.length) askFspProcess(invoices, toPrint, done);
    else {
      const askForOthers = () => attempt((next) => askFspProcess(inside(invoices), inside(toPrint), next), done);
      attempt((next) => askPrintNonSVInvoices(outside, next), askForOthers);
    }
  }, onSuccess);
}

/** The paper care sheets (FSP) and what follows them. Without a sheet to print, no other question is asked either. */
export function askFspProcess(
  invoices: readonly Invoice[],
  invoicesToPrint: readonly Invoice[],
  onSuccess: () => void,
  modeHAD = false,
): void {
  if (!invoicesToPrint.length) {
    onSuccess();
    return;
  }
  globals.TheWaitPopupManager.closeAndReopen(
    (reopen) => attempt((next) => offerCareSheets(invoicesToPrint, modeHAD, next), reopen),
    () => askPaymentsThenClaims(invoices, invoicesToPrint, onSuccess),
  );
}

/** For the share that patients pay. A visit's invoice is only secured later, at the patient's home. */
export function askSetPaiementOnInvoicing(
  invoices: readonly Invoice[],
  messageInfo: string,
  callback: () => void,
): void {
  const ids = invoices
    .filter((invoice) => invoice.TotalPatientToPay > 0 && invoice.SecureType !== SecureType.SV_Visite)
    .map(({ Id }) => Id);
  const { KelmConfig } = globals;
  const entersPayments = KelmConfig.logicielType === eLogicielType.Sorvath && !KelmConfig.isSketInvoicer();
  if (!ids.length) callback();
  else if (entersPayments) askCompletWritingForInvoices(ids, callback);
  else askQuittance(ids, messageInfo, callback);
}

function askPaymentsThenClaims(invoices: readonly Invoice[], named: readonly Invoice[], then: () => void): void {
  attempt(
    (next) => askSetPaiementOnInvoicing(invoices, getMessageQuittance(named), next),
    () => attempt((next) => askDrp(invoices, next), then),
  );
}
