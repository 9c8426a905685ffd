import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { groupBy } from "../../../foundation/lists/groupBy.js";
import { orderByDescending, sum } from "../../../foundation/lists/ordering.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import { round } from "../../../foundation/texts/amounts.js";
import { addChangeListener } from "../../../platform/changes.js";
import * as AmoHelper from "../../../records/amo/AmoHelper.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { PhaseAmcManager } from "../../../rules/amc/phase/PhaseAmcManager.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { ModelInputsValidationResult } from "../../../services/popups/ModelInputsValidationResult.js";
import { ShowInvoiceItemsModel } from "./ShowInvoiceItemsModel.js";
import { ShowInvoicesModelBase } from "./ShowInvoicesModelBase.js";

/** Each total, and the amount of the invoices that it sums. */
const totals = [
  ["totalAmount", "TotalAmount"],
  ["totalAmo", "TotalAmo"],
  ["totalAmc", "TotalAmcMax"],
  ["totalPatient", "TotalPatient"],
  ["totalPatientToPay", "TotalPatientToPay"],
] as const;

/** The screen of a run's invoices. */
export class ShowInvoicesModel extends ShowInvoicesModelBase {
  totalAmount = 0;
  totalAmo = 0;
  totalAmc = 0;
  totalPatient = 0;
  totalPatientToPay = 0;
  private _phaseAmcManager?: PhaseAmcManager;

  constructor(...shown: ConstructorParameters<typeof ShowInvoicesModelBase>) {
    super(...shown);
    this.calculateTotaux();
    // A later run of the rules may split an invoice or empty it, and the host puts its edited copies here.
    addChangeListener(this.invoices, () => this.calculateTotaux());
  }

  /** Serves the user's actions on the complementary part. */
  get phaseAmcManager(): PhaseAmcManager {
    this._phaseAmcManager ??= new PhaseAmcManager(this.invoiceContext, PhaseAmcMode.Invoicing);
    return this._phaseAmcManager;
  }

  /** A phone rebuilds the model in place before it goes on, and so hands the same manager back. */
  set phaseAmcManager(value: PhaseAmcManager) {
    if (value === this.phaseAmcManager) return;
    throw new InvalidOperationException(
      `L'affectation de la propriété « phaseAmcManager » est impossible car il n'existe pas de setter.${value}`,
    );
  }

  /** Due again whenever an amount has changed. */
  calculateTotaux(this: ShowInvoicesModel): void {
    for (const [total, amount] of totals) {
      this.set(total, round(sum(this.invoices.map((invoice) => invoice[amount])), 2));
    }
  }

  getShowInvoiceItemsModel(invoice: Invoice): ShowInvoiceItemsModel {
    return toObservable(new ShowInvoiceItemsModel(this, invoice, this.isReadOnly));
  }

  /** Names one organisation, though a work accident has another and acts outside the nomenclature have none. */
  uiGetInvoicingAmoInfosText(): string {
    const insured = this.invoices.filter((invoice) => invoice.AmoSupport?.Amo);
    const byAmo = groupBy(insured, (invoice) => invoice.AmoSupport?.getAmoCode());
    const typical = orderByDescending(byAmo, ({ items }) => items.length)[0]?.items[0];
    if (typical) return typical.getInvoicingAmoInfosText();
    const [invoice] = this.invoices;
    const onFile = invoice?.Patient?.AmoSupport?.Amo;
    return onFile ? AmoHelper.getInvoicingAmoInfosText(onFile) : (invoice?.getInvoicingAmoInfosText() ?? "");
  }

  /** Runs the AMC phase again over what the user has changed. The phase shows its own messages. */
  override validateInputs(callback: ValidateCallback): void {
    const manager = new PhaseAmcManager(this.invoiceContext, PhaseAmcMode.Invoicing);
    manager.validateInvoicesBeforeFormatting(this.invoices, (isValid) => {
      this.calculateTotaux();
      callback(new ModelInputsValidationResult(isValid));
    });
  }
}
