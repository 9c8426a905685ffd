/*
 * Fetches what the payment form needs for the given invoices and hands it to the cashing form,
 * aimed at the patient's share. The callback is reached without the service, without the form's
 * data, on cancelling and after saving.
 */
import { eWritingTarget } from "../../../codes/accountancy/eWritingTarget.js";
import { globals } from "../../../shared.js";
import { attempt, attemptAndGoOn } from "./attempt.js";
import type { Ids, InvoiceWritingInfos, PaymentService } from "./pageServices.js";

/** Lets the user enter the patients' payments of these invoices. */
export function askCompletWritingForInvoices(invoiceIds: Ids, callback: () => void): void {
  const service = globals.kelm?.writing;
  if (!service) {
    callback();
    return;
  }
  // A null answer becomes an empty object, so it takes the same error path as an answer that lacks
  // names or professionals.
  service.InvoiceWritingEditManager.GetInvoiceWritingInfos(invoiceIds, (infos) =>
    attempt((done) => enterPayments(service, infos ?? {}, done), callback),
  );
}

function enterPayments(service: PaymentService, infos: InvoiceWritingInfos, then: () => void): void {
  const { InvoiceNamesInfos, Hps } = infos;
  if (!InvoiceNamesInfos || !Hps) {
    globals.TheNotifier.error(
      "La préparation pour gérer la quittance a eu un soucis, veuillez contacter le service de hotline.",
    );
    then();
    return;
  }
  // Read before the popup closes, because `confirm` reopens it with this text.
  const waitText = globals.TheWaitPopupManager.message();
  globals.TheWaitPopupManager.closePopup();
  const confirm = () => {
    globals.TheNotifier.success("Les paiements ont été enregistrés avec succès !");
    globals.TheWaitPopupManager.openPopup(waitText);
  };
  // Saving passes through `confirm` first; the other ending goes straight to `then`.
  const onSaved = () => attemptAndGoOn(confirm, then);
  const { CashingManager } = service;
  CashingManager.cashInvoicesForTargetJustBeforeInvoicing(
    InvoiceNamesInfos,
    eWritingTarget.Patient,
    Hps,
    onSaved,
    then,
  );
}
