/*
 * These functions read or set the names, initials and numbers of the Hp they receive as `this`, so
 * they work only as its methods or through `call`. Names come from Person, and the other texts
 * from the record's own fields. Only `initInitials` writes to the record.
 */
import { splitRppsNumber } from "../../../foundation/identifiers/splitRppsNumber.js";
import { setPropertyValue } from "../../../foundation/model/Observable.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { globals } from "../../../shared.js";
import * as Person from "../Person.js";
import type { Hp } from "./Hp.js";

export function getFullName(this: Hp): string {
  return Person.getFormalName(this);
}

export function getFriendlyFullName(this: Hp): string {
  return Person.getFriendlyName(this);
}

/**
 * Goes through the record's own method, so a replaced `getFullName` changes the description too.
 */
export function getDescription(this: Hp): string {
  return this.getFullName();
}

/** Without stored initials, "M.Du.": unlike those that `initInitials` stores, they keep their case and end in a point. */
export function getInitials(this: Hp): string {
  // With `||`, empty stored initials also fall back; without either name the result is "..".
  return this.Initials || `${(this.FirstName ?? "").charAt(0)}.${(this.LastName ?? "").slice(0, 2)}.`;
}

/**
 * Unless both names are filled in, nothing is stored and earlier initials stay as they were.
 */
export function initInitials(this: Hp, showWarningMessage = true): void {
  if (!Strings.isNullOrWhiteSpace(this.FirstName) && !Strings.isNullOrWhiteSpace(this.LastName)) {
    setPropertyValue(this, "Initials", Person.computeInitials(this));
  } else if (showWarningMessage) {
    globals.TheNotifier.warning("Veuillez d'abord saisir le nom et le prénom du PS");
  }
}

export function invoicingNumberText(this: Hp): string {
  return this.hasInvoicingNumber() ? `N° Facturation : ${this.formattedInvoicingNumber()}` : "";
}

export function formattedRppsNumber(this: Hp): string {
  return this.RppsNumber == null ? "" : splitRppsNumber(this.RppsNumber).join(" ");
}

export function signatureExists(this: Hp): boolean {
  return Boolean(this.Signature);
}
