/*
 * Looks up the convention whose composite key the support has recorded, has it validated and, only
 * on success, gives it to the invoice, followed by the support's formula where the pricing allows.
 * The callback gets false both when no row is found and when validation fails, and in neither case
 * is anything applied here.
 */
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { AmcNormedTableAgreementType } from "../../../codes/amcPhase/AmcNormedTableAgreementType.js";
import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import type { AmcNormedTablesManager } from "../../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoiceAmcConventionValidator } from "../conventions/InvoiceAmcConventionValidator.js";

/** Gives an invoice the convention and the formula that its support records, if they still fit. Asks nothing. */
export function applyRecordedConvention(
  invoice: Invoice,
  support: AmcSupportBase,
  manager: AmcNormedTablesManager,
  callback: (isApplied: boolean) => void,
): void {
  const convention = findRecordedConvention(invoice, support, manager);
  if (!convention) {
    callback(false);
    return;
  }
  const validator = new InvoiceAmcConventionValidator(true);
  validator.validateConvention(convention, support, invoice.AmcPayingThird, (isValid, _action, validated) => {
    // The row applied is the one that the validator hands back, which can be newer than the one
    // looked up.
    if (isValid) take(invoice, validated);
    callback(isValid);
  });
}

function findRecordedConvention(
  invoice: Invoice,
  support: AmcSupportBase,
  manager: AmcNormedTablesManager,
): AmcConvention | null {
  const category = CategoryCodeHelper.getCategoryCode(invoice.Hp);
  const find = (key: string) =>
    manager.getApplicableConventionFromCompositeKey(support, invoice.getAmcThirdPayingService(), category, key);
  // A colleague of another category may have chosen it, and for an invoice in third paying.
  const key = AmcConvention.replaceCategoryCodeInCompositeKey(support.SelectedConventionCompositeKey ?? "", category);
  const convention = find(key);
  // In third paying the first search is final, even when it finds nothing.
  if (convention || invoice.AmcPayingThird) return convention;
  // Outside third paying, a key recorded for a third-paying invoice can still lead to its
  // counterpart: only the agreement type is replaced, and the category set above stays.
  return find(AmcConvention.replaceAgreementTypeInCompositeKey(key, AmcNormedTableAgreementType.OffThirdPaying));
}

/** The convention comes first: it says whether the STS price the invoice. */
function take(invoice: Invoice, convention: AmcConvention): void {
  invoice.applyAmcConventionSelectionAction(AmcConventionSelectionAction.Selected, convention);
  // A formula without `StsFormula` is applied in any case, one with it only if the convention just
  // applied makes the STS price the invoice.
  const formula = invoice.AmcSupport?.AmcSupportFormula;
  if (formula && (!formula.StsFormula || invoice.isAmcPricingBySts())) invoice.applyAmcSupportFormulaOnInvoiceItems();
}
