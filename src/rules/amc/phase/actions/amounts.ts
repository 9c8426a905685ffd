import { sum } from "../../../../foundation/lists/ordering.js";
import { round } from "../../../../foundation/texts/amounts.js";
import type { InvoiceObject } from "../../../../records/invoices/InvoiceObject.js";
import type { InvoiceItem } from "../../../../records/invoices/line/InvoiceItem.js";
import { engine } from "../../../../shared.js";
import { InvoiceAmcAmountPricingBySoft } from "../../pricing/InvoiceAmcAmountPricingBySoft.js";
import { InvoiceAmcAmountPricingBySts } from "../../pricing/InvoiceAmcAmountPricingBySts.js";
import type { Correction } from "./Correction.js";

/** What the AMO leaves of the reimbursable basis. */
export const ticketModerateurOf = (lines: readonly InvoiceItem[]): number =>
  round(
    sum(lines, (line) => line.ReimbursableBasis - line.TotalAmo),
    2,
  );

/** What the AMO leaves of the fees. */
export const maximalAmountOf = ({ TotalAmount, TotalAmo }: InvoiceObject): number => round(TotalAmount - TotalAmo, 2);

export function applyTicketModerateur(correction: Correction): void {
  const { invoice, line } = correction;
  applyAmount(correction, ticketModerateurOf(line ? [line] : invoice.InvoiceItems));
}

export function applyMaximalAmount(correction: Correction): void {
  applyAmount(correction, maximalAmountOf(correction.line ?? correction.invoice));
}

/** The host may not have had the amount checked. One that is too high is capped; a negative one counts as no entry. */
export function typeAmount(correction: Correction): void {
  const { invoice, line, done, resume } = correction;
  const target = line ?? invoice;
  const model = new engine.EditInvoiceItemAmcModel(target, invoice.hasComplementary());
  engine.UiProvider.singleton.engine2ui.openEditAmcAmountRequired(
    model,
    resume((success, amount) => {
      if (success && amount != null && model.recalculateAmValues(Math.min(amount, maximalAmountOf(target)))) {
        applyAmount(correction, amount);
      } else done(false);
    }),
  );
}

/** The user's amount stands, so nothing is priced again. */
function applyAmount({ invoice, line, done }: Correction, amount: number): void {
  const rounded = round(amount, 2);
  const isChanged = rounded !== (line ?? invoice).TotalAmc;
  if (isChanged) {
    invoice.applyAmcAmount(rounded, invoice.isElectronicAmcFlow(), line, false);
    if (line) line.setAmcAmountTyped(true);
    // On paper the total doesn't count as forced, so a pricing that is still due would replace it unseen.
    else if (!invoice.TotalAmcForcing) invoice.setBySoftPricingExecution();
  }
  done(isChanged);
}

export function removeForcedAmount({ invoice, line, done }: Correction): void {
  const target = line ?? invoice;
  // A forced 0 is an amount too.
  const isChanged = target.TotalAmcForcing || target.TotalAmc !== 0;
  invoice.removeAmcAmount(line, isChanged);
  invoice.removeStsDiag(line);
  invoice.updateTotals();
  done(isChanged);
}

export function priceAgain({ manager, invoice, done }: Correction): void {
  const Pricing = invoice.isAmcPricingBySts() ? InvoiceAmcAmountPricingBySts : InvoiceAmcAmountPricingBySoft;
  new Pricing(manager.invoiceContext, manager.mode).processInvoices([invoice], done);
}
