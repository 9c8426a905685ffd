import { PopupSavePageContext } from "../../../services/popups/PopupSavePageContext.js";
import type { InvoiceStepJumper } from "./InvoiceStepJumper.js";

/** The popup of a step, through which the page's controller reaches the step. */
export class JumperPopupSavePageContext extends PopupSavePageContext {
  jumper: InvoiceStepJumper | null = null;
}
