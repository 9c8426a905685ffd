import { CdcSvRuleApplyResult } from "../../codes/amo/CdcSvRuleApplyResult.js";
import type { InvoiceStepMode } from "../../codes/prescriptions/InvoiceStepMode.js";
import { Exception } from "../../foundation/exceptions/Exception.js";
import { ButtonInfo, type IDialogResultTextButton } from "../../foundation/messages/ButtonInfo.js";
import { DialogResult } from "../../foundation/messages/DialogResult.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import type { MessageBoxDefaultButton } from "../../foundation/messages/MessageBoxDefaultButton.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { MessageBoxInfo } from "../../foundation/messages/MessageBoxInfo.js";
import type { Invoice } from "../invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../invoices/line/InvoiceItem.js";

/** An invoice or an act breaks a rule of the SESAM-Vitale requirements (CDC SV). The rule loop catches it. */
export class CdcSvRuleException extends Exception {
  /** Markup that follows the message when it is shown as a question. */
  question: string | null = null;
  /** What the rule loop runs in place of showing the problem; it mostly asks the question. */
  actionfn: ((failure: CdcSvRuleException) => void) | null = null;
  /** The prescription that the run has saved is deleted, so that the user can enter it again. */
  needPrescriptionEdition = false;
  /** What the user has corrected or created, perhaps as a copy of a prescription that is partly invoiced. */
  newPrescriptionId: string | null = null;

  constructor(
    readonly invoice: Invoice | null = null,
    readonly invoiceItem: InvoiceItem | null = null,
    /** The number of the rule, such as "R25.2", or a title. */
    readonly ruleName: string | null = null,
    message = "",
    readonly messageBoxIcon: MessageBoxIcon = MessageBoxIcon.Warning,
  ) {
    super();
    // Markup for the user, without the line break that ends the message of other errors.
    this.message = message;
    this.asMarkup();
  }

  isCdcSvRuleName(): boolean {
    return /^R\d/.test(this.ruleName ?? "");
  }

  /** The user's data are at fault, not the engine: a message box, without a stack. */
  override toMessageBoxInfo(): MessageBoxInfo {
    return new MessageBoxInfo(this.message, this.title, MessageBoxButtons.Ok, this.messageBoxIcon);
  }

  override show(callback?: (() => void) | null): void {
    showAndCallback(this.message, this.title, MessageBoxButtons.Ok, this.messageBoxIcon, () => callback?.());
  }

  /** Calls back with `Stopped`, or with `Restart` where a kind of failure lets the user correct the data. */
  showProblem(
    _mode: InvoiceStepMode | null | undefined,
    callback: (result: CdcSvRuleApplyResult) => void,
    _editButtonText?: string,
  ): void {
    this.showWithStop([], () => callback(CdcSvRuleApplyResult.Stopped));
  }

  showQuestion(
    buttons: MessageBoxButtons | IDialogResultTextButton[],
    defaultButton: MessageBoxDefaultButton,
    callback: (answer: DialogResult) => void,
  ): void {
    const message = this.question ? `${this.message}<br/><br/>${this.question}` : this.message;
    showAndCallback(message, this.title, buttons, MessageBoxIcon.Question, callback, defaultButton);
  }

  protected showWithStop(waysOut: IDialogResultTextButton[], callback: (answer: DialogResult) => void): void {
    const stop = {
      buttonText: "Arrêter",
      dialogResult: DialogResult.Cancel,
      htmlImage: ButtonInfo.getCancelIconHtml(),
    };
    showAndCallback(this.message, this.title, [stop, ...waysOut], this.messageBoxIcon, callback);
  }

  private get title(): string {
    return this.ruleName || "Problème de facturation";
  }
}
