/*
 * Answers how an invoice is secured and who signs it: the mode really applied, the formats that
 * follow from it, the signatory, and whether the patient's card must be inserted or read. The
 * functions take the invoice as `this` and work from its current fields on each call; only
 * `setRealSecureType` writes to it. The signatory is the substitute if there is one, and otherwise
 * the holder.
 */
import { InvoicingFlowTypeHelper } from "../../../codes/invoices/InvoicingFlowType.js";
import type { SsvInvoiceFormatMode } from "../../../codes/invoices/SsvInvoiceFormatMode.js";
import { SpecialityCode } from "../../../codes/people/professionals/SpecialityCode.js";
import type { SecureType } from "../../../codes/secureTypes/SecureType.js";
import { SecureTypeHelper } from "../../../codes/secureTypes/SecureTypeHelper.js";
import type { SsvInvoiceSecureMode } from "../../../codes/secureTypes/SsvInvoiceSecureMode.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import { required } from "../../../foundation/objects/required.js";
import type { Hp } from "../../people/professionals/Hp.js";
import type { Invoice } from "./Invoice.js";

export function setRealSecureType(this: Invoice, type: SecureType): void {
  setPropertyValue(this, "realSecureType", type);
}

/** `SecureType` keeps what the prescription chose. */
export const setSecureType = setRealSecureType;

export function getSsvInvoiceFormatMode(this: Invoice): SsvInvoiceFormatMode {
  return InvoicingFlowTypeHelper.toSsvInvoiceFormatMode(this.FlowType);
}

export function getSsvInvoiceSecureMode(this: Invoice): SsvInvoiceSecureMode {
  return SecureTypeHelper.toSsvInvoiceSecureMode(this.realSecureType);
}

export function getHpHolderSpecialityCode(this: Invoice): SpecialityCode {
  return this.Hp?.SpecialityCode ?? SpecialityCode.None;
}

/** The substitute who signs with their own card in the holder's place. */
export function getSubstituteHpWithCPS(this: Invoice): Hp | null {
  // Compares identifiers and not objects, and falls back on `HpId` when `Hp` is absent. With a
  // holder 7, a signatory 7 gives null, and a signatory 9 is returned as the substitute.
  return this.SignatoryHp && this.SignatoryHp.Id !== (this.Hp?.Id ?? this.HpId) ? this.SignatoryHp : null;
}

export function isSubstituteHpWithCPS(this: Invoice): boolean {
  return this.getSubstituteHpWithCPS() !== null;
}

export function getElectronicInvoiceSignatoryHp(this: Invoice): Hp {
  return this.getSubstituteHpWithCPS() ?? required(this, "Hp");
}

export function isVitaleCardInsertionRequired(this: Invoice): boolean {
  // Once invoiced, the invoice asks for no card, whatever its modes.
  if (this.isAlreadyInvoiced()) return false;
  // `invoicingSecureType` wins over `SecureType` as soon as it is neither null nor undefined, so a
  // mode worth 0 would count too.
  const final = SecureTypeHelper.buildFinalSecureType(this.realSecureType, this.invoicingSecureType ?? this.SecureType);
  return SecureTypeHelper.isVitaleCardInsertionRequired(final);
}

/** A card that signs the invoice must have been read during this very run. */
export function isVitaleReadRequired(this: Invoice): boolean {
  return !this.vitaleReadDuringInvoicing && this.isVitaleCardInsertionRequired();
}
