/*
 * Holds what an invoices screen shows, a list of invoices with their holder, patient and run
 * context, and derives the texts of its head from that list. Nothing is cached: each text is
 * computed from the invoices present when it is asked for, so it follows a list that changes in
 * place.
 */
import type { eShowInvoiceMode } from "../../../codes/invoices/eShowInvoiceMode.js";
import { eShowInvoiceModeHelper } from "../../../codes/invoices/eShowInvoiceMode.js";
import * as Dates from "../../../foundation/dates/Dates.js";
import { max } from "../../../foundation/lists/ordering.js";
import { distinct } from "../../../foundation/lists/querying.js";
import { dateNow } from "../../../foundation/objects/Values.js";
import { escapeText } from "../../../foundation/texts/escapeText.js";
import type { InvoiceContext } from "../../../invoicing/contexts/invoicingRun/InvoiceContext.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { Patient } from "../../../records/people/patients/Patient.js";
import type { Hp } from "../../../records/people/professionals/Hp.js";
import { PageControllerModel } from "../../../services/pageControllers/PageControllerModel.js";

/** Base of the screens that show invoices, with the texts of their head. */
export class ShowInvoicesModelBase extends PageControllerModel {
  creationDate = dateNow();

  constructor(
    public showInvoiceMode: eShowInvoiceMode,
    public invoices: Invoice[],
    /** The holder. */
    public hp: Hp | null,
    public patient: Patient | null,
    public invoiceContext: InvoiceContext,
    public isReadOnly: boolean,
  ) {
    super();
  }

  uiGetPopupTitle(): string {
    const isSingle = this.invoices.length === 1;
    // A number is passed only for exactly one invoice; an empty list takes the plural title, as
    // several invoices do.
    const number = isSingle ? this.invoices[0]?.InvoiceNumber : null;
    return eShowInvoiceModeHelper.toShowInvoiceTitle(this.showInvoiceMode, !isSingle, number);
  }

  uiGetLastInvoicedRdvDateText(): string {
    // Takes the latest period end of all the invoices, whatever their order in the list.
    return Dates.getDefaultDateText(max(this.invoices, ({ PeriodEnd }) => PeriodEnd));
  }

  uiGetMaxInvoiceDateText(): string {
    return Dates.getDefaultDateText(max(this.invoices, ({ InvoiceDate }) => InvoiceDate));
  }

  /** Markup. The description is the screen's word for the professionals, in the plural. */
  uiGetHpInfoText(description: string): string {
    // Invoices without a professional add nothing here, so they neither count as a name nor break
    // the list.
    const hps = this.invoices.flatMap((invoice) => invoice.Hp ?? []);
    // Professionals are compared by Id, so two invoices of the same one give a single name. Names
    // are escaped here because the result is inserted as markup.
    const names = distinct(hps, ({ Id }) => Id).map((hp) => escapeText(hp.getFriendlyFullName()));
    // No name at all gives "Tous les …" and one gives the bare name; only from two on does the
    // tooltip list them.
    if (names.length < 2) return names[0] ?? `Tous les ${description}`;
    const list = names.map((name) => `<p style='width:175px;'>${name}</p>`).join("");
    return `les ${description} sélectionnés <i class='qfx-info-circle toolTipsInfo' /><span class='info-toolTipsInfo'>${list}</span>`;
  }
}
