import { endClick } from "../../../platform/endClick.js";
import type { InvoiceStepJumper } from "../jumpers/InvoiceStepJumper.js";
import { ISWithJumperValidateInputPageController } from "./ISWithJumperValidateInputPageController.js";

/** Base of the controllers of invoicing steps, each of which has a popup of its own. */
export class ISInvoicingPageController<
  Model extends object = object,
> extends ISWithJumperValidateInputPageController<Model> {
  override getJumper(): InvoiceStepJumper | null {
    return this.getPopupJumpers().at(-1) ?? null;
  }

  /** Whoever clicks on "Facturer" until this page is there hasn't seen it yet: its invoices would be secured unread. */
  override terminateInit(isReadOnly: boolean): void {
    endClick();
    super.terminateInit(isReadOnly);
  }
}
