import type { eWritingTarget } from "../../../codes/accountancy/eWritingTarget.js";
import type { eMedicalType } from "../../../codes/runtime/eMedicalType.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

export type Ids = (string | null)[];
type Done = () => void;

/** Prints what goes with invoices. Only web pages have it. */
export interface PrintingService {
  PrintHelper: {
    /** Offers the request for a prior agreement, and ends with one of its two callbacks. */
    showAskPrintEntPreOptions?(
      prescriptionId: string | null,
      agreementId: string | null,
      onPrinted: Done,
      onClosed: Done,
    ): void;
    /** Offers the paper care sheets (FSP), and ends with one of its two callbacks. */
    showAskPrintFspOptions(
      invoiceIds: Ids,
      isDuplicate: boolean,
      onPrinted: Done,
      onClosed: Done,
      isAnyDegraded: boolean,
      modeHAD: boolean,
      messageHtml: string,
    ): void;
  };
  PrintManager: {
    quittance(options: object, flag: boolean): void;
    /** The invoices that need a claim on paper to the complementary insurer (DRP). */
    getDrpNeededIds(invoices: readonly Invoice[]): Ids;
    drp(options: object): void;
    gedAndInvoiceNonSv(options: object, flag: boolean, onPrinted: Done): void;
    invoiceHnOrHadSsiad(options: object, flag: boolean, onPrinted: Done): void;
  };
  QuittancePrintOptions: new (invoiceIds: Ids, type: eMedicalType) => object;
  DrpPrintOptions: new (invoiceIds: Ids, isDuplicate: boolean) => object;
  FspPrintOptions: new (invoiceIds: Ids, isDuplicate: boolean) => object;
  WithGedDocumentInvoicingPrintOptions: new (invoiceIds: Ids, isDuplicate: boolean) => { GedIds: string[] };
}

export interface InvoiceWritingInfos {
  InvoiceNamesInfos?: object | null;
  Hps?: object | null;
}

/** Lets the user enter what a patient pays. Only web pages have it. */
export interface PaymentService {
  InvoiceWritingEditManager: {
    GetInvoiceWritingInfos(invoiceIds: Ids, callback: (infos?: InvoiceWritingInfos | null) => void): void;
  };
  CashingManager: {
    cashInvoicesForTargetJustBeforeInvoicing(
      invoiceNamesInfos: object,
      target: eWritingTarget,
      hps: object,
      onSaved: Done,
      onCancelled: Done,
    ): void;
  };
}
