import { AmcConventionSelectionAction } from "../../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { isSameInvoice } from "../../../../invoicing/contexts/invoicingRun/isSameInvoice.js";
import { expectRerun } from "../../../../invoicing/processing/AmoPhaseRerun.js";
import type { AmcSupportBase } from "../../../../records/amc/support/AmcSupportBase.js";
import { ownCopyOf } from "../../../../records/core/sharedSupports.js";
import type { Invoice } from "../../../../records/invoices/invoice/Invoice.js";
import { engine } from "../../../../shared.js";
import { ForcingIndicatorManager } from "../../forcing/ForcingIndicatorManager.js";
import type { Correction } from "./Correction.js";

const { OtherThirdPayingMode, OtherAmoThirdPayingMode, ActivateDrp, DropDre } = AmcConventionSelectionAction;

/** The action has changed the invoice, so it counts as carried out whatever the phase then says. */
export function rerunPhase({ manager, invoice, done }: Correction): void {
  manager.applyPhaseAmc([invoice], false, false, () => done(true));
}

/** The letters of the old complementary must go even if the phase stops before it derives them. */
function recheckLetters({ manager }: Correction, invoices: readonly Invoice[], then: () => void): void {
  new ForcingIndicatorManager(manager.invoiceContext).recheckInvoiceLevelAmcDomainForcingIndicators(invoices, then);
}

export function changeFlow(correction: Correction, decision: AmcConventionSelectionAction): void {
  correction.invoice.applyAmcConventionSelectionAction(decision);
  recheckLetters(correction, [correction.invoice], () => rerunPhase(correction));
}

/** In third paying the part is still claimed, on paper. */
export function stopTeletransmission(correction: Correction): void {
  changeFlow(correction, correction.invoice.AmcPayingThird ? ActivateDrp : DropDre);
}

/** AMO third paying has a letter of its own, hence the full check. */
export function switchAmoThirdPaying(correction: Correction): void {
  const { manager, invoice } = correction;
  invoice.applyAmcConventionSelectionAction(OtherAmoThirdPayingMode);
  new ForcingIndicatorManager(manager.invoiceContext).checkForcingIndicators([invoice], () => rerunPhase(correction));
}

export function switchAmcThirdPaying(correction: Correction): void {
  const { invoice, done, resume } = correction;
  if (!invoice.AmcSupport) {
    done(false);
    return;
  }
  invoice.AmcSupport.checkPecThirdPayingModeCompatiblity(
    !invoice.AmcPayingThird,
    resume((isCompatible) => (isCompatible ? changeFlow(correction, OtherThirdPayingMode) : done(false))),
  );
}

export function correctSupport(correction: Correction): void {
  const { manager, invoice, done, resume } = correction;
  const joinRun = expectRerun(manager.invoiceContext, [invoice]);
  const onApplied = resume((success: boolean, parts: Invoice[]) =>
    settleNewSupport(correction, success, joinRun(parts)),
  );
  const wizard = engine.Factory.build().getPrescriptionEditingWizard();
  wizard.startEditAmcSupport(
    invoice,
    resume((success, support, oldSupport) => {
      if (!success) return done(false);
      if (support) separateOthers(correction, support);
      invoice.applyAmcSupport(support, oldSupport, manager.invoiceContext.requireBillingContext(), onApplied);
    }),
  );
}

/**
 * The correction may have changed a stored record that other invoices name. They are priced already, and keep what they
 * were made with: the server refuses a record's old version, and two contents of one record would overwrite each other.
 */
function separateOthers({ manager: { invoiceContext }, invoice }: Correction, corrected: AmcSupportBase): void {
  const listed = new Set([...invoiceContext.getInvoices(), ...(invoiceContext._editedModel?.invoices ?? [])]);
  for (const other of listed) {
    const { AmcSupport: support } = other;
    if (!support || support === corrected || support.Id !== corrected.Id || isSameInvoice(other, invoice)) continue;
    other.setAmcSupport(ownCopyOf(support));
  }
}

/**
 * The only action that lets the phase apply the support's own convention and formula. Where the AMO phase has just
 * failed it isn't forced on the user again: the invoices stay flagged, and can't be validated until it succeeds.
 */
function settleNewSupport(correction: Correction, isAmoPartSettled: boolean, invoices: readonly Invoice[]): void {
  const { manager, done } = correction;
  recheckLetters(correction, invoices, () => {
    if (isAmoPartSettled) manager.applyPhaseAmc(invoices, true, false, () => done(true));
    else done(true);
  });
}
