/*
 * Checks a certified NIR that was read and gives it to the patient only if it is valid.
 */
import { checkSocialSecurityNumber } from "../../../foundation/identifiers/Checker.js";
import * as Strings from "../../../foundation/texts/Strings.js";
import { engine } from "../../../shared.js";
import type { Invoice } from "../../invoices/invoice/Invoice.js";
import { FSVGroup } from "../core/FSVGroup.js";

/** The beneficiary's own, certified NIR, and its key. */
export class Group1160 extends FSVGroup {
  P01: string | null = null;
  P02: string | null = null;

  isCertifiedNirValid(): boolean {
    // The key must be tested before the two are joined: a null key would put the word "undefined"
    // in the text.
    if (this.P01?.length !== 13 || Strings.isNullOrWhiteSpace(this.P02)) return false;
    return checkSocialSecurityNumber(this.getCertifiedNir());
  }

  completeInvoice(invoice: Invoice): void {
    invoice.Patient ??= new engine.Patient();
    if (this.isCertifiedNirValid()) invoice.Patient.CertifiedNir = this.getCertifiedNir();
  }

  private getCertifiedNir(): string {
    // A key that lost its zero gets it back: "7" becomes "07".
    return `${this.P01}${this.P02?.padStart(2, "0")}`;
  }
}
