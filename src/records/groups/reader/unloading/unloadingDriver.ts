import { InvalidOperationException } from "../../../../foundation/exceptions/InvalidOperationException.js";
import type { MessageBoxInfo } from "../../../../foundation/messages/MessageBoxInfo.js";
import { globals } from "../../../../shared.js";
import type { Invoice } from "../../../invoices/invoice/Invoice.js";
import type { Patient } from "../../../people/patients/Patient.js";
import type { VitaleCard } from "../../../vitale/insured/VitaleCard.js";
import type { UnloadedVitale } from "../TraduireFSEContent.js";

/** What the web page that unloads portable readers gives to the rows of its list. No phone has any of it. */

export interface UnloadingDriver {
  /** The title of a box that only asks to stop after the current row. */
  readonly FLAG_EXIT_ITERATE: string;
  selectPatientFromList(
    among: VitaleCard | UnloadedVitale | Patient[],
    callback: (success: boolean, patient: Patient | null) => void,
  ): void;
  /** `suppress` says that the prescriber's number is invalid, so that the unloaded data are to be removed. */
  selectPrescriberForInvoice(invoice: Invoice, callback: (box: MessageBoxInfo | null, suppress: boolean) => void): void;
  saveFseTlaInvoice(
    invoice: Invoice,
    cacheId: string | null,
    suppress: boolean,
    callback: (success: boolean, failures: MessageBoxInfo | MessageBoxInfo[] | null) => void,
  ): void;
}

export interface InvoiceCanceller {
  cancelInvoice(
    invoiceId: string,
    waitMessage: string,
    callback: (success: boolean, results: unknown, failure: MessageBoxInfo | null) => void,
  ): void;
}

export const noUnloading = (): InvalidOperationException =>
  new InvalidOperationException("Cette application ne permet pas de décharger un TLA.");

export function unloadingDriver(): UnloadingDriver {
  if (!globals.TlaManager) throw noUnloading();
  return globals.TlaManager;
}
