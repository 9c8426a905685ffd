/*
 * Backs the view of one invoice's acts, opened from the invoices screen it keeps a reference to.
 * Its title and its two markup fragments are worked out from the invoice at each call, so they
 * hold no copy that could go stale. The only state of its own is whether the detail is collapsed.
 */
import { RightsSupportTypeHelper } from "../../../codes/amc/RightsSupportTypeHelper.js";
import { AmoRightsDocumentTypeHelper } from "../../../codes/amo/AmoRightsDocumentType.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { ShowInvoicesModel } from "./ShowInvoicesModel.js";

/**
 * A plain string that the compiler doesn't check against the class, so renaming the field means
 * changing it here too.
 */
export const ShowInvoiceItemsModelProperties = { IS_DETAIL_COLLAPSED: "isDetailCollapsed" } as const;

/** The screen of one invoice's acts. */
export class ShowInvoiceItemsModel {
  isDetailCollapsed = true;

  constructor(
    public showInvoicesModel: ShowInvoicesModel,
    public invoice: Invoice,
    public isReadOnly: boolean,
  ) {}

  uiGetTitularFieldSetTitle(): string {
    const hp = this.invoice.Hp;
    // An invoice without a professional also falls back to "Titulaire".
    return hp && CategoryCodeHelper.isHealthCenter(hp) ? "Centre de Santé" : "Titulaire";
  }

  uiGetAmoRightsSupportTypeShortTextHtml(): string {
    return `<strong>${AmoRightsDocumentTypeHelper.getAmoRightsSupportTypeShortText(this.invoice)}</strong>`;
  }

  uiGetAmcRightsSupportTypeShortTextHtml(): string {
    const { invoice } = this;
    const source = RightsSupportTypeHelper.getAmcRightsSupportTypeShortText(
      invoice.getMergedAmcSupport(),
      invoice.isAmcFlow(),
    );
    return `<strong>${source}</strong>`;
  }
}
