import type { eInvoicingHpExecuteMode } from "../../../../codes/invoices/eInvoicingHpExecuteMode.js";
import { setPropertyValue } from "../../../../foundation/model/Observable.js";
import { InvoicingHpExecuteOptions } from "../InvoicingHpExecuteOptions.js";

/** Whose appointments the invoicing of all patients takes. */
export class MassInvoicingHpExecuteOptions extends InvoicingHpExecuteOptions {
  override isInMassInvoicingMode = true;

  /** The mode, by the name that its screen binds to. */
  get invoicingMode(): eInvoicingHpExecuteMode {
    return this.invoicingHpExecuteMode;
  }

  set invoicingMode(mode: eInvoicingHpExecuteMode) {
    setPropertyValue<InvoicingHpExecuteOptions, "invoicingHpExecuteMode">(this, "invoicingHpExecuteMode", mode);
  }
}
