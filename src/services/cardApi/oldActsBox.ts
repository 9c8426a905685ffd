import { formatDate } from "../../foundation/dates/formatDate.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { FSVInvoiceContent } from "../../records/groups/core/FSVInvoiceContent.js";
import { engine } from "../../shared.js";

/** An invoice can wait long for its securing, and its first acts may be past the term of payment by then. */
export function oldActsBox(groups: FSVInvoiceContent): MessageBoxInfo | null {
  const firstActDate = groups.getPeriodBeginDate();
  if (!firstActDate) return null;
  const date = groups.getInvoiceDate();
  const dateText = date ? formatDate(date, "dd/MM/yyyy") : "";
  const invoiceText = `n° <strong>${groups.getInvoiceNumber() ?? ""}</strong> du <strong>${dateText}</strong>`;
  const problem = engine.InvoiceHelper.checkInvoiceItemDatesValidity(date, firstActDate, invoiceText);
  if (!problem) return null;
  return new MessageBoxInfo(
    `${problem.message}

<strong>Annulez cette facture</strong> pour enlever les actes trop anciens.
<strong>Décochez cette facture</strong> si vous ne souhaitez pas la traiter immédiatement.`,
    problem.title,
  );
}
