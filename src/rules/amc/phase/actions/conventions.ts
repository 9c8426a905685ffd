/*
 * Carries out three user actions on the AMC convention of one invoice: choosing it, viewing the
 * list, and editing the current one. Each needs a billing context, and wraps its screen and table
 * callbacks in the correction's resume. An action that changes nothing ends with done(false).
 * Otherwise the invoice is updated first and rerunPhase follows, which itself reports done(true).
 */
import { AmcConventionSelectionAction } from "../../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { CategoryCodeHelper } from "../../../../codes/people/professionals/CategoryCodeHelper.js";
import { required } from "../../../../foundation/objects/required.js";
import type { AmcNormedTablesManager } from "../../../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { InvoiceAmcConventionSelector } from "../../conventions/InvoiceAmcConventionSelector.js";
import { InvoiceAmcConventionValidator } from "../../conventions/InvoiceAmcConventionValidator.js";
import type { Correction } from "./Correction.js";
import { rerunPhase } from "./flows.js";

const { None, Cancelled, Selected } = AmcConventionSelectionAction;

/** The same convention is taken anew too: the user may have changed it meanwhile, such as its use of the STS. */
export function selectConvention(correction: Correction): void {
  const { manager, invoice, done, resume } = correction;
  const tables = manager.invoiceContext.requireBillingContext();
  new InvoiceAmcConventionSelector(tables, manager.mode, invoice).selectApplicableConvention(
    invoice.getAmcRightsReferenceDate(),
    invoice.AmcPayingThird,
    invoice.getAmcThirdPayingService(),
    resume((decision, convention) => {
      // Both decisions leave the invoice as it was, so the phase isn't run again.
      if (decision === None || decision === Cancelled) return done(false);
      invoice.applyAmcConventionSelectionAction(decision, convention);
      rerunPhase(correction);
    }),
  );
}

export function showConventions(correction: Correction): void {
  const { manager, resume } = correction;
  // The callback looks at no result, so closing the list reruns the phase and counts as carried
  // out even if nothing was altered there.
  manager.invoiceContext.requireBillingContext().showAmcConventionsList(resume(() => rerunPhase(correction)));
}

export function editConvention(correction: Correction): void {
  const { manager, invoice, done, resume } = correction;
  const edit = (tables: AmcNormedTablesManager) =>
    tables.editAmcConvention(
      required(invoice, "amcConvention"),
      resume((isEdited) => (isEdited ? retakeConvention(invoice, tables, () => rerunPhase(correction)) : done(false))),
    );
  // The tables arrive by callback. Their presence decides, not the success flag, and without them
  // the action ends as not done.
  manager.invoiceContext
    .requireBillingContext()
    .getAmcNormedTablesManager(resume((_success, tables) => (tables ? edit(tables) : done(false))));
}

/** Only a search gives the edited row its operator code. Where it no longer fits, the phase asks for another. */
function retakeConvention(invoice: Invoice, tables: AmcNormedTablesManager, then: () => void): void {
  const support = invoice.getMergedAmcSupport() ?? required(invoice, "AmcSupport");
  const found = tables.getApplicableConventionFromCompositeKey(
    support,
    invoice.getAmcThirdPayingService(),
    CategoryCodeHelper.getCategoryCode(invoice.Hp),
    required(invoice, "amcConvention").getCompositeKey(),
  );
  // The invoice must be settled before then() reruns the phase on it. A rejected convention resets
  // the phase data, yet the rerun still follows and the action still reports true.
  const settle = (isValid: boolean) => {
    if (isValid) invoice.applyAmcConventionSelectionAction(Selected, found);
    else invoice.resetPhaseAmc();
    then();
  };
  // A search without result skips the validator and takes the same path as a rejected convention.
  if (found) new InvoiceAmcConventionValidator(true).validateConvention(found, support, invoice.AmcPayingThird, settle);
  else settle(false);
}
