import { CategoryCodeHelper } from "../../../codes/people/professionals/CategoryCodeHelper.js";
import { isCndaMode } from "../../../codes/runtime/isCndaMode.js";
import { TransmitterType } from "../../../codes/transmission/TransmitterType.js";
import { InvalidOperationException } from "../../../foundation/exceptions/InvalidOperationException.js";
import { checkInvoicingNumber } from "../../../foundation/identifiers/Checker.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import type { ConventionalContext } from "./ConventionalContext.js";
import type { Hp } from "./Hp.js";
import type { HpSmartcard } from "./HpSmartcard.js";
import { situationFields } from "./situationFields.js";

/** The card of a substitute who doesn't sign with it only serves the secure health messaging. */
export function isOnlyCpsNameAndNationalIdentificationConsidered(this: Hp): boolean {
  return !isCndaMode() && this.isSubstitute();
}

/** A titular who was keyed in by hand must stay savable while their invoicing number is unknown. */
export function isInvoicingContextInfosRequired(this: Hp): boolean {
  if (this.isTitular()) return Boolean(this.SmartcardRead);
  return this.isSubstitute() && this.hasInvoicingNumber() && !this.isSubstituteSmartcardContext();
}

/** The key of a substitute's card isn't checked: the numbers of those from Réunion don't pass. */
export function isInvoicingNumberValid(this: Hp): boolean {
  return this.hasInvoicingNumber() && (this.isSubstituteWithCPS() || checkInvoicingNumber(this.InvoicingNumber));
}

export function clearInvoicingContextInfosExceptInvoicingNumber(this: Hp): void {
  for (const field of situationFields) setPropertyValue(this, field, null);
}

export function getTransmitterType(this: Hp): TransmitterType {
  return CategoryCodeHelper.isHealthCenter(this) ? TransmitterType.TE : TransmitterType.TP;
}

/** Who sends a file of lots. */
export function getTransmitterNumber(this: Hp): string {
  const situation = this.HpSmartcard?.HpSmartcardContext;
  const { InvoicingNumber } = situation ?? this;
  if (Strings.isNullOrWhiteSpace(InvoicingNumber)) {
    throw new InvalidOperationException(`Le n° de facturation de « ${this.getFullName()} » n'est pas renseigné.`);
  }
  return (situation?.getInvoicingNumber() ?? InvoicingNumber).padStart(14, "0");
}

/** The card of a health centre holds no valid values there (9 and 99). */
export function getConventionalContext(this: Hp): ConventionalContext {
  return CategoryCodeHelper.isHealthCenter(this) ? this : (this.HpSmartcard?.HpSmartcardContext ?? this);
}

export function fillFromHpSmartcard(this: Hp, card: HpSmartcard): void {
  this.FirstName = card.FirstName;
  this.LastName = card.LastName;
  const situation = card.HpSmartcardContext;
  if (situation) {
    this.ConventionalCode = situation.ConventionalCode;
    this.SpecialityCode = situation.SpecialityCode;
    this.ZidCode = situation.ZidCode;
    this.ZikCode = situation.ZikCode;
    this.InvoicingNumber = situation.getInvoicingNumber();
  }
  this.HpSmartcard = card;
  this.SmartcardRead = true;
}
