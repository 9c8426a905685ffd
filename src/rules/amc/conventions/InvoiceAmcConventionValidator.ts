/*
 * Decides whether an invoice may go on with a given convention, and reports the outcome through a
 * callback. The checks run in a fixed order, from third-paying mode to switch code to DRE address,
 * and the first refusal ends them. Without a selector the answer comes before `validateConvention`
 * returns. With one, a refusal opens the selector's alternatives or a question about the code, so
 * the callback may come much later. The convention is modified on the way and may be replaced by
 * its saved copy, so callers should continue with the one that they are handed.
 */
import { AmcFlowType } from "../../../codes/amc/AmcFlowType.js";
import { AmcConventionSelectionAction } from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import { ArgumentNullException } from "../../../foundation/exceptions/ArgumentNullException.js";
import { guarded } from "../../../foundation/exceptions/guarded.js";
import { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import { required } from "../../../foundation/objects/required.js";
import { DreAddressInfos } from "../../../records/amc/DreAddressInfos.js";
import type { AmcConvention } from "../../../records/amc/normedFiles/AmcConvention.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";
import type { InvoiceAmcConventionSelector } from "./InvoiceAmcConventionSelector.js";
import { getProcessingIndicator } from "./processingIndicator.js";
import { applyStsSwitchCode, validateStsSwitchCode } from "./stsSwitchCode.js";
import { findThirdPayingRefusal } from "./thirdPayingRefusal.js";

/** Go on with the convention that it gets: after an update of the switch code that is the server's copy. */
type OnValidated = (success: boolean, action: AmcConventionSelectionAction, convention: AmcConvention) => void;

const { None, Selected, RetrySelection, Cancelled } = AmcConventionSelectionAction;

/**
 * Checks that a convention can carry an invoice's complementary part: its third-paying mode, the STS switch code,
 * then the address of a DRE. A quiet validator shows nothing, answers at once, and leaves its errors to the caller.
 */
export class InvoiceAmcConventionValidator {
  /** Null in quiet mode. */
  private readonly selector: InvoiceAmcConventionSelector | null;

  constructor(quietMode: boolean, selector: InvoiceAmcConventionSelector | null = null) {
    if (!quietMode && !selector) {
      throw new ArgumentNullException(
        "La valorisation du paramètre amcConventionSelector est obligatoire si quietMode = false.",
        null,
      );
    }
    // A selector given along with quiet mode is dropped, so its presence alone tells the two modes
    // apart later.
    this.selector = quietMode ? null : selector;
  }

  makeProcessingIndicator(support: AmcSupportBase, convention: AmcConvention, isCoordinated: boolean): string {
    return getProcessingIndicator(support, convention, isCoordinated);
  }

  /**
   * The merged support goes before the invoice's own. A missing convention is passed on as null,
   * which is fine in single management or with a card but throws for any other support in separate
   * management.
   */
  makeInvoiceProcessingIndicator(invoice: Invoice): string {
    return getProcessingIndicator(
      invoice.getMergedAmcSupport() ?? required(invoice, "AmcSupport"),
      invoice.amcConvention ?? null,
      invoice.AmcFlowType === AmcFlowType.InFseByCoordinatedManagement,
    );
  }

  /** Writes `validatedStsSwitchCode` on the convention as soon as that check passes. */
  validateConvention(
    convention: AmcConvention,
    support: AmcSupportBase,
    isAmcThirdPaying: boolean,
    callback: OnValidated,
  ): void {
    if (this.selector) validateWithUser(this.selector, convention, support, isAmcThirdPaying, callback);
    else {
      // The order matters, because `applyStsSwitchCode` writes on the convention: a wrong mode
      // leaves it untouched, while an incomplete address is found after the code was written.
      const isValid =
        !findThirdPayingRefusal(convention, support, isAmcThirdPaying) &&
        applyStsSwitchCode(convention, support) !== null &&
        !findAddressRefusal(convention, support);
      // A valid FSE convention gives true with `None`, so the first argument tells success and the
      // action doesn't. `Selected` is for a valid convention in separate management.
      callback(isValid, isValid && convention.isSeparateManagement() ? Selected : None, convention);
    }
  }
}

/** An exception cancels the selection: offering the same list again would only bring it back. */
function validateWithUser(
  selector: InvoiceAmcConventionSelector,
  picked: AmcConvention,
  support: AmcSupportBase,
  isAmcThirdPaying: boolean,
  callback: OnValidated,
): void {
  guarded(callback, [false, Cancelled, picked], (done, resume) => {
    const refuse = (convention: AmcConvention) => {
      // Read at the time of the refusal, since the alternatives screen may just have changed it.
      // `Selected` would tell the caller to keep a convention that was refused, so it becomes
      // `RetrySelection`; a choice such as `DropDre` goes through as it is.
      const action = selector.amcConventionSelectionAction;
      done(false, action === Selected ? RetrySelection : action, convention);
    };
    const offerAlternatives = (refusal: MessageBoxInfo, convention: AmcConvention) =>
      selector.selectAmcConventionAbsenceAction(
        refusal,
        resume(() => refuse(convention)),
      );

    const modeRefusal = findThirdPayingRefusal(picked, support, isAmcThirdPaying);
    if (modeRefusal) return offerAlternatives(modeRefusal, picked);
    // From here on `convention` may be the server's copy, so the address check and the result must
    // use it instead of `picked`.
    validateStsSwitchCode(picked, support, resume, (convention) => {
      // Null means that the user declined or that the update didn't settle the code. The question
      // has already been put, so no alternatives are offered on top of it.
      if (!convention) return refuse(picked);
      const addressRefusal = findAddressRefusal(convention, support);
      if (addressRefusal) return offerAlternatives(addressRefusal, convention);
      done(true, convention.isSeparateManagement() ? Selected : selector.amcConventionSelectionAction, convention);
    });
  });
}

function findAddressRefusal(convention: AmcConvention, support: AmcSupportBase): MessageBoxInfo | null {
  // Without separate management no DRE is sent, so there is no address to complete.
  if (!convention.isSeparateManagement()) return null;
  const address = new DreAddressInfos(support, convention);
  if (address.isFullComponents()) return null;
  return new MessageBoxInfo(address.getDreAddressIncompleteMessage(), "Adressage DRE incomplète");
}
