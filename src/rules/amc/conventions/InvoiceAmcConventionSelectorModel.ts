/*
 * Holds what the screen of alternatives needs: a title and a message taken from the reason, and
 * answers about the invoice from which the list of choices can be drawn up. The support and its
 * open rights are read once, in the constructor, and the methods combine them with the service
 * searched and the invoice's mode.
 */
import { AmcManagementType } from "../../../codes/amc/AmcManagementType.js";
import { type AmcThirdPayingService, AmcThirdPayingServiceHelper } from "../../../codes/amc/AmcThirdPayingService.js";
import {
  AmcConventionSelectionAction,
  AmcConventionSelectionActionHelper,
} from "../../../codes/amcPhase/AmcConventionSelectionAction.js";
import type { MessageBoxInfo } from "../../../foundation/messages/MessageBoxInfo.js";
import type { ValueTextTuple } from "../../../foundation/objects/ValueTextTuple.js";
import type { AmcSpecificityInfos } from "../../../records/amc/rights/AmcSpecificityInfos.js";
import type { AmcSupportBase } from "../../../records/amc/support/AmcSupportBase.js";
import type { Invoice } from "../../../records/invoices/invoice/Invoice.js";

/** What the host shows where no convention can be used: the reason, and what may be done instead. */
export class InvoiceAmcConventionSelectorModel {
  readonly title: string;
  readonly message: string;
  /** For the screen's own use: the choice comes back in the host's reply. */
  selectedAction = AmcConventionSelectionAction.None;

  private readonly _support: AmcSupportBase | null;
  /** Null unless its rights are open or forced. */
  private readonly _openSpecificity: AmcSpecificityInfos | null;

  constructor(
    invoice: Invoice,
    private readonly _service: AmcThirdPayingService,
    private readonly _isInvoiceThirdPaying: boolean,
    reason: MessageBoxInfo,
  ) {
    // An empty title is replaced as well as a missing one.
    this.title = reason.title || "Que désirez-vous faire ?";
    this.message = reason.message;
    this._support = invoice.getMergedAmcSupport();
    this._openSpecificity = invoice.getOpenAmcSpecificity(this._support);
  }

  getDataSource(): ValueTextTuple<AmcConventionSelectionAction>[] {
    // The helper is given the model itself, so it can ask the methods below which choices apply.
    return AmcConventionSelectionActionHelper.getValueTextTuplesForRadios(this);
  }

  getAmcSupport(): AmcSupportBase | null {
    return this._support;
  }

  isAmcThirdPaying(): boolean {
    // Follows the service that was searched, whereas `getOtherThirdPayingMode` follows the
    // invoice's own mode.
    return AmcThirdPayingServiceHelper.isThirdPayingAtLeast(this._service);
  }

  /**
   * True when the switch would lead to third paying, so for an invoice that isn't in it now.
   */
  getOtherThirdPayingMode(): boolean {
    return !this._isInvoiceThirdPaying;
  }

  isCoordinatedManagementAllowed(): boolean {
    // Closed rights leave no specificity, and the answer is then false rather than undefined.
    return this._openSpecificity?.isCoordinatedManagementAllowed() === true;
  }

  isAcsTpiByCoordinatedPaymentAllowed(): boolean {
    return this._openSpecificity?.isAcsTpi() === true;
  }

  isAttestationRequiredForAcsTpi(): boolean {
    // The management type alone isn't enough: without open ACS TPi rights the result stays false
    // even where an attestation is required.
    const isRequired = this._support?.getComputedManagementType() === AmcManagementType.AttestationRequired;
    return isRequired && this.isAcsTpiByCoordinatedPaymentAllowed();
  }
}
