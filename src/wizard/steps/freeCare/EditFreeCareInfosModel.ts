/*
 * Lets the user enter an SMG amount and writes it to the prescription only after a successful
 * validation. Until then the amount lives on this model, so a refused entry leaves the AMO support
 * as it was. On success the support to write to is chosen, the change is compared with its former
 * values, and the prescription then derives its own data from the result.
 */
import type { InvoiceStepMode } from "../../../codes/prescriptions/InvoiceStepMode.js";
import { NotImplementedException } from "../../../foundation/exceptions/NotImplementedException.js";
import { toObservable } from "../../../foundation/model/Observable.js";
import type { AmoSupport } from "../../../records/amo/support/AmoSupport.js";
import type { Prescription } from "../../../records/prescriptions/prescription/Prescription.js";
import type { ValidateCallback } from "../../../services/popups/inputsValidation.js";
import { separateAmoSupport } from "../../routing/amoSupportCloning.js";
import { AmoSupportModelBase } from "../amo/AmoSupportModelBase.js";

/** The amount up to which free medical care (SMG) is agreed for a prescription. */
export class EditFreeCareInfosModel extends AmoSupportModelBase {
  static readonly properties = { SmgAmount: "SmgAmount" } as const;

  readonly SmgSupport = true;
  SmgAmount = this._amoSupport.SmgAmount;
  smgAmountZeroConfirmed = this._amoSupport.smgAmountZeroConfirmed;

  constructor(
    amoSupport: AmoSupport,
    invoiceStepMode: InvoiceStepMode,
    private readonly _prescription: Prescription,
  ) {
    super(amoSupport, invoiceStepMode);
  }

  isSavingInputsWithoutValidationAllowed(): boolean {
    return false;
  }

  saveInputsWithoutValidation(): never {
    throw new NotImplementedException();
  }

  override validateInputs(callback: ValidateCallback): void {
    // `apply` runs before the callback, so whoever is told of a success already finds the
    // prescription updated.
    this._getAmoSupportInputsValidator().validateSmg(this, true, (result) => {
      if (result.success) this.apply();
      callback(result);
    });
  }

  private apply(): void {
    const amount = this.SmgAmount ?? null;
    const support = this.getOwnSupport(amount);
    // A new agreement or another amount makes the earlier confirmation about the acts void, so it
    // is to be asked again.
    if (!support.SmgSupport || support.SmgAmount !== amount)
      this._prescription.allSmgAllowancesAddedConfirmationAsked = false;
    // 0 is also the amount of a support that never had an agreement.
    const hadAgreement = support.SmgAmount !== 0 || (support.smgAmountZeroConfirmed && amount === 0);
    // The writes must follow the comparisons above, which need the former values. A former 50
    // gives `hadAgreement` true; a confirmed 0 gives true if 0 is entered again, but false for 50.
    support.SmgSupport = amount !== null;
    support.SmgAmount = amount;
    support.smgAmountZeroConfirmed = this.smgAmountZeroConfirmed;
    this._prescription.initWithSmgDatas({ SmgSupport: hadAgreement });
  }

  /** Other prescriptions may name a stored one that has no agreement yet. */
  private getOwnSupport(amount: number | null): AmoSupport {
    const support = this._prescription.AmoSupport ?? this._amoSupport;
    // A support that already has an agreement is changed in place, and one without an amount stays
    // shared when none is entered.
    if (support.SmgSupport || (amount === null && support.SmgAmount === null)) return support;
    const own = toObservable(separateAmoSupport(support));
    // Object and id are replaced together, so that both name the same support.
    Object.assign(this._prescription, { AmoSupport: own, AmoSupportId: own.Id });
    return own;
  }
}
