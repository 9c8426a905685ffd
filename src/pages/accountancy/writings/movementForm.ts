/*
 * Answers the questions a financial movement's form asks about what to show, what to lock and
 * which text explains a lock. The functions take the view model as `this` and call one another
 * through it, so they have to be called as its methods. The departure's state is read from `model`
 * and the arrival's from the writing that `getArrivalWriting` returns. Reconciliation of either
 * one drives most locks, and the same two flags then choose the reason shown.
 */
import { eAccountancyWritingType } from "../../../codes/accountancy/eAccountancyWritingType.js";
import { eAccountType } from "../../../codes/accountancy/eAccountType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { formatText } from "../../../foundation/texts/formatText.js";
import type { EditFinancialMovementViewModel as Movement } from "./EditFinancialMovementViewModel.js";
import { reconciliationTitle, validationTitle } from "./stateTitles.js";

/** What the form of a financial movement shows and locks. */

const hasType = ({ model }: Movement) =>
  model.AccountancyWritingType != null && model.AccountancyWritingType !== eAccountancyWritingType.Undefined;

/**
 * A guide counts as not stored even when it has been saved, so its type stays editable and its
 * number and infos stay hidden.
 */
const isStored = ({ model }: Movement) => !model.isNew() && !model.isGuide;

export function uiGetBreakdownsFieldsetTitle(this: Movement): string {
  return this.isCheckDeposit() ? "Chèques" : "Ventilation";
}

/** A guide holds no cheques, so there is nothing to consult. */
export function uiIsBreakdownsFieldsetVisible(this: Movement): boolean {
  // The last clause hides the fieldset for a deposit guide in consultation alone; the same guide
  // being edited keeps it. Without a type the fieldset is hidden whatever the mode.
  return hasType(this) && !(this.isCheckDeposit() && this.model.isGuide && this.model.isConsultation);
}

export function uiIsAddBreakdownButtonVisible(this: Movement): boolean {
  return this.isCheckDeposit() && !this.model.isGuide;
}

/**
 * One reconciled side is enough to block new cheques, since a cheque changes the amount that both
 * sides share.
 */
export function uiIsAddBreakdownButtonDisabled(this: Movement): boolean {
  return this.uiIsDepartureMainLineOrArrivalMainLineReconciled();
}

export function uiIsRemoveBreakdownButtonVisible(): boolean {
  return false;
}

export function uiAreUpDownBreakdownButtonsVisible(): boolean {
  return false;
}

export function uiIsAmountInputable(this: Movement): boolean {
  return !this.isCheckDeposit();
}

export function uiIsDdlTypeDisabled(this: Movement): boolean {
  return isStored(this);
}

export function uiIsNtbAmountDisabled(this: Movement): boolean {
  return this.uiIsDepartureMainLineOrArrivalMainLineReconciled();
}

export function uiAreNumberAndInfosVisible(this: Movement): boolean {
  return isStored(this);
}

export function uiIsDepartureMainLineReconciled(this: Movement): boolean {
  return this.model.IsReconciled;
}

export function uiIsDepartureMainLineNotReconciled(this: Movement): boolean {
  return !this.model.IsReconciled;
}

export function uiIsDepartureMainLineValidated(this: Movement): boolean {
  return this.model.IsValidated;
}

export function uiIsDepartureMainLineNotValidated(this: Movement): boolean {
  return !this.model.IsValidated;
}

/** Only a bank account has statements to be reconciled with. */
export function uiIsDepartureMainLineReconciliationIconVisible(this: Movement): boolean {
  return this.hasAccountOfType(this.departureMainLine, eAccountType.BankTreasury);
}

/**
 * The arrival has a writing of its own, so it can be reconciled while the departure isn't, and the
 * reverse.
 */
export function uiIsArrivalMainLineReconciled(this: Movement): boolean {
  return this.getArrivalWriting().IsReconciled;
}

export function uiIsDepartureMainLineOrArrivalMainLineReconciled(this: Movement): boolean {
  return this.uiIsDepartureMainLineReconciled() || this.uiIsArrivalMainLineReconciled();
}

export function uiIsArrivalMainLineNotReconciled(this: Movement): boolean {
  return !this.getArrivalWriting().IsReconciled;
}

export function uiIsArrivalMainLineValidated(this: Movement): boolean {
  return this.getArrivalWriting().IsValidated;
}

export function uiIsArrivalMainLineNotValidated(this: Movement): boolean {
  return !this.getArrivalWriting().IsValidated;
}

export function uiIsArrivalMainLineReconciliationIconVisible(this: Movement): boolean {
  return this.hasAccountOfType(this.arrivalMainLine, eAccountType.BankTreasury);
}

export function uiGetDepartureMainLineValidationTitle(this: Movement): string {
  return validationTitle(this.model);
}

export function uiGetDepartureMainLineReconciliationTitle(this: Movement): string {
  return reconciliationTitle(this.model);
}

export function uiGetArrivalMainLineValidationTitle(this: Movement): string {
  return validationTitle(this.getArrivalWriting());
}

export function uiGetArrivalMainLineReconciliationTitle(this: Movement): string {
  return reconciliationTitle(this.getArrivalWriting());
}

/**
 * Stricter than the arrival's box: with just the arrival reconciled both boxes are locked, with
 * just the departure reconciled the arrival's stays open. A missing type locks both, because the
 * type decides which accounts fit.
 */
export function uiIsCbDepartureFiscalYearAccountDisabled(this: Movement): boolean {
  return !hasType(this) || this.uiIsDepartureMainLineOrArrivalMainLineReconciled();
}

/** The departure's statement says nothing of where the money went. */
export function uiIsCbArrivalFiscalYearAccountDisabled(this: Movement): boolean {
  return !hasType(this) || this.uiIsArrivalMainLineReconciled();
}

/**
 * Call it when at least one side is reconciled, otherwise it throws. With the departure alone
 * reconciled it gives "Modification impossible : l'écriture du compte de départ a été rapprochée".
 */
export function uiGetDisablingReason(this: Movement): string {
  return this.uiGetDisablingOrCheckDeletionImpossibleReason("Modification impossible : {0}");
}

export function uiGetCheckDeletionImpossibleReason(this: Movement): string {
  return this.uiGetDisablingOrCheckDeletionImpossibleReason("Le chèque ne peut pas être supprimé car {0}.");
}

/**
 * The template holds {0} where the reason goes. The reason starts in lower case and has no full
 * stop, so it fits after a colon as well as inside a sentence.
 */
export function uiGetDisablingOrCheckDeletionImpossibleReason(this: Movement, template: string): string {
  return formatText(template, lockReason(this.uiIsDepartureMainLineReconciled(), this.uiIsArrivalMainLineReconciled()));
}

/**
 * The case of both sides has to be tested first: either single test would also be true for it and
 * would name one account instead of two.
 */
function lockReason(isDepartureReconciled: boolean, isArrivalReconciled: boolean): string {
  if (isDepartureReconciled && isArrivalReconciled) {
    return "les écritures du compte de départ et d'arrivée ont été rapprochées";
  }
  if (isDepartureReconciled) return "l'écriture du compte de départ a été rapprochée";
  if (isArrivalReconciled) return "l'écriture du compte d'arrivée a été rapprochée";
  // Reached when neither side is reconciled, which means a reason was asked for something these
  // flags don't lock.
  throw new InvalidOperationException("Impossible de déterminer pourquoi l'action est impossible !");
}
