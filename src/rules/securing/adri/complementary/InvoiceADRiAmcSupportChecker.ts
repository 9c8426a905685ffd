import type { InvoiceStepMode } from "../../../../codes/prescriptions/InvoiceStepMode.js";
import { isElectronicInvoicing } from "../../../../codes/secureTypes/secureTypeRequirements.js";
import { comparer } from "../../../../foundation/objects/comparer.js";
import type { BillingContext } from "../../../../invoicing/contexts/BillingContext.js";
import { rerunAmoPhaseWithin } from "../../../../invoicing/processing/AmoPhaseRerun.js";
import type { SuccessCallback } from "../../../../invoicing/processing/InvoiceActionProcessor.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { globals } from "../../../../shared.js";
import { PrescriptionOrInvoiceADRiActionProcessor } from "../PrescriptionOrInvoiceADRiActionProcessor.js";
import { complementaryCases, convertToAttestation, isFromADRi } from "./cases.js";
import { Reconciliation } from "./Reconciliation.js";

/**
 * Brings each invoice's complementary into line with the latest answer of the rights service (ADRi). A settled invoice
 * is marked, so that a later AMC phase doesn't undo what the user chose. The list takes in the invoices that a new
 * AMO phase splits off.
 */
export class InvoiceADRiAmcSupportChecker extends PrescriptionOrInvoiceADRiActionProcessor {
  constructor(
    invoiceStepMode: InvoiceStepMode | undefined,
    readonly billingContext: BillingContext,
  ) {
    super(invoiceStepMode);
  }

  protected _getProcessMessage(): string {
    return "Contrôle de la complémentaire...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    if (!isToCheck(invoice)) {
      callback(true);
      return;
    }
    const subject = new Reconciliation(invoice, this._getRemainingInvoices().slice(1));
    if (!globals.KelmConfig.isADRiFeatureActivated) {
      // It was entered with a version that offers the service.
      if (isFromADRi(subject)) convertToAttestation(subject);
      callback(true);
    } else if (hasAnswerOfItsEntry(invoice)) callback(true);
    else this.reconcile(subject, callback);
  }

  private reconcile(subject: Reconciliation, callback: SuccessCallback): void {
    const found = complementaryCases.find((adriCase) => adriCase.concerns(subject));
    if (!found) {
      callback(true);
      return;
    }
    this._processCase(found, subject, (success) => {
      if (!success) return callback(false);
      subject.invoice.adriAmcSupportCheckingExecuted = true;
      rerunAmoPhaseWithin(this._invoices, subject.applyAmeBChanges(), this.billingContext, callback);
    });
  }
}

const isToCheck = (invoice: Invoice): boolean =>
  !invoice.isAlreadyInvoiced() && !invoice.adriAmcSupportCheckingExecuted && isElectronicInvoicing(invoice.SecureType);

/** Rights don't change within a day, and the user settled them while entering the prescription. */
function hasAnswerOfItsEntry(invoice: Invoice): boolean {
  const [original, current] = [invoice.getOriginalAmoSupport(), invoice.AmoSupport];
  if (!invoice.isAmoSupportFromADRiUsable(original) || !invoice.isAmoSupportFromADRiUsable(current)) return false;
  return comparer(original?.ADRiQueryResponseDate, current?.ADRiQueryResponseDate) === 0;
}
