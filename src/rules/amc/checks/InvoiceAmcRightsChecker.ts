/*
 * Checks that the complementary's rights are open before an invoice goes on in third paying.
 * Depending on the management type, one reference date is tested or each act at its own date.
 * Closed rights lead to a question whose answer can force the rights, drop the complementary,
 * choose another reference date or stop the run. Forcing and dropping spread to the invoices that
 * share the support, whereas a chosen date is remembered and tried on the following invoices.
 * Forcing under basic AME also runs the AMO phase again, which can change the list of invoices.
 */
import { AmcRightsReferenceDateType } from "../../../codes/amc/AmcRightsReferenceDateType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { datePart } from "../../../foundation/dates/arithmetic.js";
import { isSameId } from "../../../foundation/identifiers/isSameId.js";
import { DialogResult } from "../../../foundation/messages/DialogResult.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { rerunAmoPhaseWithin } from "../../../invoicing/processing/AmoPhaseRerun.js";
import { ask } from "../../../invoicing/processing/ask.js";
import { InvoiceActionProcessor, type SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import { isAmoAndAmcSameRightsReferenceDate } from "../../../records/amo/rightsReferenceDates.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import {
  forcingQuestion,
  singleManagementQuestion,
  type UncoveredAct,
  uncoveredActQuestion,
} from "./rightsQuestions.js";

const { Yes, No, Ok, Cancel } = DialogResult;
const { ExecuteDate, PrescriptionDate, InvoiceDate } = AmcRightsReferenceDateType;

/** An insurer only pays in third paying while the rights are open. Where they aren't, the user decides. */
export class InvoiceAmcRightsChecker extends InvoiceActionProcessor {
  /** The last answer about an uncovered act, which serves the following invoices where it can. */
  private previousChoice: AmcRightsReferenceDateType | null = null;

  constructor(private readonly billingContext: BillingContext) {
    super();
  }

  protected _getProcessMessage(): string {
    return "Contrôle des droits de la complémentaire...";
  }

  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    // A reference date type that is already set means the question was answered before, so the
    // invoice isn't judged again. The prohibition of third paying is tested before the forcing,
    // because forced rights don't lift it.
    const support = invoice.isAmcRightsReferenceDateType() ? null : invoice.getMergedAmcSupport();
    if (!support || !invoice.AmcPayingThird) callback(true);
    else if (invoice.isAmcThirdPayingInSigleManagementForbidden()) this.askToLeaveThirdPaying(invoice, callback);
    else if (invoice.amcRightsForcing) callback(true);
    else if (isJudgedAtOneDate(invoice, support)) this.checkReferenceDate(invoice, support, callback);
    else this.checkEachAct(invoice, support, callback);
  }

  private askToLeaveThirdPaying(invoice: Invoice, callback: SuccessCallback): void {
    ask(singleManagementQuestion(invoice), this._resume, {
      [Yes]: () => {
        invoice.setAmcThirdPaying(false);
        callback(true);
      },
      [No]: () => callback(false),
    });
  }

  private checkReferenceDate(invoice: Invoice, support: AmcSupportBase, callback: SuccessCallback): void {
    // Where the support is in neither of these two managements, the invoice passes without a look
    // at its dates.
    const isManaged = support.isSingleManagement() || support.isSeparateManagement();
    if (!isManaged || support.isRightsOpened(invoice.getAmcRightsReferenceDate())) {
      callback(true);
      return;
    }
    ask(forcingQuestion(invoice, support), this._resume, {
      [Yes]: () => this.forceRights(invoice, callback),
      [No]: () => this.ignoreComplementary(invoice, callback),
      [Cancel]: () => callback(false),
    });
  }

  /** On every invoice with this complementary, the earlier ones too. */
  private forceRights(invoice: Invoice, callback: SuccessCallback): void {
    // Collected before any support is replaced: the comparison reads the current invoice, whose
    // support changes in the loop.
    const forced = this._invoices.filter((other) => sharesSupport(other, invoice));
    // ADRi's rights can't be forced: they are replaced by those of the attestation that the user has seen.
    const attestation = invoice.AmcSupport?.isVitaleADRiAmcSupport()
      ? invoice.AmcSupport.toAttestationAmcSupport()
      : null;
    // One attestation object serves all these invoices, so they still count as sharing a
    // complementary afterwards.
    for (const other of forced) {
      if (attestation) other.setAmcSupport(attestation);
      other.amcRightsForcing = true;
    }
    // Under basic AME the mandatory insurer pays nothing, so the shares change.
    const underAme = forced.filter((other) => other.isAmeBSupport());
    // The callback is handed over to the rerun, so the invoice succeeds or fails with it. With no
    // invoice under basic AME the list is empty and the check simply goes on.
    rerunAmoPhaseWithin(this._invoices, underAme, this.billingContext, callback);
  }

  private ignoreComplementary(invoice: Invoice, callback: SuccessCallback): void {
    // The filter has finished before the loop begins. Once the current invoice's support is null,
    // the others would no longer match it. Earlier invoices keep their complementary.
    for (const other of this._getRemainingInvoices().filter((other) => sharesSupport(other, invoice))) {
      other.setAmcSupport(null);
      other.applyAmcConventionSelectionAction(AmcConventionSelectionAction.NoAmcFlow);
    }
    callback(true);
  }

  private checkEachAct(invoice: Invoice, support: AmcSupportBase, callback: SuccessCallback): void {
    // One uncovered act is enough to raise the question, and the answer holds for the whole
    // invoice.
    const act = findUncoveredAct(invoice, support);
    if (!act) {
      callback(true);
      return;
    }
    const choose = (choice: AmcRightsReferenceDateType) => {
      this.previousChoice = choice;
      invoice.setAmcRightsReferenceDate(dateOf(choice, invoice, act), choice);
      // The act's own date is one at which the rights are closed, so choosing it only makes sense
      // together with forcing.
      if (choice === ExecuteDate) invoice.amcRightsForcing = true;
      callback(true);
    };
    const previous = this.previousChoice;
    const previousDate = previous !== null && dateOf(previous, invoice, act);
    // A prescription or invoice date is reused if this invoice has one and the rights are open
    // then. Forcing is reused without that test. Rights from 25 March, for example, accept an
    // earlier choice of the invoice date for an invoice of 30 March, but one of 20 March brings
    // the question back.
    if (previousDate && (previous === ExecuteDate || support.isRightsOpened(previousDate))) {
      choose(previous);
      return;
    }
    ask(uncoveredActQuestion(invoice, support, act), this._resume, {
      [Yes]: () => choose(PrescriptionDate),
      [No]: () => choose(InvoiceDate),
      [Ok]: () => choose(ExecuteDate),
      [Cancel]: () => callback(false),
    });
  }
}

/** Otherwise it is a series that goes by DRE, of which each act is judged at its own date. */
const isJudgedAtOneDate = (invoice: Invoice, support: AmcSupportBase): boolean =>
  isAmoAndAmcSameRightsReferenceDate(support.getComputedManagementType(), invoice.IsolatedItems);

/**
 * Lines before the first uncovered one are all covered, so the previous date is that of the last
 * covered act. With acts on 5, 12 and 20 March and rights until the 15th, the day is the 20th and
 * the previous date the 12th. If the first act is uncovered there is no previous date. If none is,
 * findIndex gives -1, no line is found there and the result is null.
 */
function findUncoveredAct({ InvoiceItems: lines }: Invoice, support: AmcSupportBase): UncoveredAct | null {
  const index = lines.findIndex((line) => !support.isRightsOpened(datePart(line.RdvDate)));
  const line = lines[index];
  return line ? { day: datePart(line.RdvDate), previousDate: lines[index - 1]?.RdvDate } : null;
}

/**
 * Can return null or undefined where the invoice lacks the chosen date. The caller then asks
 * instead of reusing the previous choice.
 */
function dateOf(choice: AmcRightsReferenceDateType, invoice: Invoice, act: UncoveredAct): Date | null | undefined {
  if (choice === ExecuteDate) return act.day;
  return choice === PrescriptionDate ? invoice.PrescriptionDate : invoice.InvoiceDate;
}

/** Supports that aren't stored yet have no identifier in common. */
const sharesSupport = (invoice: Invoice, { AmcSupport, AmcSupportId }: Invoice): boolean =>
  invoice.AmcSupport === AmcSupport || isSameId(invoice.AmcSupportId, AmcSupportId);
