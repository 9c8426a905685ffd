/*
 * Asks the user whether to print invoices outside SESAM-Vitale, once the server has told which
 * scanned documents belong to them. The answer decides which print choices the box offers, and
 * each button then leads on to the caller's continuation. Steps that may fail run through
 * `attempt`, so that an error while opening the box or starting a print is logged and the run
 * still goes on.
 */
import { InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import { ArgumentException } from "../../../foundation/exceptions/ArgumentException.js";
import { ButtonInfo } from "../../../foundation/messages/ButtonInfo.js";
import { closeThen } from "../../../foundation/messages/clickHandlers.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { spell } from "../../../foundation/texts/spell.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../shared.js";
import { attempt } from "./attempt.js";
import type { PrintingService } from "./pageServices.js";

export const isNonSesamVitale = ({ FlowType }: Invoice): boolean => InvoicingFlowTypeHelper.isNonSesamVitale(FlowType);

/** Offers to print invoices for home hospital care or outside the nomenclature, with their scanned prescriptions. */
export function askPrintNonSVInvoices(invoices: readonly Invoice[] | null | undefined, onSuccess: () => void): void {
  // A wrong list is a mistake of the caller: it throws before any request, even where nothing can
  // be printed, and `onSuccess` isn't called.
  if (!invoices?.length) throw new ArgumentException("La liste des factures est null ou vide");
  // One matching invoice is enough, and the whole list then goes to the request and to the
  // printing.
  if (!invoices.some(isNonSesamVitale)) throw new ArgumentException("Aucune facture non SESAM-Vitale à imprimer");
  const printing = globals.kelm?.printing;
  if (!printing) {
    onSuccess();
    return;
  }
  const request = {
    url: "Ged/GetGedIdsFromInvoiceIds",
    params: invoices.map(({ Id }) => Id),
    waitPopupMessage: "Recherche de la prescription...",
  };
  // The guard sits inside the callback because an exception thrown there, after the request has
  // returned, would no longer reach this function's caller.
  globals.KelmTools.Ajax.getItemResult(request, (result) =>
    attempt((done) => {
      // Data that isn't a list counts as no scans: the box still opens, with only the plain
      // printing enabled.
      if (result.isSuccess()) ask(printing, invoices, Array.isArray(result.Data) ? result.Data : [], done);
      else result.showError(done);
    }, onSuccess),
  );
}

function ask(printing: PrintingService, invoices: readonly Invoice[], gedIds: string[], then: () => void): void {
  const ids = invoices.map(({ Id }) => Id);
  const theInvoices = spell("#le0 facture#s0", `f${ids.length}`);
  const ofTheInvoices = spell("#du0 facture#s0", `f${ids.length}`);
  const thePrescriptions = spell("#le0 prescription#s0", `f${gedIds.length}`);
  // The flow is named only when all the invoices share it. With two different flows `otherFlows`
  // holds one, and the question leaves the kind out.
  const [flow, ...otherFlows] = new Set(invoices.map(({ FlowType }) => FlowType));
  const kind = otherFlows.length ? "" : ` <strong>${InvoicingFlowTypeHelper.toText(flow)}</strong>`;
  const withoutScans = `La prescription ne contient pas de documents numérisés. Par conséquent, seule l'impression ${ofTheInvoices} est disponible.`;

  // `done` goes to the print manager, so the run waits for the printing to report back.
  const printWithScans = (done: () => void) => {
    const options = Object.assign(new printing.WithGedDocumentInvoicingPrintOptions(ids, false), { GedIds: gedIds });
    printing.PrintManager.gedAndInvoiceNonSv(options, true, done);
  };
  const printAlone = (done: () => void) =>
    printing.PrintManager.invoiceHnOrHadSsiad(new printing.FspPrintOptions(ids, false), true, done);
  // Each print has its own guard, since the click comes after the one around the opening of the
  // box has ended.
  const onClick = (print: (done: () => void) => void) => closeThen(() => attempt(print, then));
  const buttons = [
    new ButtonInfo(`Imprimer ${theInvoices} et ${thePrescriptions}`, onClick(printWithScans), {
      enabled: gedIds.length > 0,
      title: gedIds.length ? "" : withoutScans,
    }),
    new ButtonInfo(`Imprimer ${theInvoices}`, onClick(printAlone)),
    ButtonInfo.forResult("Fermer", DialogResult.Cancel, then),
  ];
  const question = `Désirez-vous imprimer ${theInvoices}${kind} ?`;
  showAndCallback(question, `Impression ${ofTheInvoices}`, buttons, MessageBoxIcon.Question);
}
