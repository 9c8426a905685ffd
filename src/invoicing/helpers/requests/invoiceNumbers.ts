import { ItemResult } from "../../../foundation/requests/ItemResult.js";
import { failedResult } from "../../../foundation/requests/replies.js";
import { globals } from "../../../shared.js";

const lastInvoiceNumber = 999999;

/** Numbers have six digits at most, and start again at 1. */
export const getNextInvoiceNumber = (invoiceNumber: number): number => (invoiceNumber % lastInvoiceNumber) + 1;

/** Reserves a run of invoice numbers and gives the first; `getNextInvoiceNumber` gives the others. */
export function getNextInvoiceIndex(
  count: number,
  onSuccess: (firstNumber: number) => void,
  onError: (result: ItemResult) => void,
): void {
  globals.KelmTools.Ajax.getItemResult({ url: "Invoice/LockNextInvoiceCount", params: { _count: count } }, (result) => {
    if (result.isSuccess() && isInvoiceNumber(result.Data)) return onSuccess(result.Data);
    const failure = result.isSuccess() ? failedResult(ItemResult, null) : result;
    failure.Title = "Erreur lors de l'appel au serveur lors de la récupération des numéros de facture";
    onError(failure);
  });
}

const isInvoiceNumber = (data: unknown): data is number =>
  typeof data === "number" && Number.isInteger(data) && data >= 1 && data <= lastInvoiceNumber;
