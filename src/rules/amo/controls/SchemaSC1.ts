import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../../records/invoices/line/InvoiceItem.js";
import type { QuestionId } from "../loop/SchemaCdcSvBaseAbs.js";
import { SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs } from "../loop/SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs.js";
import { linksForControlActePerPatientAge } from "./ages/links.js";
import { applyInvoiceRules, applyLineRules } from "./order.js";
import { acceptForcingButton, refuseForcingButton } from "./questions/forcing.js";
import { SharedQuestion } from "./questions/SharedQuestion.js";
import { r2 } from "./rules/beneficiary.js";
import { r12 } from "./rules/betweenActs.js";
import { reservedNumberMask, reservedNumberTitle } from "./rules/complementaryNumbers.js";

const { AmoPayingThird, CardRights } = SharedQuestion;
const { Yes, Ok } = DialogResult;

/** The control schema: the regulation's rules on each invoice and act, applied before any amount is computed. */
export class SchemaSC1 extends SchemaCdcSvDefaultInvoiceItemsGroupKeyAbs {
  static readonly cdvSvRuleAcceptForcingButtonText = acceptForcingButton;
  static readonly cdcSvRuleRefuseForcingButtonText = refuseForcingButton;
  static readonly NUMERO_TPI_ACS_RESERVED = reservedNumberMask;
  static readonly R29_480_454_Message_Title = reservedNumberTitle;
  static readonly LinksForControlActePerPatientAge = linksForControlActePerPatientAge;

  /** The quotations, such as "AIS 3", that the user invoices despite the patient's age. */
  readonly askedAndAcceptedNgapForcingForAge: string[] = [];

  _applyRulesOnInvoice(): void {
    applyInvoiceRules({ schema: this, tables: this._billingContext, invoice: this._currentInvoice });
  }

  _applyRulesOnInvoiceItem(): void {
    applyLineRules(this.controlOf(this._currentInvoice, this._currentInvoiceItem));
  }

  /** Replayed together, entering and leaving the AMO third paying would undo each other without end. */
  override _saveQuestionResult(id: QuestionId, result: DialogResult): void {
    if (id === AmoPayingThird && result === Yes) this.forget(CardRights, Ok);
    if (id === CardRights && result === Ok) this.forget(AmoPayingThird, Yes);
    super._saveQuestionResult(id, result);
  }

  // The free-care schema applies these two to the supplements that it builds.

  r2(ruleName: string, bisRuleName: string, invoice: Invoice, line: InvoiceItem): void {
    r2(this.controlOf(invoice, line), ruleName, bisRuleName);
  }

  r12(invoice: Invoice, line: InvoiceItem): void {
    r12(this.controlOf(invoice, line));
  }

  private controlOf(invoice: Invoice, line: InvoiceItem) {
    return { schema: this, tables: this._billingContext, invoice, line };
  }

  private forget(id: QuestionId, answer: DialogResult): void {
    if (this._getQuestionResult(id) === answer) this._removeQuestionResult(id);
  }
}
