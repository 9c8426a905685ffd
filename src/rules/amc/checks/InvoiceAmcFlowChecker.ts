/*
 * Settles the complementary flow of each invoice that has none yet. An imposed decision comes
 * first, then the convention recorded on the support if the caller allows it, and last the user's
 * choice, asked where a convention is required. An answer is copied to the similar invoices that
 * remain, so they arrive already decided and pass straight through. A switch of third paying sends
 * the invoice through the whole process again, because its new mode can lead to another outcome.
 * Callbacks report true to go on and false to stop.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { eAcsTpiFlowTypeHelper } from "../../../codes/amc/eAcsTpiFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { PhaseAmcMode } from "../../../codes/amcPhase/PhaseAmcMode.js";
import { chooseBy } from "../../../foundation/enums/chooseBy.js";
import { showAndCallback } from "../../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../../foundation/messages/MessageBoxIcon.js";
import { required } from "../../../foundation/objects/required.js";
import type { AmcNormedTablesManager } from "../../../invoicing/amc/normedTables/AmcNormedTablesManager.js";
import type { BillingContext } from "../../../invoicing/contexts/BillingContext.js";
import { updateList } from "../../../invoicing/processing/AmoPhaseRerun.js";
import { InvoiceActionProcessor, type SuccessCallback } from "../../../invoicing/processing/InvoiceActionProcessor.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import { InvoicingParameter } from "../../../records/settings/InvoicingParameter.js";
import { InvoiceAmcConventionSelector } from "../conventions/InvoiceAmcConventionSelector.js";
import { InvoiceAmcRightsChecker } from "./InvoiceAmcRightsChecker.js";
import { findImposedDecision } from "./imposedFlows.js";
import { applyRecordedConvention } from "./recordedConvention.js";

const { None, Cancelled, NotRequired, OtherThirdPayingMode } = AmcConventionSelectionAction;

/** Decides how the complementary part of each invoice travels, and under which convention. */
export class InvoiceAmcFlowChecker extends InvoiceActionProcessor {
  /**
   * Set on each call of checkAmcFlowType. Starting processInvoices directly would leave it at its
   * last value, or false at first, in which case recorded conventions are passed over.
   */
  private isSupportFormulaAllowed = false;

  constructor(
    private readonly billingContext: BillingContext,
    private readonly mode: PhaseAmcMode,
  ) {
    super();
  }

  /** With the flag, the convention and the formula that a support records are applied without a question. */
  checkAmcFlowType(invoices: Invoice[], allowApplyAmcSupportFormula: boolean, callback: SuccessCallback): void {
    this.isSupportFormulaAllowed = allowApplyAmcSupportFormula;
    this.processInvoices(invoices, callback);
  }

  protected _getProcessMessage(): string {
    return "Détermination du type de flux pour la complémentaire...";
  }

  /** Every step that changes the invoice comes back here, until its flow is decided. */
  protected _processInvoice(invoice: Invoice, callback: SuccessCallback): void {
    if (!isUndecided(invoice)) {
      callback(true);
      return;
    }
    // An imposed decision has to set a flow, or change the invoice so that it no longer applies.
    // Otherwise the second pass would find the same decision and recurse without end.
    const imposed = findImposedDecision(invoice);
    if (!imposed) {
      this.settleAcsFlow(invoice, callback);
      return;
    }
    imposed(invoice);
    this._processInvoice(invoice, callback);
  }

  /**
   * The ACS flow is fixed before any convention is looked for. When no recorded convention could
   * be applied, the invoice either goes to the user or, if it requires no convention, is settled
   * as NotRequired together with its similar neighbours.
   */
  private settleAcsFlow(invoice: Invoice, callback: SuccessCallback): void {
    InvoicingParameter.checkAcsTpiFlowTypeSettingDone(
      invoice,
      this._resume((isDone) => {
        if (!isDone) return callback(false);
        // A flow that the user chose after an earlier pricing stands.
        invoice.setDesiredAcsTpiFlowType(eAcsTpiFlowTypeHelper.effectiveFlow(invoice.getDesiredAcsTpiFlowType()));
        this.tryRecordedConvention(invoice, (isApplied) => {
          if (isApplied) return callback(true);
          if (invoice.isAmcConventionRequired()) return this.selectConvention(invoice, callback);
          this.applyToSimilar(invoice, NotRequired, null);
          callback(true);
        });
      }),
    );
  }

  /**
   * False here means "not applied" rather than "failed": the caller then goes on to the ordinary
   * selection. That holds both for a support without a recorded key and for tables that couldn't
   * be used.
   */
  private tryRecordedConvention(invoice: Invoice, callback: (isApplied: boolean) => void): void {
    const support = supportOf(invoice);
    if (!this.isSupportFormulaAllowed || !support.SelectedConventionCompositeKey) {
      callback(false);
      return;
    }
    this.getCheckedTables(support, (manager) =>
      manager ? applyRecordedConvention(invoice, support, manager, callback) : callback(false),
    );
  }

  /** Null, after a message, where they can't be loaded or lead to several insurers. */
  private getCheckedTables(support: AmcSupportBase, callback: (manager: AmcNormedTablesManager | null) => void): void {
    this.billingContext.getAmcNormedTablesManager(
      this._resume((_success, manager) => {
        // A missing manager is passed on as null without the alert about several correspondences,
        // since there is nothing to check the support against.
        if (!manager || manager.checkCorrespondences(support)) callback(manager);
        else manager.showSeveralCorrespondencesAlert(this._resume(() => callback(null)));
      }),
    );
  }

  private selectConvention(invoice: Invoice, callback: SuccessCallback): void {
    // Shared by unusable tables and by a selection left without an answer, so both end in the same
    // way for the current mode.
    const stop = () => announceStop(this.mode, () => callback(false));
    this.getCheckedTables(supportOf(invoice), (manager) => {
      if (!manager) return stop();
      new InvoiceAmcConventionSelector(this.billingContext, this.mode, invoice).selectApplicableConvention(
        invoice.getAmcRightsReferenceDate(),
        invoice.AmcPayingThird,
        invoice.getAmcThirdPayingService(),
        this._resume((action, convention) => {
          if (action === None || action === Cancelled) return stop();
          // Choosing the other third paying mode settles nothing yet. The rights have to be
          // checked for that mode first, and the invoice then starts over.
          if (action === OtherThirdPayingMode) return this.switchThirdPaying(invoice, callback);
          this.applyToSimilar(invoice, action, convention);
          callback(true);
        }),
      );
    });
  }

  /**
   * The pending rerun is tested before the result of the rights check. If the rights are refused
   * and no rerun is pending, the user returns to the convention selection and can answer
   * differently. After the switch the invoice is processed again, which ends at once if the rights
   * check has already given it a flow, as ignoring the complementary does.
   */
  private switchThirdPaying(invoice: Invoice, callback: SuccessCallback): void {
    this.checkRightsForThirdPaying(invoice, (success) => {
      // Another choice would let the invoice pass with its old AMO part.
      if (invoice.isAmoPhaseRerunPending) return callback(false);
      if (!success) return this.selectConvention(invoice, callback);
      this.applyToSimilar(invoice, OtherThirdPayingMode, null);
      this._processInvoice(invoice, callback);
    });
  }

  /** Off third paying nobody has asked about the rights yet. */
  private checkRightsForThirdPaying(invoice: Invoice, callback: SuccessCallback): void {
    const wasThirdPaying = invoice.AmcPayingThird;
    // The check is skipped where the rights are already forced, or where the invoice was in third
    // paying and its support isn't in separate management.
    if (invoice.amcRightsForcing || (wasThirdPaying && !supportOf(invoice).isSeparateManagement())) {
      callback(true);
      return;
    }
    // The rights checker lets invoices off third paying pass unasked, so the flag is raised for
    // the duration of the check.
    invoice.AmcPayingThird = true;
    const checked = [invoice];
    // A new checker holds no previous choice, so an answer given for another invoice isn't reused
    // here.
    new InvoiceAmcRightsChecker(this.billingContext).processInvoices(
      checked,
      this._resume((success) => {
        // The checker can replace the invoice in its list by several parts when the AMO phase runs
        // again. Each part gets the former flag back, whether the check succeeded or not, and the
        // parts then take the invoice's place in this processor's own list.
        for (const part of checked) part.AmcPayingThird = wasThirdPaying;
        updateList(this._invoices, [invoice], checked);
        callback(success);
      }),
    );
  }

  /** The user answers once for all the following invoices that would put the same question. */
  private applyToSimilar(
    current: Invoice,
    action: AmcConventionSelectionAction,
    convention: AmcConvention | null,
  ): void {
    // The list is complete before the first invoice changes. Applying the action to the current
    // invoice may alter the very fields that isSimilar compares, and its neighbours would then no
    // longer match. Testing for an undecided flow keeps decisions made earlier.
    const invoices = this._getRemainingInvoices().filter(
      (invoice) => isUndecided(invoice) && (invoice === current || isSimilar(invoice, current)),
    );
    for (const invoice of invoices) {
      invoice.applyAmcConventionSelectionAction(action, convention);
      // The nested rights check saw the current invoice alone, so a forcing granted there has to
      // be carried over to the similar ones.
      if (action === OtherThirdPayingMode && current.amcRightsForcing) invoice.amcRightsForcing = true;
    }
  }
}

const isUndecided = (invoice: Invoice): boolean => invoice.AmcFlowType === AmcFlowType.None;

/**
 * Prefers the merged support and falls back on the invoice's own. The result has no null case, so
 * callers must come here with an invoice that has a complementary.
 */
const supportOf = (invoice: Invoice): AmcSupportBase =>
  invoice.getMergedAmcSupport() ?? required(invoice, "AmcSupport");

/** A paper or free-care invoice must not take the electronic flow of its neighbour. */
const isSimilar = (invoice: Invoice, current: Invoice): boolean =>
  invoice.Patient === current.Patient &&
  invoice.AmcSupport === current.AmcSupport &&
  invoice.AmcPayingThird === current.AmcPayingThird &&
  invoice.isAmoParticipationFull() === current.isAmoParticipationFull() &&
  !findImposedDecision(invoice);

/**
 * The continuation runs in both modes: after the warning is closed when invoicing, at once when a
 * formula is being selected. A mode added to the enum needs its own entry here.
 */
const announceStop = chooseBy<PhaseAmcMode, void, [then: () => void]>("KelmEnums.PhaseAmcMode", {
  [PhaseAmcMode.Invoicing]: (then) =>
    showAndCallback(
      "Le calcul de la part complémentaire a été interrompu.",
      "Interruption de la facturation",
      MessageBoxButtons.Ok,
      MessageBoxIcon.Warning,
      then,
    ),
  [PhaseAmcMode.AmcFormulaSelection]: (then) => then(),
});
