import type { InvoiceStepJumper } from "../jumpers/InvoiceStepJumper.js";
import { ISWithJumperValidateInputPageController } from "./ISWithJumperValidateInputPageController.js";

/** Base of the controllers of invoicing steps, each of which has a popup of its own. */
export class ISInvoicingPageController<
  Model extends object = object,
> extends ISWithJumperValidateInputPageController<Model> {
  override getJumper(): InvoiceStepJumper | null {
    return this.getPopupJumpers().at(-1) ?? null;
  }
}
