/*
 * Checks whether an edit of an invoice or line is allowed, opens the matching screen and writes
 * the accepted answer back. Actions on the complementary part take another path: after the checks
 * they go to the phase manager, which receives the callback and so reports the outcome itself. The
 * AMO part and the abatement rate are written here, and their callback gets true or false. The
 * class has no state of its own; it works on the invoices and models passed in and finds the
 * screens through the singleton.
 */
import { AllowanceCode } from "../../codes/acts/AllowanceCode.js";
import { AmcFlowType } from "../../codes/amc/AmcFlowType.js";
import { PhaseAmcAction } from "../../codes/amcPhase/PhaseAmcAction.js";
import { InvoicingFlowType } from "../../codes/invoices/InvoicingFlowType.js";
import { guarded } from "../../foundation/exceptions/guarded.js";
import { showAndCallback } from "../../foundation/messages/MessageBox.js";
import { MessageBoxButtons } from "../../foundation/messages/MessageBoxButtons.js";
import { MessageBoxIcon } from "../../foundation/messages/MessageBoxIcon.js";
import { toObservable } from "../../foundation/model/Observable.js";
import type { Invoice } from "../../records/invoices/invoice/Invoice.js";
import type { InvoiceItem } from "../../records/invoices/line/InvoiceItem.js";
import type { PhaseAmcManager } from "../../rules/amc/phase/PhaseAmcManager.js";
import type { ShowInvoiceItemsModel } from "../steps/invoices/ShowInvoiceItemsModel.js";
import type { ShowInvoicesModel } from "../steps/invoices/ShowInvoicesModel.js";
import { copyForEditing } from "./copyForEditing.js";
import { EditInvoiceItemAmoModel } from "./EditInvoiceItemAmoModel.js";
import { EditInvoiceItemIkAbatementRateModel } from "./EditInvoiceItemIkAbatementRateModel.js";
import { EditStsModel } from "./EditStsModel.js";
import type { ScreenAnswer } from "./Engine2UiProvider.js";
import { UiProvider } from "./UiProvider.js";

type Callback = (success: boolean) => void;

/**
 * What the host's invoice screens ask of the engine. An action on the complementary part that is refused, or that
 * the user leaves without a choice, doesn't call back: `onNoAction` comes instead.
 */
export class Ui2EngineProviderBase {
  /** On one line, or without one on the whole invoice. */
  openSelectActionOnAmcPart(
    manager: PhaseAmcManager,
    invoice: Invoice,
    line: InvoiceItem | null,
    title: string,
    callback: Callback,
    onNoAction?: () => void,
  ): void {
    // Tested before the flags are worked out, so such an invoice is refused whatever the manager
    // would offer.
    if (invoice.FlowType === InvoicingFlowType.Dr_HadSsiad) {
      inform("Vous ne pouvez pas gérer la part AMC pour les factures HAD-SSIAD.", "Aucune action possible");
      onNoAction?.();
      return;
    }
    const model = toObservable(new EditStsModel(line ?? invoice, title));
    // Has to come before the test below: a new model has every flag false and would always be
    // refused.
    manager.setVisiblePhaseAmcActions(model, invoice);
    if (!model.isAnyActionVisible()) {
      inform("Aucune autre action possible pour cet acte.", "Aucune action possible");
      onNoAction?.();
      return;
    }
    screens().openSelectEditStsActionRequired(model, (success, action) => {
      // The callback is handed on, not called here, so the caller hears back only when the manager
      // has dealt with the action.
      if (success && action != null) manager.applyPhaseAmcAction(action, invoice, line, callback);
      else onNoAction?.();
    });
  }

  engineOpenSelectEditStsActionOnInvoice(
    manager: PhaseAmcManager,
    invoice: Invoice,
    callback: Callback,
    onNoAction?: () => void,
  ): void {
    // With null for the line, the model of the screen holds the invoice itself.
    this.openSelectActionOnAmcPart(
      manager,
      invoice,
      null,
      "Actions sur la part AMC de la facture",
      callback,
      onNoAction,
    );
  }

  engineOpenOtherActionsOnAmcPart(
    model: ShowInvoiceItemsModel,
    line: InvoiceItem,
    callback: Callback,
    onNoAction?: () => void,
  ): void {
    const title = "Autres actions sur la part AMC de l'acte";
    const { invoice, showInvoicesModel } = model;
    // The flow is tested first, and that test has already told the user why when it fails, so only
    // `onNoAction` is left to do.
    if (!this.testAmcFlowType(invoice)) onNoAction?.();
    else this.openSelectActionOnAmcPart(showInvoicesModel.phaseAmcManager, invoice, line, title, callback, onNoAction);
  }

  /** The acts are edited on a copy. The host puts the one that it gets back into the model's list, or drops it. */
  engineOpenEditInvoiceItems(model: ShowInvoicesModel, invoice: Invoice, callback: ScreenAnswer<Invoice>): void {
    // A read-only screen gets the invoice itself, since there are no edits to keep apart from it.
    const shown = model.isReadOnly ? invoice : copyForEditing(invoice);
    screens().openEditInvoiceItemsRequired(model.getShowInvoiceItemsModel(shown), callback);
  }

  engineOpenEditAmoPart(invoice: Invoice, line: InvoiceItem, callback: Callback): void {
    const model = new EditInvoiceItemAmoModel(line, invoice.hasComplementary());
    guarded(callback, [false], (done, resume) =>
      screens().openEditAmoPartRequired(
        model,
        resume((success, amount) => {
          // Leaving the screen changes nothing on the line, but the caller still gets its `false`.
          if (!success) return done(false);
          // The amount goes into the FSE, whether or not the screen has had it checked.
          const isAccepted = model.recalculateAmValues(amount);
          // The total written is the model's, after its own check. On a basis of 12.60, an answer
          // of 5 is written to the line and the invoice, while 13 shows the model's message and
          // leaves both as they were.
          if (isAccepted) invoice.applyEditedAmoAmount(model.totalAmo, line);
          else model.showInvalidMessage();
          done(isAccepted);
        }),
      ),
    );
  }

  /** Tells the user where the invoice has no complementary part to send. */
  testAmcFlowType(invoice: Invoice): boolean {
    if (invoice.AmcFlowType !== AmcFlowType.NoAmcFlow) return true;
    const message = "Il n'existe pas de flux de la part complémentaire pour cette facture.";
    showAndCallback(message, "Pas de flux AMC", MessageBoxButtons.Ok, MessageBoxIcon.Error);
    return false;
  }

  testPhaseAmcAction(invoice: Invoice): boolean {
    return this.testAmcFlowType(invoice);
  }

  /**
   * Opens no screen itself: typing the amount is one more action of the phase manager. The two
   * tests run in this order and stop at the first refusal, so the user sees a single message.
   */
  engineOpenEditAmcPart(
    model: ShowInvoiceItemsModel,
    line: InvoiceItem,
    callback: Callback,
    onNoAction?: () => void,
  ): void {
    const { invoice } = model;
    const action = PhaseAmcAction.ForceRefoundableAmountByTypingAmount;
    if (!this.testAmcFlowType(invoice) || !testAmcPartTyping(invoice, line)) onNoAction?.();
    else model.showInvoicesModel.phaseAmcManager.applyPhaseAmcAction(action, invoice, line, callback);
  }

  engineOpenEditIkAbatementRate(invoice: Invoice, line: InvoiceItem, callback: Callback): void {
    // A line without an allowance is refused like one whose allowance isn't for kilometres.
    if (!line.allowance?.isIkx()) {
      inform(
        `Le <strong>taux d'abattement</strong> ne peut être saisi <strong>que sur</strong> un acte représentant une <strong>indemnité kilométrique</strong> (${AllowanceCode.getIkxAllowanceCodes().join(", ")}).`,
        `Taux d'abattement impossible sur une prestation ${line.AllowanceCode}`,
        () => callback(false),
      );
      return;
    }
    screens().openEditIkAbatementRate(new EditInvoiceItemIkAbatementRateModel(invoice, line), (success, rate) => {
      // A success without a rate counts as leaving the screen, so the line keeps its amounts.
      if (!success || rate == null) return callback(false);
      invoice.applyIkAbatementRate(rate, line);
      callback(true);
    });
  }
}

/**
 * A function and not a constant, because the singleton is set after this module loads and can be
 * replaced later; each call reads the current one.
 */
const screens = () => UiProvider.singleton.engine2ui;

const inform = (message: string, title: string, onClosed?: () => void) =>
  showAndCallback(message, title, MessageBoxButtons.Ok, MessageBoxIcon.Information, onClosed);

/** Tells the user where the line's complementary part can't be typed. */
function testAmcPartTyping(invoice: Invoice, line: InvoiceItem): boolean {
  // An act that the AMO part covers in full gets its own message even if a scheme applies as well.
  // Both messages lead to the `false` at the end.
  const scheme = schemeFixingAmcPart(invoice);
  if (line.isAmoParticipationFull()) {
    inform("Il n'existe pas de part complémentaire pour cet acte.", "Pas de part complémentaire");
  } else if (scheme) {
    const message = `Il n'est pas possible de modifier le montant de la part complémentaire pour une facture en ${scheme}.`;
    inform(message, "Modification interdite");
  } else return true;
  return false;
}

/** The scheme, with open rights, under which the law sets the complementary part; null where it may be typed. */
function schemeFixingAmcPart(invoice: Invoice): string | null {
  // One date serves both to find the rights and to test whether they are open. An invoice without
  // an AMC support, or with CMU-C rights that ended before that date, gives null, and the amount
  // may be typed.
  const refDate = invoice.getAmcRightsReferenceDate();
  const infos = invoice.AmcSupport?.getAmcSpecificityInfos(refDate);
  if (!infos?.isRightsOpened(refDate, invoice.amcRightsForcing)) return null;
  if (infos.isCmuC()) return "CMU-C";
  if (infos.isAme()) return "AME";
  return infos.isAcsTpi() ? "TPi ACS" : null;
}
